/*
 * Drives the pack, team and skills menus through their buttons and public methods, and compares
 * the game's state and the shown texts with what each press should cause. Each fixture opens its
 * menu in the constructor, so a test starts with the menu on screen. Presses change the wallet,
 * cards, line-up or skills in game_, and the tests read the results back from there. Effects that
 * need time, such as animations and closing menus, are checked only after RunSeconds.
 */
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

class PackMenuTest : public tests::ClubMenuFixture {
 protected:
  PackMenuTest() : menu_(Open<GachaMenu>("Gacha")) {}

  // The free pack comes first, then one pack of each rarity.
  engine::Ref<CardPackCell> GetFreePack() const { return GetPackAt(0); }
  // Child 0 is the free pack, so each rarity is shifted by one: a rarity with the value 2 is at
  // child 3. This needs the cells to be in the order of the enumeration.
  engine::Ref<CardPackCell> GetPack(Rarity rarity) const {
    return GetPackAt(static_cast<std::size_t>(rarity) + 1);
  }
  // Gives the player exactly the money that the pack costs, and presses its button.
  void BuyPack(Rarity rarity) const {
    // This replaces the balance instead of adding to it, so a sale leaves exactly 0.
    game_->wallet->SetCurrency(GetPack(rarity)->GetCost());
    GetPack(rarity)->BuyButtonPressed();
  }
  void OpenFreePack() {
    GetFreePack()->BuyButtonPressed();
    const auto video =
        engine::GetService<engine::Scenes>().FindComponent<Template::StandInScreen>();
    ASSERT_TRUE(video);
    video->Close();
    RunSeconds(0.1);
  }
  // The menu makes the drawn card the current player, which is how the tests learn what a random
  // pack contained.
  PlayerIndex GetRevealedCard() const { return game_->menus->GetCurrentPlayer(); }
  Rarity GetRevealedRarity() const { return game_->cards->GetPlayer(GetRevealedCard())->rarity; }

  // Stays in use after the menu is closed and opened again, so it relies on the menu object being
  // kept for reuse.
  GachaMenu& menu_;

 private:
  engine::Ref<CardPackCell> GetPackAt(std::size_t index) const {
    return Find("Packs/Cells")->GetChild(index)->GetComponent<CardPackCell>();
  }
};

TEST_F(PackMenuTest, HasAFreePackAndOneOfEachRarity) {
  EXPECT_EQ(Find("Packs/Cells")->GetChildCount(),
            1 + engine::GetEnumerationValues<Rarity>().size());
}

TEST_F(PackMenuTest, EachNotchOfTheMouseWheelSelectsTheNextPack) {
  const auto packs = Find("Packs/Cells");
  const auto getScale = [&packs](std::size_t pack) {
    return packs->GetChild(pack)->GetTransform()->GetLocalScale().x;
  };
  // The menu opens with the first pack selected. Two notches lead to the third one.
  engine::PointerEventData notch;
  notch.scrollDelta = {0, -1};
  for (int count = 0; count < 2; ++count) {
    // Calls the handler directly, without the input system. The wait lets each page turn finish
    // before the next notch.
    packs->GetComponent<TicketSwipe>()->OnScroll(notch);
    RunSeconds(2);
  }
  // The selected pack is shown in its full size, and the others are smaller.
  EXPECT_LT(getScale(0), 0.9);
  EXPECT_LT(getScale(1), 0.9);
  EXPECT_NEAR(getScale(2), 1, 0.01);
}

TEST_F(PackMenuTest, PacksCostMoney) {
  const auto pack = GetPack(Rarity::Common);
  // One less than the price is the closest amount that must be refused.
  game_->wallet->SetCurrency(pack->GetCost() - 1);
  pack->BuyButtonPressed();
  EXPECT_FALSE(menu_.IsSpawningCard());

  game_->wallet->SetCurrency(pack->GetCost());
  pack->BuyButtonPressed();
  EXPECT_TRUE(menu_.IsSpawningCard());
  EXPECT_EQ(game_->wallet->GetCurrency(), 0);
}

TEST_F(PackMenuTest, PackRevealsACardOfItsRarity) {
  BuyPack(Rarity::Epic);
  // No time has to pass here: the card is drawn, unlocked and named during the press on the
  // button.
  const PlayerIndex card = GetRevealedCard();
  EXPECT_EQ(GetRevealedRarity(), Rarity::Epic);
  EXPECT_TRUE(game_->cards->GetPlayerUnlocked(card));
  EXPECT_EQ(GetText("Reveal/Card/Name"), GetCardName(*game_, card));
}

