#include <algorithm>
#include <cmath>

#include "engine/ui/controls/selectable.h"
#include "engine/ui/image.h"
#include "framework/base/locale.h"
#include "framework/ui/scrolling/progress_bar_scaler.h"
#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/packs.h"
#include "game/club/skill_points.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/area_values.h"
#include "game/economy/areas.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/game_scene.h"
#include "game/idle/home_team.h"
#include "game/idle/menus.h"
#include "game/idle/opponents.h"
#include "game/idle/pending_rewards.h"
#include "game/idle/settings.h"
#include "game/menus/cards/auto_line_up.h"
#include "game/rules/areas.h"
#include "game/stadium/boosts/ads_controller.h"
#include "tests/game/menus/club_menu_fixture.h"

namespace Game {
namespace MenuRefreshTests {

// How long menus usually take to slide in, or to show a change.
constexpr double refreshSeconds = 1.5;

struct Change {
  const char* name;
  // Must change something each time it is called.
  void (*make)(IdleGame& game, engine::SimulatedClock& clock);
  // How long it takes until all menus show the change.
  double seconds = refreshSeconds;
};

// The menus abbreviate large amounts, such as "1.2K". So the amounts change enough to be visible.
const Change changes[] = {
    {"money",
     [](auto& game, auto&) { game.wallet->SetCurrency(game.wallet->GetCurrency() * 30 + 599.7); }},
    {"gems", [](auto& game,
                auto&) { game.wallet->SetHardCurrency(game.wallet->GetHardCurrency() * 3 + 70); }},
    {"skill points",
     [](auto& game, auto&) {
       game.skillPoints->SetSkillPoints(game.skillPoints->GetSkillPoints() + 70);
     }},
    {"a new card and a double one",
     [](auto& game, auto&) {
       for (const PlayerIndex card : game.cards->GetPlayersOfRarity(Rarity::Common)) {
         if (!game.cards->GetPlayerUnlocked(card)) {
           game.cards->UnlockPlayer(card);
           break;
         }
       }
       game.cards->UnlockPlayer(game.teamSlots->GetPlayerInTeam(2));
     }},
    {"the line-up",
     [](auto& game, auto&) {
       const PlayerIndex catcher =
           game.homeTeam->GetPlayerAtFieldingPosition(FieldPosition::Catcher);
       const PlayerIndex pitcher =
           game.homeTeam->GetPlayerAtFieldingPosition(FieldPosition::Pitcher);
       game.homeTeam->SetPlayerFieldingPosition(pitcher, FieldPosition::Catcher);
       game.homeTeam->SetPlayerFieldingPosition(catcher, FieldPosition::Pitcher);
     }},
    {"a skill",
     [](auto& game, auto&) {
       const PlayerIndex card = game.homeTeam->GetPlayerAtFieldingPosition(FieldPosition::Catcher);
       game.skills->UpgradeNoCost(Skill::Player_Skill_Running_01, card, game.worlds->GetWorld(),
                                  game.zones->GetZone());
     }},
    {"an area",
     [](auto& game, auto&) {
       for (const char* area : {"Area_Stand_W", "Area_Stand_N", "Area_Stand_E"}) {
         if (!game.areas->GetAreaUnlocked(area)) {
           game.areas->UnlockAreaNoCost(area);
           break;
         }
       }
     }},
    {"an upgrade",
     [](auto& game, auto&) {
       game.areaUpgrades->UpgradeNoCost(
           game.areaValues->GetAreaUpgrades(AreaId::Area_Stand_S).front(), AreaId::Area_Stand_S,
           game.worlds->GetWorld(), game.zones->GetZone());
     }},
    {"the rating",
     [](auto& game, auto&) { game.league->SetELORating(game.league->GetELORating() + 130); }},
    {"the team's name and uniform",
     [](auto& game, auto&) {
       CustomisationProfile& profile = *game.customisation;
       profile.SetCustomName(profile.GetCustomName() + "s");
       profile.SetCustomUniform(profile.GetCustomChosenUniform() + 1);
     }},
    {"a match",
     [](auto& game, auto&) {
       game.scene->GetFieldManager().template As<tests::FakeField>()->End(MatchOutcome::Won, 4321);
     },
     // The banner on the field disappears before the menu with the result opens.
     8},
    {"a point for the next match",
     [](auto& game, auto&) {
       game.pendingRewards->SetGiveExtraSkillPoint(!game.pendingRewards->GetGiveExtraSkillPoint());
     }},
    {"a boost",
     [](auto& game, auto&) {
       game.scene->GetAdsController()->ForcePowerUp(RewardedVideoType::EarningsBoostMatch, 3600);
     }},
    {"the free pack", [](auto& game, auto&) { game.packs->PulledFreePack(); }},
    {"the day",
     [](auto&, auto& clock) { clock.Advance(engine::TimeSpan::FromSeconds(24 * 3600)); }},
    {"the language",
     [](auto& game, auto&) {
       game.settings->SetLanguage(Brumbold::Locale::GetLanguage() == "en" ? "fr" : "en");
     }},
    {"the stadium",
     [](auto& game, auto&) { game.worlds->SelectWorld((game.worlds->GetWorld() + 1) % 3); }},
};

struct Menu {
  friend void PrintTo(const Menu& menu, std::ostream* stream) { *stream << menu.key; }

