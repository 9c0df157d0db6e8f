#include "template/configuration/runtime_configuration.h"

#include "tests/application_fixture.h"

namespace Template {
namespace RuntimeConfigurationTests {

using RuntimeConfigurationTest = tests::ApplicationFixture;

TEST_F(RuntimeConfigurationTest, ReturnsNothingIfTheFileIsMissing) {
  EXPECT_FALSE(RuntimeConfiguration::GetInstance());
}

TEST_F(RuntimeConfigurationTest, ReadsTheFileAndLowercasesTheLinkScheme) {
  WriteData("resources/configuration/runtimeconfiguration.json",
            R"({ "type": "RuntimeConfiguration",
    "deepLinkSchemePrefix": "Fun", "deepLinkIdentifier": "BallPark",
    "singular": { "apiKey": "k", "androidMode": "CustomIdentfier" },
    "notificationInfoDefaults": { "notification02": { "triggerTimeInMinutes": 90 } },
    "bannerVisibility": "OnlyInMenu" })");
  const engine::Ref<RuntimeConfiguration> configuration = RuntimeConfiguration::GetInstance();
  ASSERT_TRUE(configuration);
  // The scheme consists of the prefix and the identifier, in lower case.
  EXPECT_EQ(configuration->GetDeepLinkScheme(), "funballpark");
  // Existing files contain this name, so it stays misspelt.
  EXPECT_EQ(configuration->singular.androidMode, AndroidMode::CustomIdentfier);
  EXPECT_EQ(configuration->notificationInfoDefaults.notification02.triggerTimeInMinutes, 90);
  EXPECT_EQ(configuration->bannerVisibility, BannerVisibility::OnlyInMenu);

  // The file does not contain these settings, so they keep their default values.
  EXPECT_EQ(configuration->notificationInfoDefaults.notification03.triggerTimeInMinutes, 300);
  EXPECT_EQ(configuration->experimentDefaults.advertInterval, 120);
}

}  // namespace RuntimeConfigurationTests
}  // namespace Template