TEST_F(PackMenuTest, SaysThatACardIsNew) {
  // No card is unlocked beforehand, so the text depends on the starting game not owning the drawn
  // card.
  BuyPack(Rarity::Epic);
  EXPECT_EQ(GetText("Reveal/News"), "A new player\nfor your team!");
}

TEST_F(PackMenuTest, AnOwnedCardGetsAStar) {
  // The pack draws at random, so every epic card must be owned to make sure that the drawn one is
  // a duplicate.
  for (const PlayerIndex card : game_->cards->GetPlayersOfRarity(Rarity::Epic)) {
    game_->cards->UnlockPlayer(card);
  }
  BuyPack(Rarity::Epic);
  EXPECT_EQ(game_->cards->GetPlayerStarRank(GetRevealedCard()), 1);
  EXPECT_EQ(GetText("Reveal/News"),
            "You already had this player.\nUp to 5 copies raise skill limits.");
}

TEST_F(PackMenuTest, SellsNoOtherPackWhileItRevealsACard) {
  BuyPack(Rarity::Common);
  // This call refills the wallet before it presses the button. A second sale would bring the
  // balance down to 0, so a balance equal to the price shows that the press was ignored.
  BuyPack(Rarity::Common);
  EXPECT_EQ(game_->wallet->GetCurrency(), GetPack(Rarity::Common)->GetCost());
}

TEST_F(PackMenuTest, ShowsThePacksAgainAfterItWasForcedToClose) {
  BuyPack(Rarity::Common);
  // Closes the menu in the middle of the reveal. Opening it again must reset that state, or the
  // player would have no packs and no close button.
  GetMenus().ForceCloseMenu();
  Open<GachaMenu>("Gacha");
  EXPECT_FALSE(menu_.IsSpawningCard());
  EXPECT_TRUE(menu_.GetCloseButton()->IsActiveAndEnabled());
}

TEST_F(PackMenuTest, CardCanBeCollectedAfterItsAnimation) {
  BuyPack(Rarity::Common);
  // The animation takes 4.5 seconds.
  RunSeconds(3);
  EXPECT_FALSE(IsShown("Reveal/Collect"));
  // Now 3 + 2 = 5 seconds have passed, which is more than the animation takes.
  RunSeconds(2);
  EXPECT_TRUE(IsShown("Reveal/Collect"));

  const auto packs = Find("Packs/Cells")->GetComponent<engine::CanvasGroup>();
  // While the group does not block raycasts, the packs below it receive no touches.
  EXPECT_FALSE(packs->BlocksRaycasts());
  Click("Reveal/Collect");
  EXPECT_TRUE(packs->BlocksRaycasts()) << "The player must be able to buy packs again.";
}

