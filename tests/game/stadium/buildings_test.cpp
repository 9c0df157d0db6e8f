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

constexpr const char* store = R"({ "name": "Store", "components": [ { "type": "ShopBuilding",
    "areaId": "Area_Store_W1", "builtParent": "#Buildings/Store/Built",
    "lockedParent": "#Buildings/Store/Vacant",
    "shopTypes": [ { "type": "Food01", "object": "#Buildings/Store/Built/Hotdogs" },
                   { "type": "Kit02", "object": "#Buildings/Store/Built/Shirts" } ] } ],
    "children": [ { "name": "Vacant" },
      { "name": "Built", "children": [ { "name": "Hotdogs" }, { "name": "Shirts" } ] } ] })";

constexpr const char* vendor = R"({ "name": "Vendor", "components": [ { "type": "ConcessionDude",
    "areaId": "Area_Vendor_SB1", "builtParent": "#Buildings/Vendor/Figure",
    "walkPoints": ["#Buildings/Vendor/A", "#Buildings/Vendor/B"] } ],
    "children": [ { "name": "Figure", "components": [ { "type": "NavigationAgent" } ] },
      { "name": "A" }, { "name": "B", "transform": { "position": [8, 0, 0] } } ] })";

class BuildingsTest : public tests::SmallStadiumFixture {
 protected:
  static void Buy(const std::string& upgrade, AreaId area) {
    GetGame().wallet->SetCurrency(1e9);
    GetGame().areaUpgrades->Upgrade(upgrade, area);
  }
};

TEST_F(BuildingsTest, TakingsSurviveLoadingAnotherMainScene) {
  const std::filesystem::path scenes =
      engine::GetService<engine::ApplicationFacts>().authoredDataFolder / "scenes";
  std::filesystem::copy_file(scenes / "Stadium.json", scenes / "Second.json");
  Start(store);
  GetGame().areas->UnlockAreaNoCost("Area_Store_W1");
  for (const char* const scene : {"Second", "Stadium"}) {
    RunSeconds(40, 1);
    const double takings = Find<ShopBuilding>()->GetCurrentValue();
    Find<tests::StadiumInitialiser>()->GetSceneManager()->LoadScene(scene);
    RunSeconds(6);
    EXPECT_FALSE(Find<Template::LogoSplash>());
    EXPECT_GE(Find<ShopBuilding>()->GetCurrentValue(), takings);
  }
}

TEST_F(BuildingsTest, AStandShowsItsUpgrades) {
  Start(stand);
  EXPECT_TRUE(IsShown("Low"));
  EXPECT_TRUE(IsShown("Fence"));
  EXPECT_FALSE(IsShown("High"));
  const int seats = Find<BuildingsController>()->TotalSeats();
  EXPECT_EQ(seats, 10);

  Buy("stand_seats_b1", AreaId::Area_Stand_S);
  EXPECT_TRUE(IsShown("High"));
  EXPECT_TRUE(IsShown("Fan"));
  EXPECT_FALSE(IsShown("Fence"));
  EXPECT_EQ(Find<BuildingsController>()->TotalSeats(), seats + 12);
  for (const bool isMatch : {true, false}) {
    Find<BuildingsController>()->ShowCrowds(isMatch);
    for (const char* const name : {"Fan", "Guest"}) {
      const auto crowd = engine::GetService<engine::Scenes>().FindActiveObject(name);
      EXPECT_EQ(crowd->GetComponent<engine::Renderer>()->GetMaterial()->GetVector("_texture").x > 0,
                isMatch)
          << name;
    }
  }

  // In another world, the stand starts without upgrades.
  GetGame().worlds->SelectWorld(1);
  EXPECT_FALSE(IsShown("High"));
  EXPECT_TRUE(IsShown("Fence"));
}

TEST_F(BuildingsTest, BoughtStoresAppearAndEarnUntilTapped) {
  Start(store);
  ShopBuilding& shop = *Find<ShopBuilding>();
  EXPECT_TRUE(IsShown("Vacant"));
  EXPECT_FALSE(shop.IsBuilt());
  RunSeconds(60, 1);
  EXPECT_FALSE(shop.IsMoneyAvailable());

  GetGame().wallet->SetCurrency(600);
  EXPECT_TRUE(Find<BuildingsController>()->CanUnlock(DepartmentId::Stores) ||
              GetGame().areas->CanUnlockArea("Area_Store_W1") == AreaUnlockState::PreviousLocked);
  GetGame().areas->SetAreaCustomType("Area_Store_W1", StoreType::Kit02);
  GetGame().areas->UnlockArea("Area_Store_W1");
  EXPECT_FALSE(IsShown("Vacant"));
  EXPECT_TRUE(IsShown("Shirts"));
  EXPECT_FALSE(IsShown("Hotdogs"));

  EXPECT_EQ(shop.OnTapped(), IBuilding::Tap::OpensPanel);
  RunSeconds(90, 1);
  EXPECT_NEAR(shop.GetCurrentValue(), 30, 0.01);
  AdsControllerOffer offer{RewardedVideoType::EarningsBoostStack, 2};
  GetGame().boosts->ActivateRVPowerup(offer, 0);
  GetGame().wallet->SetCurrency(0);
  EXPECT_EQ(shop.OnTapped(), IBuilding::Tap::Collected);
  EXPECT_NEAR(GetGame().wallet->GetCurrency(), 60, 0.02);
  EXPECT_EQ(shop.GetCurrentValue(), 0);
  shop.CollectMoney();
  EXPECT_NEAR(GetGame().wallet->GetCurrency(), 60, 0.02);
}

