#include "game/program/player_locale.h"

#include <gtest/gtest.h>

#include <array>

namespace Game {
namespace PlayerLocaleTests {

TEST(PlayerLocaleTest, ReadsLanguageAndCountryFromTheLocaleName) {
  // Names without a language and a country leave the defaults, which are "en" and "US".
  for (const auto& [name, language, country] :
       {std::array{"fr_CA.UTF-8", "fr", "CA"}, std::array{"de_DE@euro", "de", "DE"},
        std::array{"C.UTF-8", "en", "US"}, std::array{"", "en", "US"}}) {
    engine::DeviceFacts::Values device;
    ApplyLocale(name, device);
    EXPECT_EQ(device.language, language) << name;
    EXPECT_EQ(device.country, country) << name;
  }
}

}  // namespace PlayerLocaleTests
}  // namespace Game