TEST_F(PackMenuTest, SecondPressOnCollectDoesNotCloseTheMenu) {
  BuyPack(Rarity::Common);
  // Wait until the card can be collected.
  RunSeconds(5);
  Click("Reveal/Collect");
  // The button calls Close, so a second press does the same.
  menu_.Close();
  EXPECT_TRUE(GetMenus().IsMenuOpen());
  // The menu can be closed again after half a second.
  RunSeconds(0.6);
  menu_.Close();
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

TEST_F(PackMenuTest, FreePackCanBeOpenedOnceADay) {
  EXPECT_TRUE(game_->packs->CanPullFreePack());
  OpenFreePack();
  EXPECT_TRUE(menu_.IsSpawningCard());
  // The comparison uses the order of the enumeration, in which common and rare must come first.
  EXPECT_LE(GetRevealedRarity(), Rarity::Rare) << "The card must be common or rare.";
  EXPECT_FALSE(game_->packs->CanPullFreePack());
}

TEST_F(PackMenuTest, RatesOfEachRarityAddUpTo100Percent) {
  for (const Rarity rarity : engine::GetEnumerationValues<Rarity>()) {
    menu_.OpenRateMenu(rarity);
    const auto rows = Find("Rates/List/Rows");
    double sum = 0;
    for (std::size_t index = 0; index < rows->GetChildCount(); ++index) {
      // The list can have more rows than a rarity needs. Inactive ones are not shown, so their
      // texts must not be added.
      if (rows->GetChild(index)->IsActiveSelf()) {
        // std::stod reads the number at the start and ignores what follows it, but throws if the
        // text does not start with a number.
        sum += std::stod(GetText(rows->GetChild(index), "Rate"));
      }
    }
    // The tolerance allows for rates that are rounded for display.
    EXPECT_NEAR(sum, 100, 0.1) << engine::GetEnumerationName(rarity);
  }
}

TEST_F(PackMenuTest, ClosingTheRatesReturnsToThePacks) {
  menu_.OpenRateMenu(Rarity::Common);
  EXPECT_TRUE(IsShown("Rates"));
  // Close goes back one step at a time: with the rates open, it hides them and leaves the menu
  // itself open.
  menu_.Close();
  EXPECT_FALSE(IsShown("Rates"));
  EXPECT_TRUE(GetMenus().IsMenuOpen());
}

class TeamMenuTest : public tests::ClubMenuFixture {
 protected:
  // The team must be filled before the menu opens, so menu_ is set in the body and not in an
  // initialiser.
  TeamMenuTest() {
    AutoFillTeam(*game_);
    menu_ = &Open<TeamMenu>("TeamManagement");
  }

  PlayerIndex GetFielder(FieldPosition position) const {
    return game_->homeTeam->GetPlayerAtFieldingPosition(position);
  }
  // Slots count from 0, while the names of the buttons count from 1: "Batter1" is slot 0.
  PlayerIndex GetBatter(int slot) const {
    return game_->homeTeam->GetPlayerAtBattingPosition(slot);
  }

  void OpenBattingOrder() const { menu_->SelectOrder(true); }

  engine::Ref<TeamMenu> menu_;
};

TEST_F(TeamMenuTest, SwapModeExchangesTwoFielders) {
  const PlayerIndex catcher = GetFielder(FieldPosition::Catcher);
  const PlayerIndex shortStop = GetFielder(FieldPosition::ShortStop);
  EXPECT_EQ(menu_->GetCurrentPlayer(), catcher) << "The menu opens with the catcher selected.";
  // Swap mode exchanges the selected player with the next one pressed, so the catcher needs no
  // press of his own.
  Click("Actions/Swap");
  Click("Positions/ShortStop");
  EXPECT_EQ(GetFielder(FieldPosition::ShortStop), catcher);
  EXPECT_EQ(GetFielder(FieldPosition::Catcher), shortStop);
  // The selection stays with the card and not with the position: the former catcher is still
  // selected as shortstop.
  EXPECT_EQ(menu_->GetCurrentPlayer(), catcher);
}

TEST_F(TeamMenuTest, SwapModeEndsAfterOneSwap) {
  const PlayerIndex pitcher = GetFielder(FieldPosition::Pitcher);
  Click("Actions/Swap");
  Click("Positions/ShortStop");
  // This press only selects the pitcher.
  Click("Positions/Pitcher");
  // If swap mode were still on, this press would have exchanged the pitcher with the selected
  // player.
  EXPECT_EQ(GetFielder(FieldPosition::Pitcher), pitcher);
  EXPECT_EQ(menu_->GetCurrentPlayer(), pitcher);
}

TEST_F(TeamMenuTest, SwapModeOutlastsClosingTheMenu) {
  const PlayerIndex catcher = GetFielder(FieldPosition::Catcher);
  Click("Actions/Swap");
  menu_->Close();
  RunSeconds(1);
  Open<TeamMenu>("TeamManagement");
  // The mode was switched on before the menu closed, so this single press completes the swap.
  Click("Positions/ShortStop");
  EXPECT_EQ(GetFielder(FieldPosition::ShortStop), catcher);
}

TEST_F(TeamMenuTest, SwapModeExchangesTwoBatters) {
  // The button for this slot is "Batter9", so the test needs slotCount to be 9 and this to be 8.
  constexpr int lastSlot = TeamSlots::slotCount - 1;
  const PlayerIndex first = GetBatter(0);
  const PlayerIndex last = GetBatter(lastSlot);
  OpenBattingOrder();
  // Selects the first batter before the swap starts, because the selected player is the one that
  // moves.
  Click("Order/Batter1");
  Click("Actions/Swap");
  Click("Order/Batter9");
  EXPECT_EQ(GetBatter(0), last);
  EXPECT_EQ(GetBatter(lastSlot), first);
}

TEST_F(TeamMenuTest, MatchUsesTheNewTeamWhenTheMenuHasClosed) {
  Click("Actions/Swap");
  Click("Positions/ShortStop");
  OpenBattingOrder();
  Click("Order/Batter1");
  Click("Actions/Swap");
  Click("Order/Batter9");
  // The swaps have changed the home team by now, but the field must not hear of them while the
  // menu is open.
  EXPECT_EQ(GetField().positionUpdates, 0);
  EXPECT_EQ(GetField().orderUpdates, 0);

  menu_->Close();
  RunSeconds(1);
  // One update for each kind of change is expected, sent as the menu closes.
  EXPECT_EQ(GetField().positionUpdates, 1);
  EXPECT_EQ(GetField().orderUpdates, 1);
}

TEST_F(TeamMenuTest, ApplyChangesMessageMakesTheDeviceVibrate) {
  engine::Vibrator& vibrator = engine::GetService<engine::Vibrator>();
  // Forget earlier vibrations.
  vibrator.vibrations.Take();
  menu_->GetSceneObject()->SendMessage("ApplyChangesButton", {});
  // A heavy impact: without a pause, for 25 ms.
  const engine::Vibration heavyImpact{{0, 25}};
  // Compares the whole queue, so a second vibration would fail the test as well.
  EXPECT_EQ(vibrator.vibrations.Take(), std::deque<engine::Vibration>{heavyImpact});
}

TEST_F(TeamMenuTest, AutoFillChoosesTheBestPitcherAndCatcher) {
  // The constructor has already filled the team once. With the legendary cards unlocked, the next
  // call has to choose again from a larger collection.
  for (const PlayerIndex card : game_->cards->GetPlayersOfRarity(Rarity::Legendary)) {
    game_->cards->UnlockPlayer(card);
  }
  AutoFillTeam(*game_);
  EXPECT_EQ(
      GetFielder(FieldPosition::Pitcher),
      game_->homeTeam->GetPlayerOfBest(PlayerArchetype::Pitcher, Skill::Player_Skill_Pitching_01));
  EXPECT_EQ(
      GetFielder(FieldPosition::Catcher),
      game_->homeTeam->GetPlayerOfBest(PlayerArchetype::Catcher, Skill::Player_Skill_Catching_01));
}

TEST_F(TeamMenuTest, AutoFillLetsTheBestHittersBatFirst) {
  for (const PlayerIndex card : game_->cards->GetPlayersOfRarity(Rarity::Legendary)) {
    game_->cards->UnlockPlayer(card);
  }
  AutoFillTeam(*game_);
  // Comparing neighbours is enough to prove the whole order: slots 0 and 1, then 1 and 2, and so
  // on. Equal priorities may come in either order.
  for (int slot = 1; slot < TeamSlots::slotCount; ++slot) {
    EXPECT_GE(GetBattingPriority(*game_, GetBatter(slot - 1)),
              GetBattingPriority(*game_, GetBatter(slot)));
  }
}

TEST_F(TeamMenuTest, CardFromTheCollectionReplacesTheSelectedOne) {
  const PlayerIndex newCard = game_->cards->GetPlayersOfRarity(Rarity::Epic).front();
  game_->cards->UnlockPlayer(newCard);
  const PlayerIndex replaced = GetFielder(FieldPosition::FirstBase);
  // Read this before the swap, because the replaced player is no longer in the team afterwards.
  const int battingSlot = game_->homeTeam->GetPlayerBattingPosition(replaced);
  Click("Positions/FirstBase");
  Click("Chosen/Replace");
  RunSeconds(1);
  // Stops here if another menu is open, because the next step casts the current menu to
  // CollectionMenu.
  ASSERT_TRUE(IsOpen("CollectionMenu"));

  // The first epic card in the collection is the new one.
  GetMenus().GetCurrentMenu().As<CollectionMenu>()->SetToEpic(true);
  Find("Page/Cards")->GetChild(0)->GetComponent<MiniCardObject>()->OnButtonPressed();
  EXPECT_TRUE(IsShown("Detail"));
  Click("Detail/Buttons/Replace");
  RunSeconds(1);
  ASSERT_TRUE(IsOpen("TeamManagement"));
  EXPECT_EQ(GetFielder(FieldPosition::FirstBase), newCard);
  // The new card takes over both roles of the old one, in the field and in the batting order.
  EXPECT_EQ(GetBatter(battingSlot), newCard);
  EXPECT_FALSE(game_->teamSlots->PlayerInCurrentTeam(replaced));
}

TEST_F(TeamMenuTest, SellsSkillsForSkillPoints) {
  // Asks for the selected player at each call, so the levels are comparable only while the
  // selection stays the same.
  const auto getLevel = [this] {
    return game_->skills->GetSkillLevel(menu_->GetCurrentPlayer(), Skill::Player_Skill_HitPower_01);
  };
  const int level = getLevel();
  game_->skillPoints->SetSkillPoints(0);
  Click("Chosen/HitPower/Button");
  EXPECT_EQ(getLevel(), level);

  game_->skillPoints->SetSkillPoints(1000);
  Click("Chosen/HitPower/Button");
  EXPECT_EQ(getLevel(), level + 1);
}

class SkillsMenuTest : public tests::ClubMenuFixture {
 protected:
  SkillsMenuTest() : card_(game_->teamSlots->GetPlayerInTeam(0)) {
    // The menu shows the current player, so the card must be chosen before it opens.
    game_->menus->SetCurrentPlayer(card_);
    Open<SkillsMenu>("Skills");
  }

  // Sets the player's skill points, and waits until the menu shows them.
  void SetSkillPoints(int points) {
    game_->skillPoints->SetSkillPoints(points);
    RunSeconds(0.2);
  }
  int GetRunningLevel() const {
    return game_->skills->GetSkillLevel(card_, Skill::Player_Skill_Running_01);
  }
  void HoldRunningButton() {
    const auto button = Find("Running/Buy/Button")->GetComponent<Brumbold::Ui::BrumboldButton>();
    engine::PointerEventData finger;
    button->OnPointerEnter(finger);
    button->OnPointerDown(finger);
    // The button repeats the purchase while it is held, so the game must run between press and
    // release. The time has to be long enough to buy all remaining levels.
    RunSeconds(30);
    // Lets the release count as a click too, so the tests also cover a click that ends a long
    // hold.
    finger.eligibleForClick = true;
    button->OnPointerUp(finger);
  }
  // Calls the cell directly, so each call is one purchase attempt, without the timing of the
  // button.
  void UpgradeRunning() const { Find("Running")->GetComponent<SkillsCell>()->Upgrade(); }
  std::string GetRunningPrice() const { return GetText("Running/Buy/Button/Cost"); }

  const PlayerIndex card_;
};

TEST_F(SkillsMenuTest, SkillsCostSkillPoints) {
  const int level = GetRunningLevel();
  SetSkillPoints(0);
  UpgradeRunning();
  EXPECT_EQ(GetRunningLevel(), level);
  // More than enough for one level.
  SetSkillPoints(40);
  UpgradeRunning();
  // The points would pay for more, but one call must buy exactly one level.
  EXPECT_EQ(GetRunningLevel(), level + 1);
}

TEST_F(SkillsMenuTest, ShowsTheSkillPointsAndTheirMaximum) {
  SetSkillPoints(40);
  EXPECT_EQ(GetText(GetMenus().GetCurrentMenu()->GetSceneObject(), "SkillPoints/Value"),
            "40/" + std::to_string(game_->skillPoints->MaxSkillPoints()));
}

TEST_F(SkillsMenuTest, HoldingTheButtonBuysUntilThePointsOrTheLevelsRunOut) {
  const int level = GetRunningLevel();
  // The first five levels of this card cost one point each.
  SetSkillPoints(5);
  HoldRunningButton();
  // Five points at one point each buy five levels and leave 0, so neither holding on nor the final
  // release may add another.
  EXPECT_EQ(GetRunningLevel(), level + 5);
  EXPECT_EQ(game_->skillPoints->GetSkillPoints(), 0);

  // More than enough for all levels.
  SetSkillPoints(1000000);
  // Goes on from the level reached above, this time until the maximum and not the points ends it.
  HoldRunningButton();
  EXPECT_TRUE(game_->skills->IsUpgradeSkillMaxed(card_, Skill::Player_Skill_Running_01));
  EXPECT_EQ(GetRunningPrice(), "MAX");
}

TEST_F(SkillsMenuTest, SkillsHaveAMaximumLevel) {
  // With this many points and presses, the player could buy more levels than any skill has.
  SetSkillPoints(1000000);
  // The calls beyond the last level must do nothing, and the price then reads "MAX".
  for (int press = 0; press < 100; ++press) {
    UpgradeRunning();
  }
  EXPECT_TRUE(game_->skills->IsUpgradeSkillMaxed(card_, Skill::Player_Skill_Running_01));
  EXPECT_EQ(GetRunningPrice(), "MAX");
}

}  // namespace CardMenusTests
}  // namespace Game
