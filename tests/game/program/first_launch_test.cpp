#include <nlohmann/json.hpp>

#include "engine/base/random.h"
#include "engine/platform/device_facts.h"
#include "engine/platform/preference_store.h"
#include "engine/text/culture.h"
#include "game/economy/wallet.h"
#include "game/soak/stadium_owner.h"
#include "template/game/logo_splash.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace FirstLaunchTests {

// Plays the whole game by touch, as a new player would.
class FirstLaunchTest : public tests::StadiumFixture {
 protected:
  // The splash screen stays until the game has loaded and the player has given their consent.
  static bool IsSplashVisible() {
    return static_cast<bool>(
        engine::GetService<engine::Scenes>().FindComponent<Template::LogoSplash>());
  }
};

TEST_F(FirstLaunchTest, AsksNewPlayersForConsentOnlyOnce) {
  // In Germany, the law requires the player's consent.
  engine::GetService<engine::DeviceFacts>().values.country = "DE";
  Boot();
  EXPECT_TRUE(IsSplashVisible()) << "The game must not open without the player's consent.";
  Tap("Yes, that’s fine");
  RunSeconds(2);
  EXPECT_FALSE(IsSplashVisible());
  EXPECT_TRUE(GetGame().HasCompletedGdpr());

  // The restarted game loads what has been saved.
  GetGame().wallet->SetCurrency(1234567);
  GetGame().RestartTemplate();
  RunSeconds(8);
  EXPECT_FALSE(IsSplashVisible());
  EXPECT_TRUE(GetGame().HasCompletedGdpr());
  // The stadium has earned more since the restart.
  EXPECT_GE(GetGame().wallet->GetCurrency(), 1234567);
}

TEST_F(FirstLaunchTest, PlayersStayNewAfterAKilledFirstLaunch) {
  application_.Start("First");
  ASSERT_TRUE(RunUntil(10, 0.05, [] {
    return static_cast<bool>(engine::GetService<engine::Scenes>().FindComponent<IdleGame>());
  }));
  // Kill the game before the player has seen more than the splash screen.
  ASSERT_TRUE(IsSplashVisible());
  KillAndBoot();
  EXPECT_FALSE(GetGame().GetPanels().IsChangelogAvailable())
      << "New players don't know an older version, so the changelog means nothing to them.";
}

// Plays a short game in a given language, returns what it has saved, and deletes its files.
class SavedLanguageTest : public FirstLaunchTest {
 protected:
  nlohmann::json PlayAndSave(const std::string& language, const std::string& country) {
    const engine::DateTime start = clock_->GetUtcNow();
    engine::GetService<engine::DeviceFacts>().values.language = language;
    engine::GetService<engine::DeviceFacts>().values.country = country;
    engine::GetService<engine::Random>().SetSeed(7);
    Boot();
    EXPECT_EQ(engine::Culture::GetCurrent().GetName(), language + "-" + country);
    GetGame().wallet->SetCurrency(1234567.25);
    // Spend the money on the stadium, so that the game has more to save.
    Soak::StadiumOwner(&GetGame(), [](const Soak::StadiumOwner::Purchase&) {}).Spend();
    RunSeconds(20);
    application_.SetPaused(true);
    const std::string contents = engine::GetService<engine::PreferenceStore>().GetString(
        "TemplateSaveGameManager_Contents", "");
    KillApplication((start - clock_->GetUtcNow()).GetTotalSeconds());
    std::filesystem::remove_all(
        engine::GetService<engine::ApplicationFacts>().persistentDataFolder);

    nlohmann::json saved = nlohmann::json::parse(contents);
    // The date on which an area was unlocked is only for people to read: the game never reads it
    // back.
    for (auto entry = saved.begin(); entry != saved.end();) {
      entry = entry.key().find("AreaUnlockedTime") != std::string::npos ? saved.erase(entry)
                                                                        : std::next(entry);
    }
    return saved;
  }
};

TEST_F(SavedLanguageTest, SavesDoNotDependOnTheNumberFormat) {
  // These languages write "1.5" and "1,5". English is unsuitable, because its players are first
  // drawn into an experiment, which changes all later random numbers.
  const nlohmann::json point = PlayAndSave("es", "MX");
  const nlohmann::json comma = PlayAndSave("fr", "CA");
  EXPECT_GT(point.size(), 20u) << "An almost empty save wouldn't prove anything.";
  EXPECT_EQ(nlohmann::json::diff(point, comma).dump(1), "[]");
}

}  // namespace FirstLaunchTests
}  // namespace Game
