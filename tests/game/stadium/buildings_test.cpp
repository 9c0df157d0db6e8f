/*
 * Builds small stadiums from JSON snippets, or links the game's own scene, and checks how
 * buildings appear, earn, pay out and persist. A typical test starts a scene, unlocks or upgrades
 * an area through the services behind `GetGame()`, lets game time pass with `RunSeconds`, and then
 * reads the component that `Find` returns. The wallet and the saved progress are shared by these
 * steps, so the order matters: the game must run before anything is bought, and progress must be
 * saved before the application is killed. Two tests use `Takings` directly, without a stadium.
 */
#include "engine/assets/authored_reader.h"
#include "engine/world/renderer.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/save/save_game_manager.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/areas.h"
#include "game/economy/ticket_price.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/boosts.h"
#include "game/idle/debug_tools.h"
#include "game/idle/main_screen.h"
#include "game/idle/sessions.h"
#include "game/rules/areas.h"
#include "game/rules/store_type.h"
#include "game/stadium/buildings/buildings_controller.h"
#include "game/stadium/buildings/concession_dude.h"
#include "game/stadium/buildings/shop_building.h"
#include "game/stadium/buildings/stands.h"
#include "game/stadium/fans/character.h"
#include "template/game/logo_splash.h"
#include "tests/game/stadium/small_stadium_fixture.h"

namespace Game {
namespace BuildingsTests {

// A stand with two upgrades. The second one replaces the fence with seats and two people.
constexpr const char* stand = R"({ "name": "Stand", "components": [ { "type": "Stands",
    "areaId": "Area_Stand_S", "builtParent": "#Buildings/Stand/Built",
    "decorationLevels": [
      { "objectId": "Stand_Seats_A1", "buildingLevels": [ { "enableList": ["#Buildings/Stand/Built/Low"] } ] },
      { "objectId": "stand_seats_b1", "buildingLevels": [ { "enableList": ["#Buildings/Stand/Built/High"],
          "disableList": ["#Buildings/Stand/Built/Fence"] } ] } ],
    "crowds": [ { "objectId": "stand_seats_b1", "crowdLevels": [
      "#Buildings/Stand/Built/High/Fan", "#Buildings/Stand/Built/High/Guest" ] } ] } ],
    "children": [ { "name": "Built", "children": [ { "name": "Low" }, { "name": "Fence" },
      { "name": "High", "children": [
        { "name": "Fan", "components": [
          { "type": "MeshRenderer", "material": { "type": "Material", "shader": "crowd" } } ] },
        { "name": "Guest", "components": [
          { "type": "MeshRenderer", "material": { "type": "Material", "shader": "crowd" } } ] } ] } ] } ] })";

// "Vacant" and "Built" take turns: the first is shown until the store is bought, the second
// afterwards. Below "Built", the store's type picks the object, so a store of type Kit02 shows
// "Shirts" and hides "Hotdogs".
constexpr const char* store = R"({ "name": "Store", "components": [ { "type": "ShopBuilding",
    "areaId": "Area_Store_W1", "builtParent": "#Buildings/Store/Built",
    "lockedParent": "#Buildings/Store/Vacant",
    "shopTypes": [ { "type": "Food01", "object": "#Buildings/Store/Built/Hotdogs" },
                   { "type": "Kit02", "object": "#Buildings/Store/Built/Shirts" } ] } ],
    "children": [ { "name": "Vacant" },
      { "name": "Built", "children": [ { "name": "Hotdogs" }, { "name": "Shirts" } ] } ] })";

// A vendor who can only work when the stand has its second upgrade.
constexpr const char* vendor = R"({ "name": "Vendor", "components": [ { "type": "ConcessionDude",
    "areaId": "Area_Vendor_SB1", "builtParent": "#Buildings/Vendor/Figure",
    "walkPoints": ["#Buildings/Vendor/A", "#Buildings/Vendor/B"] } ],
    "children": [ { "name": "Figure", "components": [ { "type": "NavigationAgent" } ] },
      { "name": "A" }, { "name": "B", "transform": { "position": [8, 0, 0] } } ] })";

