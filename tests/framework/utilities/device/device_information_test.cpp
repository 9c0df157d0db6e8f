#include "engine/platform/device_facts.h"
#include "engine/platform/screen.h"
#include "engine/platform/system_screens.h"
#include "framework/utilities/device/android_helper.h"
#include "framework/utilities/device/application_helper.h"
#include "framework/utilities/device/application_info.h"
#include "framework/utilities/device/device_helper.h"
#include "framework/utilities/device/device_settings.h"
#include "framework/utilities/device/email_helper.h"
#include "framework/utilities/device/filename_helper.h"
#include "framework/utilities/device/screen_size_helper.h"
#include "framework/utilities/values/uri_extensions.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace DeviceInformationTests {

using namespace Helper;

class DeviceInformationTest : public tests::ApplicationFixture {
 protected:
  engine::DeviceFacts& device_ = engine::GetService<engine::DeviceFacts>();
  engine::Screen& screen_ = engine::GetService<engine::Screen>();
  engine::SystemScreens& systemScreens_ = engine::GetService<engine::SystemScreens>();
};

TEST_F(DeviceInformationTest, MeasuresTheScreenInInches) {
  // The diagonal of this screen is 500 pixels long.
  screen_.width = 300;
  screen_.height = 400;
  constexpr float defaultSize = 5.5f;
  struct Case {
    float dpi;
    // From DeviceHelper, which returns 0 if the device does not know its DPI.
    float deviceSize;
    bool isTablet;
    // From ScreenSizeHelper, which uses a default size if the DPI is less than 1.
    float estimatedSize;
  };
  for (const Case& expected :
       {Case{100, 5, false, 5}, Case{50, 10, true, 10}, Case{0, 0, false, defaultSize},
        Case{0.5f, 1000, true, defaultSize}}) {
    SCOPED_TRACE(expected.dpi);
    screen_.dpi = expected.dpi;
    EXPECT_FLOAT_EQ(DeviceHelper::GetPhysicalScreenSize(), expected.deviceSize);
    EXPECT_EQ(DeviceHelper::IsTablet(), expected.isTablet);
    EXPECT_FLOAT_EQ(ScreenSizeHelper::GetPhysicalScreenSizeInInches(), expected.estimatedSize);
  }
}

TEST_F(DeviceInformationTest, ConvertsBetweenPixelsAndInches) {
  screen_.dpi = 200;
  EXPECT_EQ(ScreenSizeHelper::ConvertPixelsToInches(glm::vec2(100, 300)), glm::vec2(0.5f, 1.5f));
  EXPECT_EQ(ScreenSizeHelper::ConvertInchesToPixels(0.5f), 100);
}

TEST_F(DeviceInformationTest, RecognisesTheAspectRatio) {
  using ScreenSizeHelper::AspectRatio;
  struct Case {
    int width, height;
    AspectRatio ratio;
  };
  // The last screen is upright. Only the ratios of horizontal screens are listed.
  for (const Case& expected :
       {Case{1024, 768, AspectRatio::FourByThree}, Case{1920, 1080, AspectRatio::SixteenByNine},
        Case{1280, 800, AspectRatio::SixteenByTen}, Case{1080, 1920, AspectRatio::Unlisted}}) {
    screen_.width = expected.width;
    screen_.height = expected.height;
    EXPECT_EQ(ScreenSizeHelper::GetCurrentAspectRatio(), expected.ratio) << expected.width;
  }
}

TEST_F(DeviceInformationTest, ListsDeviceDataInAFixedOrder) {
  screen_.width = 1080;
  screen_.height = 1920;
  screen_.dpi = 0;
  screen_.insets.top = 20;
  device_.values.model = "Phone";
  device_.values.battery.level = 0.3f;
  // The platform and the battery's status are the defaults of the simulated device. The safe area
  // excludes the inset of 20 pixels at the top.
  EXPECT_EQ(engine::FormatJson(DeviceHelper::GetData()),
            R"({"Platform":"Android","Model":"Phone","BatteryStatus":"Full","BatteryLevel":0.3,)"
            R"("ScreenSize":0.0,"Tablet":false,"ScreenWidth":1080,"ScreenHeight":1920,)"
            R"("ScreenSafeWidth":1080.0,"ScreenSafeHeight":1900.0})");
}

TEST_F(DeviceInformationTest, ReadsTheBuildNumberOnce) {
  // The lower 32 bits are the build number, the upper ones the major version.
  device_.values.versionCode = (std::int64_t{7} << 32) + 4000000000;
  EXPECT_EQ(ApplicationInfo::GetBuildNumberSuffix(), ".4000000000");
  device_.values.versionCode = 1;
  EXPECT_EQ(ApplicationInfo::GetBuildNumber(), "4000000000") << "The first value must be kept.";
}

TEST_F(DeviceInformationTest, ParsesTheOsVersion) {
  device_.values.osVersion = "13.1";
  EXPECT_EQ(DeviceHelper::GetOsVersion(), VersionNumber("13.1"));
  device_.values.osVersion = "Tiramisu";
  EXPECT_EQ(DeviceHelper::GetOsVersion(), VersionNumber::Zero());
}