  const char* key;
  // How long it takes until the menu stops moving.
  double seconds = refreshSeconds;
  void (*open)(IdleGame& game, const std::string& key) =
      [](IdleGame& game, const std::string& key) { game.menus->OpenMenu(key); };
};

template <RewardedVideoType type>
void OpenVideoReward(IdleGame& game, const std::string& /*key*/) {
  game.menus->OpenVideoRewardPopup(
      game.scene->GetAdsController().As<AdsController>()->GetPowerUpByType(
          type, AdPowerUpButton::Mode::Offer));
}

const Menu menus[] = {
    {"ActivityArea"},
    {"Building"},
    {"CollectionMenu"},
    {"Gacha"},
    {"Info"},
    {"Management"},
    {"MatchEnd", 6},
    {"MatchMaking"},
    {"NotificationRequest", refreshSeconds,
     [](IdleGame& game, const std::string&) {
       game.ShowEnableNotificationsRequest("enable_notifications_title",
                                           "enable_construction_notifications", "enable_button");
     }},
    {"Prestige"},
    {"PrestigeToast"},
    {"RankMenu"},
    {"Skills"},
    {"TeamManagement"},
    {"Upgrades"},
    {"Video Reward", refreshSeconds, OpenVideoReward<RewardedVideoType::GoldReward>},
    {"Video Reward", refreshSeconds, OpenVideoReward<RewardedVideoType::EarningsBoostMatch>},
};

class MenuRefreshTest : public tests::ClubMenuFixture, public testing::WithParamInterface<Menu> {
 protected:
  MenuRefreshTest() : ClubMenuFixture(R"(, { "template": "world/boosts" })") {}