// What the first level of the upgrade "stand_seats_b1" adds.
constexpr int upgradeSeats = 20;
// What the store "Area_Store_W1" earns according to the tuning data.
constexpr double storeCoinsPerMinute = 250;
// How many coins the store earns at most while the game starts.
constexpr double maxEarningsAtStart = storeCoinsPerMinute / 6;

class BuildingsTest : public tests::SmallStadiumFixture {
 protected:
  // Fills the wallet first, so that the price of the upgrade doesn't matter. This overwrites the
  // balance, so a test that measures income must set the currency again after calling this.
  static void Buy(const std::string& upgrade, AreaId area) {
    GetGame().wallet->SetCurrency(1e9);
    GetGame().areaUpgrades->Upgrade(upgrade, area);
  }
  // Starts the game with its own stadium, in which everything has been bought.
  void StartRealStadium() {
    const std::filesystem::path data =
        engine::GetService<engine::ApplicationFacts>().authoredDataFolder;
    // The target must be absolute, because a relative one would be resolved from the folder of the
    // link. The source path itself depends on the working directory, which must contain
    // data/scenes. Creating the link throws an exception if the file already exists, so a test
    // can't do this twice in the same data folder.
    std::filesystem::create_symlink(std::filesystem::absolute("data/scenes/IdleGame_01.json"),
                                    data / "scenes/IdleGame_01.json");
    StartWrittenStadium();
    // This has to come after the start, because it works on the buildings of the running game.
    GetGame().debugTools->UpgradeAllBuildings();
  }
};

TEST_F(BuildingsTest, TakingsSurviveLoadingAnotherMainScene) {
  const std::filesystem::path scenes =
      engine::GetService<engine::ApplicationFacts>().authoredDataFolder / "scenes";
  // Both main scenes load the same stadium.
  std::filesystem::copy_file(scenes / "Stadium.json", scenes / "Second.json");
  Start(store);
  GetGame().areas->UnlockAreaNoCost("Area_Store_W1");
  // The first round leaves the original scene for its copy, and the second one returns. The
  // takings are read again in each round, so the second round also covers what was carried over in
  // the first.
  for (const char* const scene : {"Second", "Stadium"}) {
    RunSeconds(40, longFrame);
    const double takings = Find<ShopBuilding>()->GetCurrentValue();
    // Without this, a store that earns nothing would pass the comparison below with 0 >= 0. In 40
    // seconds, about 250 * 40 / 60 = 167 coins should come together.
    ASSERT_GT(takings, 0);
    Find<tests::StadiumInitialiser>()->GetSceneManager()->LoadScene(scene);
    RunSeconds(6);
    // The splash screen disappears when the game has started.
    EXPECT_FALSE(Find<Template::LogoSplash>()) << "The game has not started in " << scene;
    // The component must be looked up again, because the former one belonged to the scene that was
    // replaced. The value may be higher than before, since the store can go on earning once the
    // new scene runs.
    EXPECT_GE(Find<ShopBuilding>()->GetCurrentValue(), takings);
  }
}

TEST_F(BuildingsTest, BoughtUpgradesChangeAStandAndAddSeats) {
  Start(stand);
  EXPECT_TRUE(IsShown("Low"));
  EXPECT_TRUE(IsShown("Fence"));
  EXPECT_FALSE(IsShown("High"));
  // A new stadium already has the first level of the upgrade "stand_seats_a1".
  constexpr int initialSeats = 10;
  EXPECT_EQ(Find<BuildingsController>()->TotalSeats(), initialSeats);

  Buy("stand_seats_b1", AreaId::Area_Stand_S);
  EXPECT_TRUE(IsShown("High"));
  EXPECT_TRUE(IsShown("Fan"));
  EXPECT_FALSE(IsShown("Fence"));
  // The upgrade adds to the seats of the first level instead of replacing them: 10 + 20 = 30.
  EXPECT_EQ(Find<BuildingsController>()->TotalSeats(), initialSeats + upgradeSeats);
}

