#include "engine/platform/vibrator.h"
#include "engine/ui/canvas_group.h"
#include "game/club/cards.h"
#include "game/club/packs.h"
#include "game/club/skill_points.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/economy/wallet.h"
#include "game/idle/home_team.h"
#include "game/idle/menus.h"
#include "game/menus/base/ticket_swipe.h"
#include "game/menus/cards/auto_line_up.h"
#include "game/menus/cards/card_texts.h"
#include "game/menus/cards/collection_menu.h"
#include "game/menus/cards/gacha_menu.h"
#include "game/menus/cards/skills_menu.h"
#include "game/menus/cards/team_menu.h"
#include "template/adverts/stand_in_screen.h"
#include "tests/game/menus/club_menu_fixture.h"

namespace Game {
namespace CardMenusTests {

class CardMenusTest : public tests::ClubMenuFixture {
 protected:
  PlayerIndex At(FieldPosition position) const {
    return game_->homeTeam->GetPlayerAtFieldingPosition(position);
  }
};

TEST_F(CardMenusTest, MouseWheelSelectsPacksAndRatesHaveTitles) {
  auto& menu = Open<GachaMenu>("Gacha");
  const auto packs = Find("Packs/Cells");
  engine::PointerEventData notch;
  notch.scrollDelta = {0, -1};
  for (int count = 0; count < 2; ++count) {
    packs->GetComponent<TicketSwipe>()->OnScroll(notch);
    RunSeconds(2);
  }
  EXPECT_NEAR(packs->GetChild(2)->GetTransform()->GetLocalScale().x, 1, 0.01);
  menu.OpenRateMenu(Rarity::Rare);
  EXPECT_EQ(GetText("Rates/Title"), "Inside the Rare Pack");
}

TEST_F(CardMenusTest, BuyingPacksCostsMoneyAndRevealsCards) {
  auto& menu = Open<GachaMenu>("Gacha");
  const auto packs = Find("Packs/Cells");
  ASSERT_EQ(packs->GetChildCount(), 5u);
  const auto common = packs->GetChild(1)->GetComponent<CardPackCell>();
  game_->wallet->SetCurrency(common->GetCost() - 1);
  common->BuyButtonPressed();
  EXPECT_FALSE(menu.IsSpawningCard());

  game_->wallet->SetCurrency(common->GetCost());
  common->BuyButtonPressed();
  EXPECT_TRUE(menu.IsSpawningCard());
  EXPECT_EQ(game_->wallet->GetCurrency(), 0);
  const PlayerIndex card = game_->menus->GetCurrentPlayer();
  EXPECT_TRUE(game_->cards->GetPlayerUnlocked(card));
  EXPECT_EQ(GetText("Reveal/Card/Name"), GetCardName(*game_, card));
  const std::vector<PlayerIndex> best = FindBestTeam(*game_);
  const char* const news = game_->cards->GetPlayerStarRank(card) > 0     ? "dupe_player"
                           : std::ranges::find(best, card) != best.end() ? "better_player"
                                                                         : "new_player";
  EXPECT_EQ(GetText("Reveal/News"), game_->Localise(news, "idle"));
  // No other pack can be bought while the cards are being revealed.
  game_->wallet->SetCurrency(common->GetCost());
  common->BuyButtonPressed();
  EXPECT_EQ(game_->wallet->GetCurrency(), common->GetCost());

  // After it was forced to close, the menu opens in its normal state.
  GetMenus().ForceCloseMenu();
  Open<GachaMenu>("Gacha");
  EXPECT_FALSE(menu.IsSpawningCard());
  EXPECT_TRUE(menu.GetCloseButton()->IsActiveAndEnabled());

  menu.SpawnCard(card, GachaMenu::PackResult::Star);
  RunSeconds(3);
  EXPECT_FALSE(IsShown("Reveal/Collect"));
  RunSeconds(2);
  Click("Reveal/Collect");
  EXPECT_TRUE(packs->GetComponent<engine::CanvasGroup>()->BlocksRaycasts())
      << "The player must be able to buy packs again.";
  menu.Close();
  EXPECT_TRUE(GetMenus().IsMenuOpen());
  RunSeconds(0.6);
  menu.Close();
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

TEST_F(CardMenusTest, DoesNotSellPacksWithoutUsefulCards) {
  for (const PlayerIndex card : game_->cards->GetPlayersOfRarity(Rarity::Common)) {
    game_->cards->SetPlayerStarRank(card, Cards::maxRankPerStar);
  }
  game_->wallet->SetCurrency(1e6);
  const auto& menu = Open<GachaMenu>("Gacha");
  const auto common = Find("Packs/Cells")->GetChild(1)->GetComponent<CardPackCell>();
  common->BuyButtonPressed();
  EXPECT_FALSE(menu.IsSpawningCard());
  EXPECT_EQ(game_->wallet->GetCurrency(), 1e6);

  // If there are no useful common cards left, the free pack contains a rare one.
  const auto getRarity = [this] {
    return game_->cards->GetPlayer(game_->menus->GetCurrentPlayer())->rarity;
  };
  Find("Packs/Cells")->GetChild(0)->GetComponent<CardPackCell>()->BuyButtonPressed();
  const auto video = engine::GetService<engine::Scenes>().FindComponent<Template::StandInScreen>();
  ASSERT_TRUE(video);
  video->Close();
  RunSeconds(0.1);
  EXPECT_EQ(getRarity(), Rarity::Rare);
  EXPECT_FALSE(game_->packs->CanPullFreePack());
  GetMenus().ForceCloseMenu();
  Open<GachaMenu>("Gacha");
  const auto epic = Find("Packs/Cells")->GetChild(3)->GetComponent<CardPackCell>();
  game_->wallet->SetCurrency(epic->GetCost());
  epic->BuyButtonPressed();
  EXPECT_EQ(getRarity(), Rarity::Epic);
}

TEST_F(CardMenusTest, RatesOfEachRarityAddUpTo100Percent) {
  auto& menu = Open<GachaMenu>("Gacha");
  for (const Rarity rarity : engine::GetEnumerationValues<Rarity>()) {
    menu.OpenRateMenu(rarity);
    const auto rows = Find("Rates/List/Rows");
    double sum = 0;
    for (std::size_t index = 0; index < rows->GetChildCount(); ++index) {
      if (rows->GetChild(index)->IsActiveSelf()) {
        sum += std::stod(GetText(rows->GetChild(index), "Rate"));
      }
    }
    EXPECT_NEAR(sum, 100, 0.1);
  }
  menu.Close();
  EXPECT_FALSE(IsShown("Rates"));
  EXPECT_TRUE(GetMenus().IsMenuOpen());
}

TEST_F(CardMenusTest, SwapModeExchangesPositions) {
  AutoFillTeam(*game_);
  auto& menu = Open<TeamMenu>("TeamManagement");
  const PlayerIndex catcher = At(FieldPosition::Catcher);
  const PlayerIndex shortStop = At(FieldPosition::ShortStop);
  EXPECT_EQ(menu.GetCurrentPlayer(), catcher);
  Click("Actions/Swap");
  Click("Positions/ShortStop");
  EXPECT_EQ(At(FieldPosition::ShortStop), catcher);
  EXPECT_EQ(At(FieldPosition::Catcher), shortStop);
  EXPECT_EQ(menu.GetCurrentPlayer(), catcher);

  // Swap mode has ended, so this click only selects the pitcher.
  Click("Positions/Pitcher");
  EXPECT_EQ(menu.GetCurrentPlayer(), At(FieldPosition::Pitcher));
  EXPECT_EQ(GetField().positionUpdates, 0);

  menu.SelectOrder(true);
  const PlayerIndex first = game_->homeTeam->GetPlayerAtBattingPosition(0);
  const PlayerIndex last = game_->homeTeam->GetPlayerAtBattingPosition(8);
  Click("Order/Batter1");
  Click("Actions/Swap");
  Click("Order/Batter9");
  EXPECT_EQ(game_->homeTeam->GetPlayerAtBattingPosition(0), last);
  EXPECT_EQ(game_->homeTeam->GetPlayerAtBattingPosition(8), first);
  menu.Close();
  RunSeconds(1);
  EXPECT_EQ(GetField().positionUpdates, 1);
  EXPECT_EQ(GetField().orderUpdates, 1);
}

TEST_F(CardMenusTest, TeamMenuHandlesTheApplyChangesMessage) {
  const auto& menu = Open<TeamMenu>("TeamManagement");
  engine::Vibrator& vibrator = engine::GetService<engine::Vibrator>();
  vibrator.vibrations.Take();
  menu.GetSceneObject()->SendMessage("ApplyChangesButton", {});
  EXPECT_EQ(vibrator.vibrations.Take(), (std::deque<engine::Vibration>{{{0, 25}}}));
}

TEST_F(CardMenusTest, AutoFillChoosesPositionsAndBattingOrder) {
  for (const PlayerIndex card : game_->cards->GetPlayersOfRarity(Rarity::Legendary)) {
    game_->cards->UnlockPlayer(card);
  }
  AutoFillTeam(*game_);
  EXPECT_EQ(
      At(FieldPosition::Pitcher),
      game_->homeTeam->GetPlayerOfBest(PlayerArchetype::Pitcher, Skill::Player_Skill_Pitching_01));
  EXPECT_EQ(
      At(FieldPosition::Catcher),
      game_->homeTeam->GetPlayerOfBest(PlayerArchetype::Catcher, Skill::Player_Skill_Catching_01));
  for (int slot = 1; slot < TeamSlots::slotCount; ++slot) {
    EXPECT_GE(GetBattingPriority(*game_, game_->homeTeam->GetPlayerAtBattingPosition(slot - 1)),
              GetBattingPriority(*game_, game_->homeTeam->GetPlayerAtBattingPosition(slot)));
  }
}

TEST_F(CardMenusTest, CollectionCardReplacesTheChosenOne) {
  AutoFillTeam(*game_);
  Open<TeamMenu>("TeamManagement");
  Click("Positions/FirstBase");
  const PlayerIndex replaced = At(FieldPosition::FirstBase);
  const int slot = game_->homeTeam->GetPlayerBattingPosition(replaced);
  const PlayerIndex card = game_->cards->GetPlayersOfRarity(Rarity::Epic).front();
  game_->cards->UnlockPlayer(card);
  Click("Chosen/Replace");
  RunSeconds(1);
  ASSERT_TRUE(IsOpen("CollectionMenu"));

  auto& menu = *GetMenus().GetCurrentMenu().As<CollectionMenu>();
  menu.SetToEpic(true);
  const auto cards = Find("Page/Cards");
  cards->GetChild(0)->GetComponent<MiniCardObject>()->OnButtonPressed();
  EXPECT_TRUE(IsShown("Detail"));
  Click("Detail/Buttons/Replace");
  RunSeconds(1);
  ASSERT_TRUE(IsOpen("TeamManagement"));
  EXPECT_EQ(At(FieldPosition::FirstBase), card);
  EXPECT_EQ(game_->homeTeam->GetPlayerAtBattingPosition(slot), card);
  EXPECT_FALSE(game_->teamSlots->PlayerInCurrentTeam(replaced));
}

TEST_F(CardMenusTest, SellsSkillsWhilePointsAndLevelsLast) {
  const PlayerIndex card = game_->teamSlots->GetPlayerInTeam(0);
  game_->menus->SetCurrentPlayer(card);
  game_->skillPoints->SetSkillPoints(0);
  Open<SkillsMenu>("Skills");
  const auto cell = Find("Running")->GetComponent<SkillsCell>();
  const int level = game_->skills->GetSkillLevel(card, Skill::Player_Skill_Running_01);
  cell->Upgrade();
  EXPECT_EQ(game_->skills->GetSkillLevel(card, Skill::Player_Skill_Running_01), level);

  game_->skillPoints->SetSkillPoints(40);
  RunSeconds(0.2);
  EXPECT_EQ(GetText(GetMenus().GetCurrentMenu()->GetSceneObject(), "SkillPoints/Value"),
            "40/" + std::to_string(game_->skillPoints->MaxSkillPoints()));

  // Holding the button spends at most a quarter of the skill points, if possible.
  const auto button = Find("Running/Buy/Button")->GetComponent<Brumbold::Ui::BrumboldButton>();
  engine::PointerEventData finger;
  button->OnPointerEnter(finger);
  button->OnPointerDown(finger);
  RunSeconds(30);
  EXPECT_TRUE(GetText("Running/Buy/Button/Cost").starts_with("Tap again<br>"));
  button->OnPointerUp(finger);
  EXPECT_TRUE(GetText("Running/Buy/Button/Cost").starts_with("<sprite"));
  EXPECT_GE(game_->skillPoints->GetSkillPoints(), 30);
  EXPECT_LT(game_->skillPoints->GetSkillPoints(), 36);

  game_->skillPoints->SetSkillPoints(1000000);
  for (int press = 0; press < 100; ++press) {
    cell->Upgrade();
  }
  EXPECT_TRUE(game_->skills->IsUpgradeSkillMaxed(card, Skill::Player_Skill_Running_01));
  EXPECT_EQ(GetText("Running/Buy/Button/Cost"), "MAX");

  // The team menu sells skills, too.
  const PlayerIndex chosen = Open<TeamMenu>("TeamManagement").GetCurrentPlayer();
  const auto getLevel = [&] {
    return game_->skills->GetSkillLevel(chosen, Skill::Player_Skill_HitPower_01);
  };
  const int before = getLevel();
  Click("Chosen/HitPower/Button");
  EXPECT_EQ(getLevel(), before + 1);
  game_->skillPoints->SetSkillPoints(0);
  Click("Chosen/HitPower/Button");
  EXPECT_EQ(getLevel(), before + 1);
}

}  // namespace CardMenusTests
}  // namespace Game