  // Describes what the player sees of the object and of all objects below it, one line for each.
  static void Describe(const engine::Ref<engine::SceneObject>& object, const std::string& path,
                       std::vector<std::string>& lines) {
    std::string line = path;
    if (const auto text = object->GetComponent<engine::TextGraphic>()) {
      line += " \"" + text->GetText() + "\"";
    }
    if (const auto image = object->GetComponent<engine::Image>()) {
      line +=
          " sprite " + std::to_string(image->GetSprite() ? image->GetSprite()->GetInstanceId() : 0);
    }
    if (const auto graphic = object->GetComponent<engine::Graphic>()) {
      const engine::Colour colour = graphic->GetColour();
      line += graphic->IsEnabled() ? " shown" : " hidden";
      for (const float channel : {colour.red, colour.green, colour.blue, colour.alpha}) {
        line += " " + std::to_string(std::lround(channel * 100));
      }
    }
    if (const auto control = object->GetComponent<engine::Selectable>()) {
      line += control->IsInteractable() ? " active" : " inactive";
    }
    if (const auto bar = object->GetComponent<Brumbold::Ui::ProgressBarScaler>()) {
      line += " " + std::to_string(bar->progress);
    }
    lines.push_back(std::move(line));
    for (std::size_t index = 0; index < object->GetChildCount(); ++index) {
      if (const auto child = object->GetChild(index); child->IsActiveSelf()) {
        Describe(child, path + "/" + child->GetName(), lines);
      }
    }
  }
  std::vector<std::string> DescribeMenu() const {
    std::vector<std::string> lines;
    Describe(GetMenus().GetCurrentMenu()->GetSceneObject(), {}, lines);
    return lines;
  }

  void OpenMenu(const Menu& menu) {
    menu.open(*game_, menu.key);
    RunSeconds(menu.seconds, 0.1);
  }
  void CloseMenu() {
    // The result of a match may have waited for this menu to close, and opens then.
    do {
      GetMenus().ForceCloseMenu();
      RunSeconds(0.5, 0.1);
    } while (!GetMenus().IsMenuFullyClosed());
  }

  // Creates the open menu anew, and checks that it looks the same as before. If it doesn't, it has
  // missed a change.
  void ExpectSameAsNewMenu(const Menu& menu) {
    const std::vector<std::string> shown = DescribeMenu();
    CloseMenu();
    GetMenus().DestroyMenu(menu.key);
    OpenMenu(menu);
    const std::vector<std::string> expected = DescribeMenu();
    if (shown == expected) {
      return;
    }
    const auto [shownLine, expectedLine] =
        std::mismatch(shown.begin(), shown.end(), expected.begin(), expected.end());
    ADD_FAILURE() << "The menu does not show the current data.\nIt shows: "
                  << (shownLine != shown.end() ? *shownLine : "nothing") << "\nA new menu shows: "
                  << (expectedLine != expected.end() ? *expectedLine : "nothing");
  }

  void ExpectMenuShowsAllChanges(const Menu& menu) {
    // Some menus show the last selected building, or the selected card.
    game_->menus->OpenPanel(AreaId::Area_Stand_S);
    RunSeconds(0.5, 0.1);
    CloseMenu();
    game_->menus->SetCurrentPlayer(game_->teamSlots->GetPlayerInTeam(2));
    OpenMenu(menu);
    // The first search for an opponent takes some seconds.
    RunSeconds(5, 0.1);
    for (const Change& change : changes) {
      SCOPED_TRACE(change.name);
      // Make the change while the menu is open.
      change.make(*game_, *clock_);
      RunSeconds(change.seconds, 0.1);
      ExpectSameAsNewMenu(menu);

      // Make it again while the menu is closed but kept for reuse. OpenMenu waits for the refresh.
      CloseMenu();
      change.make(*game_, *clock_);
      RunSeconds(change.seconds - refreshSeconds, 0.1);
      // The result of a match may have opened meanwhile.
      CloseMenu();
      OpenMenu(menu);
      ExpectSameAsNewMenu(menu);
    }
    CloseMenu();
  }
};

// Makes each change of the game's state once while the menu is open and once while it is closed.
TEST_P(MenuRefreshTest, OpenAndReopenedMenusShowEveryChange) {
  SCOPED_TRACE(GetParam().key);
  AutoFillTeam(*game_);
  for (const char* language : {"en", "fr"}) {
    SCOPED_TRACE(language);
    game_->settings->SetLanguage(language);
    ExpectMenuShowsAllChanges(GetParam());
  }
}
// Each menu is a test of its own, so that they can run in parallel.
INSTANTIATE_TEST_SUITE_P(All, MenuRefreshTest, testing::ValuesIn(menus));

}  // namespace MenuRefreshTests
}  // namespace Game