TEST_F(BuildingsTest, TheCrowdJumpsOnlyDuringMatches) {
  Start(stand);
  Buy("stand_seats_b1", AreaId::Area_Stand_S);
  // The match comes first, so that the second round proves that the jumping is switched off again,
  // and not just that it never began.
  for (const bool isMatch : {true, false}) {
    Find<BuildingsController>()->ShowCrowds(isMatch);
    // Both figures are checked because each has a material of its own. Changing the material of
    // just one of them would leave the other standing still.
    for (const char* const name : {"Fan", "Guest"}) {
      const auto crowd = engine::GetService<engine::Scenes>().FindActiveObject(name);
      // The crowd's shader reads the height of the jumps from here.
      const float jumpHeight =
          crowd->GetComponent<engine::Renderer>()->GetMaterial()->GetVector("_texture").x;
      EXPECT_EQ(jumpHeight > 0, isMatch) << name;
    }
  }
}

TEST_F(BuildingsTest, AStandStartsWithoutUpgradesInAnotherWorld) {
  Start(stand);
  Buy("stand_seats_b1", AreaId::Area_Stand_S);
  // If the purchase had failed, "High" would be hidden in any world and the checks below would
  // prove nothing.
  ASSERT_TRUE(IsShown("High"));
  GetGame().worlds->SelectWorld(1);
  EXPECT_FALSE(IsShown("High"));
  EXPECT_TRUE(IsShown("Fence"));
}

TEST_F(BuildingsTest, AStoreAppearsAndEarnsOnlyAfterItHasBeenBought) {
  Start(store);
  ShopBuilding& shop = *Find<ShopBuilding>();
  EXPECT_TRUE(IsShown("Vacant"));
  EXPECT_FALSE(shop.IsBuilt());
  // A store that wrongly earned before its purchase would have about 250 coins by now.
  RunSeconds(60, longFrame);
  EXPECT_FALSE(shop.IsMoneyAvailable());

  constexpr double storePrice = 1000;
  GetGame().wallet->SetCurrency(storePrice);
  // The player would first need a stand, but UnlockArea doesn't check this.
  EXPECT_EQ(GetGame().areas->CanUnlockArea("Area_Store_W1"), AreaUnlockState::PreviousLocked);
  // The type is set before the area is unlocked, so the store must already have the right look
  // when it first appears.
  GetGame().areas->SetAreaCustomType("Area_Store_W1", StoreType::Kit02);
  GetGame().areas->UnlockArea("Area_Store_W1");
  EXPECT_FALSE(IsShown("Vacant"));
  EXPECT_TRUE(IsShown("Shirts"));
  EXPECT_FALSE(IsShown("Hotdogs"));

  // No frame has run since the purchase, so the takings are still empty and the tap must open the
  // panel instead of collecting.
  EXPECT_EQ(shop.OnTapped(), IBuilding::Tap::OpensPanel) << "There is no money to collect yet.";
  RunSeconds(90, longFrame);
  // 90 seconds are 1.5 minutes, so 1.5 * 250 = 375 coins are expected. The minute before the
  // purchase must not count.
  EXPECT_NEAR(shop.GetCurrentValue(), 1.5 * storeCoinsPerMinute, 0.01);
}

TEST_F(BuildingsTest, TappingAStorePaysItsBoostedEarningsOnce) {
  Start(store);
  ShopBuilding& shop = *Find<ShopBuilding>();
  GetGame().areas->UnlockAreaNoCost("Area_Store_W1");
  RunSeconds(300, longFrame);
  constexpr double earnings = 5 * storeCoinsPerMinute;

  // This boost doubles the money when the player collects it.
  AdsControllerOffer offer{RewardedVideoType::EarningsBoostStack, 2};
  constexpr double payment = 0;
  GetGame().boosts->ActivateRVPowerup(offer, payment);
  // Emptied after the boost has been activated, so that the balance below consists of nothing but
  // the store's payment: 5 minutes * 250 coins * 2 = 2500.
  GetGame().wallet->SetCurrency(0);
  EXPECT_EQ(shop.OnTapped(), IBuilding::Tap::Collected);
  EXPECT_NEAR(GetGame().wallet->GetCurrency(), 2 * earnings, 0.02);
  EXPECT_EQ(shop.GetCurrentValue(), 0);
  // Calls the collection directly, because a tap on an empty store would open the panel and not
  // test a second payment.
  shop.CollectMoney();
  EXPECT_NEAR(GetGame().wallet->GetCurrency(), 2 * earnings, 0.02) << "The store has paid twice.";
}