TEST_F(BuildingsTest, VendorsNeedSeatsAndEarnLimitedMoney) {
  Start(std::string(stand) + ", " + vendor);
  ConcessionDude& dude = *Find<ConcessionDude>();
  GetGame().areas->UnlockAreaNoCost("Area_Vendor_SB1");
  EXPECT_FALSE(IsShown("Figure"));

  Buy("stand_seats_b1", AreaId::Area_Stand_S);
  EXPECT_TRUE(IsShown("Figure"));
  const int matchTime = GetGame().tuning->GetGameGlobals()->averageMatchTime;
  RunSeconds(matchTime, 1);
  const double match = GetGame().ticketPrice->GetGameValue() * 12 * 0.5;
  EXPECT_NEAR(dude.GetCurrentValue(), match, match * 0.01);
  RunSeconds(1000, 1);
  EXPECT_NEAR(dude.GetCurrentValue(), match * 600 / matchTime, match * 0.02);
  GetGame().wallet->SetCurrency(0);
  EXPECT_EQ(dude.OnTapped(), IBuilding::Tap::Collected);
  EXPECT_GT(GetGame().wallet->GetCurrency(), match);
}

TEST_F(BuildingsTest, TakingsAreSavedAndPaidOnce) {
  Start(store);
  GetGame().areas->UnlockAreaNoCost("Area_Store_W1");
  RunSeconds(90, 1);
  const double takings = Find<ShopBuilding>()->GetCurrentValue();
  GetGame().SaveProgress();
  KillApplication(3600);
  StartWrittenStadium();
  ShopBuilding& shop = *Find<ShopBuilding>();
  // The store earns a little while the game starts.
  EXPECT_NEAR(shop.GetCurrentValue(), takings, 3);

  // Each world has its own takings.
  GetGame().worlds->SelectWorld(1);
  EXPECT_EQ(shop.GetCurrentValue(), 0);
  RunSeconds(60, 1);
  GetGame().worlds->SelectWorld(0);
  EXPECT_NEAR(shop.GetCurrentValue(), takings, 3);

  // Any save stores the player's money and the collected takings together, so that nothing is paid
  // twice.
  RunSeconds(1);
  EXPECT_EQ(shop.OnTapped(), IBuilding::Tap::Collected);
  GetGame().GetSaveGameManager().SaveInBackground();
  KillApplication(3600);
  StartWrittenStadium();
  EXPECT_LT(Find<ShopBuilding>()->GetCurrentValue(), 3);
}

TEST_F(BuildingsTest, TakingsNeedMinimumTimeAndAWholeCoin) {
  Takings takings;
  takings.SetMinimumTime(30);
  double amount = 5;
  const auto getAmount = [&amount] { return amount; };
  takings.Advance(29, getAmount);
  EXPECT_FALSE(takings.IsAvailable());
  amount = 0.9;
  takings.Advance(2, getAmount);
  EXPECT_FALSE(takings.IsAvailable());
  amount = 1;
  takings.Advance(0, getAmount);
  EXPECT_TRUE(takings.IsAvailable());
}

TEST_F(BuildingsTest, TakingsKeepGrowingForDays) {
  Takings takings;
  constexpr float days = 5 * 24 * 3600;
  const auto getAmount = [] { return 1.0; };
  takings.Advance(days, getAmount);
  takings.Advance(1 / 144.0f, getAmount);
  EXPECT_GT(takings.GetSecondsSinceCollection(), days);
}

TEST_F(BuildingsTest, TheStateOfEachBuiltBuildingIsSaved) {
  Start(std::string(stand) + ", " + store);
  GetGame().OnPause(true);
  EXPECT_TRUE(GetGame().GetSaveGameManager().HasKey("BuildingData_0_Area_Stand_S"));
  EXPECT_TRUE(GetGame().GetSaveGameManager().GetBoolean("Area_Stand_S_world0_built", false));
  EXPECT_FALSE(GetGame().GetSaveGameManager().HasKey("BuildingData_0_Area_Store_W1"));
}

