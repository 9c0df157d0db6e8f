/*
 * Checks how Locale combines the country and language of the device with a language chosen by the
 * program. A test writes into the device facts and then calls Locale's static functions, whose
 * results must follow these values. SetLanguage replaces the device's language but not its
 * country. The culture is different: the first chosen language fixes it, and a later choice leaves
 * it as it is.
 */
#include "framework/base/locale.h"

#include "engine/platform/device_facts.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace LocaleTests {

class LocaleTest : public tests::ApplicationFixture {
 protected:
  engine::DeviceFacts& device_ = engine::GetService<engine::DeviceFacts>();
};

TEST_F(LocaleTest, KnowsThePrivacyLawsOfRegions) {
  // The flags are false by default, so a case lists only what applies. For example, "no" is in the
  // EEA and under the GDPR without being in the EU, and an empty region must match nothing.
  struct Case {
    std::string region;
    bool eu = false;
    bool eea = false;
    bool gdpr = false;
    bool ccpa = false;
  };
  // Country codes may be in upper or lower case. The United Kingdom has left the EU, but kept the
  // GDPR.
  for (const Case& expected :
       {Case{.region = "FR", .eu = true, .eea = true, .gdpr = true},
        Case{.region = "no", .eea = true, .gdpr = true}, Case{.region = "gB", .gdpr = true},
        Case{.region = "us", .ccpa = true}, Case{.region = "CH"}, Case{.region = ""}}) {
    SCOPED_TRACE(expected.region);
    device_.values.country = expected.region;
    EXPECT_EQ(Locale::IsEuRegion(), expected.eu);
    EXPECT_EQ(Locale::IsEeaRegion(), expected.eea);
    EXPECT_EQ(Locale::IsGdprRegion(), expected.gdpr);
    EXPECT_EQ(Locale::IsCcpaRegion(), expected.ccpa);
  }
}

TEST_F(LocaleTest, PrefersTheChosenLanguageToThatOfTheDevice) {
  device_.values.country = "CA";
  device_.values.language = "fr";
  EXPECT_EQ(Locale::GetLanguageCode(), "fr-CA");
  Locale::SetLanguage("de");
  EXPECT_EQ(Locale::GetLanguageCode(), "de-CA");
  EXPECT_EQ(Locale::GetDeviceLanguage(), "fr");
}

TEST_F(LocaleTest, NormalisesTheCaseOfTheDeviceFacts) {
  device_.values.country = "ca";
  device_.values.language = "FR";
  EXPECT_EQ(Locale::GetIdentifier(), "fr_CA");
  EXPECT_EQ(Locale::GetDeviceLanguage(), "fr");
}

TEST_F(LocaleTest, FallsBackToUsEnglishWithoutDeviceFacts) {
  device_.values.country = "FR";
  device_.values.language = "fr";
  // The values above stay set on purpose. If Locale used them in spite of the failure, FR would
  // make IsGdprRegion return true and the language code would be French.
  device_.failing = {engine::DeviceFact::Country, engine::DeviceFact::Language};
  EXPECT_EQ(Locale::GetLanguageCode(), Locale::defaultLanguageCode);
  EXPECT_FALSE(Locale::IsGdprRegion());
}

TEST_F(LocaleTest, TheCultureOfTheFirstLanguageStaysUntilARestart) {
  device_.values.country = "US";
  Locale::SetLanguage("de");
  EXPECT_EQ(Locale::GetCultureInfo().GetName(), "de-US");
  Locale::SetLanguage("fr");
  EXPECT_EQ(Locale::GetCultureInfo().GetName(), "de-US");
}

TEST_F(LocaleTest, UsesTheUsCultureForAnUnknownLanguage) {
  Locale::SetLanguage("no such language");
  EXPECT_EQ(Locale::GetCultureInfo().GetName(), "en-US");
}

}  // namespace LocaleTests
}  // namespace Brumbold