TEST_F(BuildingsTest, VendorsNeedSeatsAndEarnLimitedMoney) {
  // The snippets are joined with a comma because they become neighbours in the same JSON list.
  Start(std::string(stand) + ", " + vendor);
  ConcessionDude& dude = *Find<ConcessionDude>();
  GetGame().areas->UnlockAreaNoCost("Area_Vendor_SB1");
  // Unlocking the area is not enough: the vendor stays hidden until the stand has the seats of its
  // second upgrade.
  EXPECT_FALSE(IsShown("Figure"));

  Buy("stand_seats_b1", AreaId::Area_Stand_S);
  EXPECT_TRUE(IsShown("Figure"));

  // During a match, the vendor earns a part of the price of each ticket.
  const auto& globals = GetGame().tuning->GetGameGlobals();
  // Just the 20 seats of the upgrade count for this vendor, not the 10 that the stand has from the
  // beginning.
  const double earningsPerMatch =
      GetGame().ticketPrice->GetGameValue() * upgradeSeats * globals->concessionsEarningsMultiplier;
  RunSeconds(globals->averageMatchTime, longFrame);
  EXPECT_NEAR(dude.GetCurrentValue(), earningsPerMatch, earningsPerMatch * 0.01);

  // The vendor stops earning after concessionsMaxTime.
  RunSeconds(globals->concessionsMaxTime, longFrame);
  // By now the vendor has worked for one match longer than concessionsMaxTime, so the earnings
  // must have reached the limit. If a match took 60 seconds and the limit were 600, this would be
  // 10 matches, although 11 have passed. The factor 1.0 keeps the division from being cut to a
  // whole number.
  const double maxMatches = 1.0 * globals->concessionsMaxTime / globals->averageMatchTime;
  EXPECT_NEAR(dude.GetCurrentValue(), earningsPerMatch * maxMatches, earningsPerMatch * 0.02);
  GetGame().wallet->SetCurrency(0);
  EXPECT_EQ(dude.OnTapped(), IBuilding::Tap::Collected);
  EXPECT_GT(GetGame().wallet->GetCurrency(), earningsPerMatch);
}

TEST_F(BuildingsTest, TakingsAreSavedForEachWorld) {
  Start(store);
  GetGame().areas->UnlockAreaNoCost("Area_Store_W1");
  RunSeconds(90, longFrame);
  const double takings = Find<ShopBuilding>()->GetCurrentValue();

  // The store earns nothing while the game is closed.
  GetGame().SaveProgress();
  KillApplication(3600);
  StartWrittenStadium();
  ShopBuilding& shop = *Find<ShopBuilding>();
  // The tolerance is 250 / 6, about 42 coins or ten seconds of earnings, for the time in which the
  // game starts. An hour of earnings would be 15000 coins and fail clearly.
  EXPECT_NEAR(shop.GetCurrentValue(), takings, maxEarningsAtStart);

  // Each world has its own takings.
  GetGame().worlds->SelectWorld(1);
  EXPECT_EQ(shop.GetCurrentValue(), 0);
  // Gives the store of the first world time to earn by mistake. A minute would add 250 coins, far
  // more than the tolerance below.
  RunSeconds(60, longFrame);
  GetGame().worlds->SelectWorld(0);
  EXPECT_NEAR(shop.GetCurrentValue(), takings, maxEarningsAtStart);
}