TEST_F(DeviceInformationTest, UsesDefaultsForMissingDeviceFacts) {
  using engine::DeviceFact;
  // The device throws an error when it is asked for one of these facts.
  device_.failing = {DeviceFact::OsVersion, DeviceFact::Activity, DeviceFact::ProcessId,
                     DeviceFact::Model, DeviceFact::Battery};
  EXPECT_EQ(DeviceHelper::GetOsVersionString(), "");
  EXPECT_EQ(DeviceHelper::GetData()["BatteryStatus"], "Unknown");
  EXPECT_EQ(AndroidHelper::GetPid(), 0);
  EXPECT_EQ(AndroidHelper::GetPackageName(), "");
  EXPECT_EQ(ApplicationInfo::GetBuildNumberSuffix(), "");
}

TEST_F(DeviceInformationTest, OpensTheDeviceSettings) {
  DeviceSettings::OpenSettings(DeviceSettings::Category::Application);
  DeviceSettings::OpenSettings(DeviceSettings::Category::Advertising);
  // Does nothing.
  constexpr DeviceSettings::Category invalidCategory{2};
  DeviceSettings::OpenSettings(invalidCategory);
  const auto opened = systemScreens_.settings.Take();
  ASSERT_EQ(opened.size(), 2u);
  EXPECT_EQ(opened[0].data, "package:com.brumbold.stadium");
  EXPECT_EQ(opened[1].action, "com.google.android.gms.settings.ADS_PRIVACY");
}

TEST_F(DeviceInformationTest, LogsAnErrorIfTheDeviceSettingsCannotBeOpened) {
  systemScreens_.available = false;
  DeviceSettings::OpenSettings(DeviceSettings::Category::Advertising);
  EXPECT_EQ(TakeExceptions().size(), 1u);
}

TEST_F(DeviceInformationTest, ReadsTheConfiguration) {
  WriteData("resources/Configuration/AppConfig.json",
            R"({"type": "ApplicationConfiguration", "CurrentPlatform": "Amazon",
                "CurrentPlatformName": "Kindle", "commitHash": "abc"})");
  EXPECT_EQ(ApplicationHelper::GetCurrentPlatform(), Platform::Amazon);
  EXPECT_EQ(ApplicationHelper::GetCurrentPlatformName(), "Kindle");
  EXPECT_EQ(ApplicationHelper::GetCurrentCommitHash(), "abc");
}

TEST_F(DeviceInformationTest, ThrowsWithoutAConfiguration) {
  EXPECT_THROW(ApplicationHelper::GetCurrentPlatform(), engine::KeyNotFoundError);
}

TEST_F(DeviceInformationTest, ValidatesEmailAddresses) {
  struct Case {
    std::string address;
    bool isValid;
  };
  // This is only a rough check: there must be an "@" inside the address, and no dot at its end.
  // Spaces around the address don't matter.
  for (const Case& expected :
       {Case{"  a@b.c ", true}, Case{"", false}, Case{"  ", false}, Case{"a.b", false},
        Case{"@b", false}, Case{"a@", false}, Case{"a@b.", false}, Case{"\ta@b", true}}) {
    // ValidateAddress removes the spaces around the address, so it gets a copy.
    std::string address = expected.address;
    EXPECT_EQ(EmailHelper::ValidateAddress(address), expected.isValid) << expected.address;
  }
}

TEST_F(DeviceInformationTest, RemovesSpacesAroundEmailAddresses) {
  std::string address = " a@b.c  ";
  EmailHelper::ValidateAddress(address);
  EXPECT_EQ(address, "a@b.c");
}

TEST_F(DeviceInformationTest, ComposesEscapedEmailsToValidAddresses) {
  EXPECT_FALSE(EmailHelper::SendEmail("nobody", "subject", "body")) << "The address is invalid.";
  EXPECT_TRUE(EmailHelper::SendEmail(" me+you@b.c ", "1 + 1", "a&b\né"));
  // This address tries to add a recipient to the message.
  EXPECT_TRUE(EmailHelper::SendEmail("a@b.c?bcc=%41&x#\r", "", ""));
  const auto opened = systemScreens_.addresses.Take();
  ASSERT_EQ(opened.size(), 2u);
  EXPECT_EQ(opened[0], "mailto:me+you@b.c?subject=1%20%2B%201&body=a%26b%0A%C3%A9");
  EXPECT_EQ(opened[1], "mailto:a@b.c%3Fbcc=%2541%26x%23%0D?subject=&body=");
}

TEST(UrlTest, ConvertsFilePathsToUrls) {
  EXPECT_EQ(FilenameHelper::GetFileUrl(Io::Path::SystemPath("/a b//c+d/e.txt")),
            "file:///a%20b/c%2Bd/e.txt");
}

TEST(UrlTest, AppendsAndFindsQueryParameters) {
  engine::Uri uri("https://a.b/c");
  UriBuilderExtensions::AppendQuery(uri, "x", "1");
  UriBuilderExtensions::AppendQuery(uri, "id", "42");
  EXPECT_EQ(uri.ToString(), "https://a.b/c?x=1&id=42");
  EXPECT_EQ(UriExtensions::GetQuery(uri, "id"), "42");
  EXPECT_EQ(UriExtensions::GetQuery(uri, "i"), std::nullopt)
      << "Only the whole name of a parameter must match.";
}

}  // namespace DeviceInformationTests
}  // namespace Brumbold