TEST_F(BuildingsTest, TheRealStadiumHasABuildingForEachArea) {
  const std::filesystem::path data =
      engine::GetService<engine::ApplicationFacts>().authoredDataFolder;
  std::filesystem::create_symlink(std::filesystem::absolute("data/scenes/IdleGame_01.json"),
                                  data / "scenes/IdleGame_01.json");
  StartWrittenStadium();
  const BuildingsController& buildings = *Find<BuildingsController>();
  for (const AreaId area : engine::GetEnumerationValues<AreaId>()) {
    EXPECT_EQ(static_cast<bool>(buildings.FindBuilding(area)), area != AreaId::Area_Null)
        << engine::GetEnumerationName(area);
  }
  GetGame().debugTools->UpgradeAllBuildings();
  EXPECT_EQ(buildings.GetNumAreasBuilt(), std::ssize(engine::GetEnumerationValues<AreaId>()) - 1);
  // Fans arrive, and vendors walk about.
  RunSeconds(20);
  EXPECT_GT(engine::GetService<Visitors>().GetNumberOfActiveCharacters(), 0);
  for (const auto& fan : engine::GetService<engine::Scenes>().FindComponents<Character>()) {
    const auto agent = fan->GetComponent<engine::NavigationAgent>();
    EXPECT_EQ(agent->GetPathStatus(), engine::NavigationPath::Status::Complete)
        << fan->GetTransform()->GetPosition().x;
  }
  const auto vendors =
      buildings.GetSceneObject()->GetComponentsInChildren<engine::NavigationAgent>();
  std::vector<glm::vec3> places;
  for (const engine::Ref<engine::NavigationAgent>& vendor : vendors) {
    places.push_back(vendor->GetTransform()->GetPosition());
  }
  RunSeconds(1);
  for (std::size_t index = 0; index < vendors.size(); ++index) {
    EXPECT_NE(vendors[index]->GetTransform()->GetPosition(), places[index]);
  }
}

TEST_F(BuildingsTest, AMissingStadiumIsReportedToThePlayer) {
  application_.Start("Stadium");
  RunSeconds(6);
  EXPECT_TRUE(Find<Template::LogoSplash>());
  // The next launch still counts as the first one.
  EXPECT_TRUE(GetGame().sessions->IsFirstBoot());
  const std::vector<std::string> reports = TakeExceptions();
  ASSERT_EQ(reports.size(), 1u);
  EXPECT_TRUE(reports[0].ends_with("The stadium could not be loaded.")) << reports[0];
}

TEST_F(BuildingsTest, AMissingMainScreenIsReportedToThePlayer) {
  engine::GetService<MainScreenLoader>().load = [](const auto&...) {};
  WriteData("scenes/IdleGame_01.json", R"({ "objects": [] })");
  application_.Start("Stadium");
  RunSeconds(6);
  EXPECT_TRUE(Find<Template::LogoSplash>());
  const std::vector<std::string> reports = TakeExceptions();
  ASSERT_EQ(reports.size(), 1u);
  EXPECT_TRUE(reports[0].ends_with("The main screen could not be loaded.")) << reports[0];
}

TEST_F(BuildingsTest, EachTownHasItsOwnTrees) {
  Start(stand, R"(, { "name": "Town", "components": [ { "type": "Surroundings", "towns": [
      { "meshes": ["world/scenery/tree1"] }, { "meshes": ["world/scenery/harbour1"] } ] } ],
      "children": [
        { "name": "Tree", "components": [ { "type": "MeshRenderer", "mesh": "world/scenery/tree1" } ] },
        { "name": "Lamp", "components": [ { "type": "MeshRenderer", "mesh": "world/scenery/lamp" } ] } ] })");
  const auto shows = [](const char* name) {
    const auto object = engine::GetService<engine::Scenes>().FindActiveObject(name);
    return object->GetComponent<engine::MeshRenderer>()->mesh;
  };
  const auto tree = shows("Tree");
  const auto lamp = shows("Lamp");
  GetGame().worlds->SelectWorld(1);
  EXPECT_NE(shows("Tree"), tree);
  EXPECT_EQ(shows("Lamp"), lamp);
  // A world without a town of its own shows the last one in the list.
  const auto palm = shows("Tree");
  GetGame().worlds->SelectWorld(2);
  EXPECT_EQ(shows("Tree"), palm);
  GetGame().worlds->SelectWorld(0);
  EXPECT_EQ(shows("Tree"), tree);
}

}  // namespace BuildingsTests
}  // namespace Game