TEST_F(BuildingsTest, AnySaveContainsBothTheCollectedMoneyAndTheEmptyTakings) {
  Start(store);
  GetGame().areas->UnlockAreaNoCost("Area_Store_W1");
  RunSeconds(250, longFrame);
  GetGame().wallet->SetCurrency(0);
  EXPECT_EQ(Find<ShopBuilding>()->OnTapped(), IBuilding::Tap::Collected);
  const double collected = GetGame().wallet->GetCurrency();
  // The takings, about 1040 coins, must exceed what the store can earn during the start. Otherwise
  // the last check couldn't tell emptied takings from restored ones.
  EXPECT_GT(collected, maxEarningsAtStart);
  GetGame().GetSaveGameManager().SaveInBackground();
  KillApplication(3600);
  StartWrittenStadium();
  // The two checks belong together. A save with the old wallet would lose the money here, and a
  // save with the old takings would pay it a second time.
  EXPECT_GE(GetGame().wallet->GetCurrency(), collected);
  EXPECT_LT(Find<ShopBuilding>()->GetCurrentValue(), maxEarningsAtStart);
}

TEST_F(BuildingsTest, TakingsAreReadyAfterTheMinimumTime) {
  Takings takings;
  takings.SetMinimumTime(30);
  // One second below the minimum is too early, and exactly 30 seconds are enough. The two steps
  // also show that the time adds up over several calls.
  takings.Advance(29);
  EXPECT_FALSE(takings.IsAvailable());
  takings.Advance(1);
  EXPECT_TRUE(takings.IsAvailable());
}

TEST_F(BuildingsTest, TakingsKeepGrowingForDays) {
  Takings takings;
  // At 432000 seconds, neighbouring float values are 1/32 of a second apart. Adding 1/144 to a
  // float would round back to the same number, so the sum must be kept and returned in a more
  // precise type.
  constexpr float fiveDays = 5 * 24 * 3600;
  takings.Advance(fiveDays);
  // Even the time of a short frame must not get lost in rounding.
  takings.Advance(1 / 144.0f);
  EXPECT_GT(takings.GetSecondsSinceCollection(), fiveDays);
}

TEST_F(BuildingsTest, TheStateOfEachBuiltBuildingIsSaved) {
  Start(std::string(stand) + ", " + store);
  // Pausing must write the state. The stand counts as built in a new stadium without any purchase,
  // while the store has not been bought and must leave no entry.
  GetGame().OnPause(true);
  EXPECT_TRUE(GetGame().GetSaveGameManager().HasKey("BuildingData_0_Area_Stand_S"));
  EXPECT_TRUE(GetGame().GetSaveGameManager().GetBoolean("Area_Stand_S_world0_built", false));
  EXPECT_FALSE(GetGame().GetSaveGameManager().HasKey("BuildingData_0_Area_Store_W1"));
}

TEST_F(BuildingsTest, TheRealStadiumHasABuildingForEachArea) {
  StartRealStadium();
  const BuildingsController& buildings = *Find<BuildingsController>();
  // Area_Null must have no building, and every other value must have one. A new area in the
  // enumeration therefore fails here until the scene contains its building.
  for (const AreaId area : engine::GetEnumerationValues<AreaId>()) {
    EXPECT_EQ(static_cast<bool>(buildings.FindBuilding(area)), area != AreaId::Area_Null)
        << engine::GetEnumerationName(area);
  }
  // All areas except Area_Null.
  EXPECT_EQ(buildings.GetNumAreasBuilt(), std::ssize(engine::GetEnumerationValues<AreaId>()) - 1);
}

TEST_F(BuildingsTest, AllFansInTheRealStadiumFindAWayToTheirDestination) {
  StartRealStadium();
  RunSeconds(20);
  // Without any visitors, the loop below would have nothing to check and the test would pass.
  EXPECT_GT(engine::GetService<Visitors>().GetNumberOfActiveCharacters(), 0);
  for (const auto& fan : engine::GetService<engine::Scenes>().FindComponents<Character>()) {
    const auto agent = fan->GetComponent<engine::NavigationAgent>();
    EXPECT_EQ(agent->GetPathStatus(), engine::NavigationPath::Status::Complete)
        << "The fan at x = " << fan->GetTransform()->GetPosition().x << " has no complete path.";
  }
}

TEST_F(BuildingsTest, AllVendorsInTheRealStadiumWalkAbout) {
  StartRealStadium();
  RunSeconds(20);
  // Searching below the controller's own object leaves out agents elsewhere in the scene, such as
  // those of fans.
  const auto vendors = Find<BuildingsController>()
                           ->GetSceneObject()
                           ->GetComponentsInChildren<engine::NavigationAgent>();
  ASSERT_FALSE(vendors.empty());
  std::vector<glm::vec3> formerPlaces;
  for (const engine::Ref<engine::NavigationAgent>& vendor : vendors) {
    formerPlaces.push_back(vendor->GetTransform()->GetPosition());
  }
  // The places are compared exactly, so any movement counts, but a vendor that is in the same
  // place after this second fails the test.
  RunSeconds(1);
  for (std::size_t index = 0; index < vendors.size(); ++index) {
    EXPECT_NE(vendors[index]->GetTransform()->GetPosition(), formerPlaces[index]);
  }
}

TEST_F(BuildingsTest, AMissingStadiumIsReportedToThePlayer) {
  // Start without writing the stadium's scene file, IdleGame_01.json.
  application_.Start("Stadium");
  // Other tests expect the splash screen to be gone after the same 6 seconds, so if it is still
  // there, the start has been held back.
  RunSeconds(6);
  EXPECT_TRUE(Find<Template::LogoSplash>()) << "The game must not start.";
  // The next launch still counts as the first one.
  EXPECT_TRUE(GetGame().sessions->IsFirstBoot());
  const std::vector<std::string> reports = TakeExceptions();
  ASSERT_EQ(reports.size(), 1u);
  EXPECT_TRUE(reports[0].ends_with("The stadium could not be loaded.")) << reports[0];
}

TEST_F(BuildingsTest, AMissingMainScreenIsReportedToThePlayer) {
  const auto loadNothing = [](const auto&...) {};
  engine::GetService<MainScreenLoader>().load = loadNothing;
  // The stadium is empty but can be loaded, so the missing main screen is the one thing that can
  // stop the start.
  WriteData("scenes/IdleGame_01.json", R"({ "objects": [] })");
  application_.Start("Stadium");
  RunSeconds(6);
  EXPECT_TRUE(Find<Template::LogoSplash>()) << "The game must not start.";
  const std::vector<std::string> reports = TakeExceptions();
  ASSERT_EQ(reports.size(), 1u);
  EXPECT_TRUE(reports[0].ends_with("The main screen could not be loaded.")) << reports[0];
}

TEST_F(BuildingsTest, EachWorldShowsTheTreesOfItsTown) {
  // The second argument is inserted into the scene's list after the stand, so it has to begin with
  // a comma. The tree's mesh is listed for the first town and can be exchanged for that of the
  // second. The lamp's mesh is in neither list and must stay.
  Start(stand, R"(, { "name": "Town", "components": [ { "type": "Surroundings", "towns": [
      { "meshes": ["world/scenery/tree1"] }, { "meshes": ["world/scenery/harbour1"] } ] } ],
      "children": [
        { "name": "Tree", "components": [ { "type": "MeshRenderer", "mesh": "world/scenery/tree1" } ] },
        { "name": "Lamp", "components": [ { "type": "MeshRenderer", "mesh": "world/scenery/lamp" } ] } ] })");
  const auto getMesh = [](const char* name) {
    const auto object = engine::GetService<engine::Scenes>().FindActiveObject(name);
    return object->GetComponent<engine::MeshRenderer>()->mesh;
  };
  const auto firstTownsTree = getMesh("Tree");
  const auto lamp = getMesh("Lamp");
  GetGame().worlds->SelectWorld(1);
  const auto secondTownsTree = getMesh("Tree");
  EXPECT_NE(secondTownsTree, firstTownsTree);
  EXPECT_EQ(getMesh("Lamp"), lamp) << "Only the trees differ.";
  // A world without a town of its own shows the last one in the list.
  GetGame().worlds->SelectWorld(2);
  EXPECT_EQ(getMesh("Tree"), secondTownsTree);
  // Going back must undo the exchange, even though the tree no longer has the mesh from the scene
  // file.
  GetGame().worlds->SelectWorld(0);
  EXPECT_EQ(getMesh("Tree"), firstTownsTree);
}

}  // namespace BuildingsTests
}  // namespace Game
