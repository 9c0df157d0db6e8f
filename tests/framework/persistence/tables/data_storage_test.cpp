#include "framework/persistence/tables/data_storage.h"

#include "engine/assets/asset_bundle.h"
#include "engine/assets/instantiate.h"
#include "engine/assets/resource_library.h"
#include "engine/base/object_heap.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/scenes.h"
#include "engine/type/json_context.h"
#include "engine/type/type_builder.h"
#include "tests/application_fixture.h"

namespace Brumbold::DataManagement {
namespace DataStorageTests {

class TestStand : public MetaDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<TestStand>& type) {
    type.Base<MetaDataStorageNode>();
    ENGINE_MEMBERS(TestStand, seats, next);
  }
  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return "Stand";
  }

  int seats = 0;
  engine::Ref<TestStand> next;
};
ENGINE_REGISTER_TYPE(TestStand);

class TestRoofedStand final : public TestStand {
 public:
  static void Describe(engine::TypeBuilder<TestRoofedStand>& type) { type.Base<TestStand>(); }
};
ENGINE_REGISTER_TYPE(TestRoofedStand);

class TestGlobals final : public MetaDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<TestGlobals>& type) {
    type.Base<MetaDataStorageNode>();
    type.Mark(SingleElementAttribute());
  }
  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return "Globals";
  }
};
ENGINE_REGISTER_TYPE(TestGlobals);

class DataStorageTest : public tests::ApplicationFixture {
 protected:
  engine::Ref<MetaDataStorage> Load(std::string_view entries) {
    WriteData("resources/tuning.json",
              R"({ "type": "MetaDataStorageAsset", "mapEntryList": )" + std::string(entries) + "}");
    WriteData("resources/storage.json", R"({ "object": { "name": "Storage", "components": [
        { "type": "MetaDataStorage", "asset": "tuning" } ] } })");
    return engine::GetService<engine::ResourceLibrary>()
        .Load<engine::SceneObject>("storage")
        ->GetComponent<MetaDataStorage>();
  }

  static std::vector<int> GetSeats(const std::vector<engine::Ref<TestStand>>& stands) {
    std::vector<int> seats;
    for (const engine::Ref<TestStand>& stand : stands) {
      seats.push_back(stand->seats);
    }
    return seats;
  }

  static std::string GetError(const std::function<void()>& call) {
    try {
      call();
    } catch (const engine::Error& error) {
      return error.what();
    }
    return {};
  }
};

constexpr std::string_view stands = R"([
  { "key": "TestGlobals", "value": [] },
  { "key": "TestRoofedStand", "value": [ { "name": "West", "seats": 300 } ] },
  { "key": "TestStand", "value": [ { "seats": 100, "next": "#West" }, { "seats": 200 } ] } ])";

TEST_F(DataStorageTest, FindsRowsByTheirClass) {
  const engine::Ref<MetaDataStorage> storage = Load(stands);
  EXPECT_EQ(GetSeats(storage->GetDataStorage<TestStand>()), std::vector({300, 100, 200}));
  EXPECT_EQ(storage->GetSingleDataStorage<TestRoofedStand>()->seats, 300);
  EXPECT_TRUE(storage->HasDataStorage<TestStand>());
  EXPECT_FALSE(storage->HasDataStorage<TestGlobals>());

  EXPECT_EQ(GetError([&] { storage->GetSingleDataStorage<TestGlobals>(); }),
            "There must be exactly 1: TestGlobals data entry (currently 0)");
  EXPECT_EQ(GetError([&] { storage->GetSingleDataStorage<TestStand>(); }),
            "There must be exactly 1: TestStand data entry (currently 3)");
}

TEST_F(DataStorageTest, CanFindRowsOfExactlyOneClass) {
  Load(stands);
  const auto asset = engine::GetService<engine::ResourceLibrary>().Load<DataStorageAsset>("tuning");
  const DataStorageNode::List& own = asset->GetSpecificDataStorage<TestStand>();
  EXPECT_EQ(own.size(), 2u);
  EXPECT_EQ(&own, &asset->GetSpecificDataStorage<TestStand>());
  EXPECT_TRUE(asset->GetSpecificDataStorage<MetaDataStorageNode>().empty());
  EXPECT_EQ(GetSeats(asset->GetDataStorageList<TestStand>()), std::vector({300, 100, 200}));
  EXPECT_THROW(asset->GetDataStorageList<TestRoofedStand>(), engine::InvalidCastError);

  engine::Ref<DataStorageNode> changed;
  const engine::Subscription subscription = asset->EditorNodeChanged().Subscribe(
      [&changed](const engine::Ref<DataStorageNode>& node) { changed = node; });
  own[1]->OnValidate();
  EXPECT_EQ(changed, own[1]);
}

TEST_F(DataStorageTest, RowsCanReferToEachOther) {
  const auto rows = Load(stands)->GetDataStorage<TestStand>();
  EXPECT_EQ(rows[1]->next, rows[0]);
  EXPECT_FALSE(rows[2]->next);
}

// A component that refers to a row of a table.
class TestBoard final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TestBoard>& type) {
    type.Base<engine::Component>();
    ENGINE_MEMBERS(TestBoard, stand);
  }
  engine::Ref<TestStand> stand;
};
ENGINE_REGISTER_TYPE(TestBoard);

TEST_F(DataStorageTest, ScenesAndOtherTablesCanReferToRows) {
  WriteData("scenes/Board.json", R"({ "objects": [ { "name": "Board", "components": [
      { "type": "TestBoard", "stand": "tuning#West" } ] } ] })");
  // The two tables refer to each other's rows. Two rows are called "West", so the member's class
  // decides which one is meant.
  WriteData("resources/other.json", R"({ "type": "MetaDataStorageAsset", "mapEntryList": [
      { "key": "TestStand", "value": [ { "name": "Far", "next": "tuning#West" } ] } ] })");
  Load(R"([ { "key": "TestGlobals", "value": [ { "name": "West" } ] },
            { "key": "TestStand", "value": [ { "name": "West", "seats": 7, "next": "other#Far" } ] }
          ])");
  application_.Start("Board");
  const engine::Ref<TestStand> stand = engine::GetService<engine::Scenes>()
                                           .FindActiveObject("Board")
                                           ->GetComponent<TestBoard>()
                                           ->stand;
  ASSERT_TRUE(stand);
  EXPECT_EQ(stand->seats, 7);
  ASSERT_TRUE(stand->next);
  EXPECT_EQ(stand->next->next, stand);
  EXPECT_EQ(engine::GetService<engine::ResourceLibrary>().Load<TestStand>("tuning#West"), stand);
}

TEST_F(DataStorageTest, LoadsATemplateByItsComponent) {
  const engine::Ref<MetaDataStorage> storage = Load(stands);
  engine::ResourceLibrary& library = engine::GetService<engine::ResourceLibrary>();
  EXPECT_EQ(library.Load<MetaDataStorage>("storage"), storage);
  EXPECT_FALSE(library.Load<TestBoard>("storage"));
  library.Unload(storage);
  EXPECT_FALSE(storage);
}

TEST_F(DataStorageTest, SerialisesATable) {
  Load(stands);
  engine::JsonContext context;
  const engine::Json written = context.WriteMembers(
      *engine::GetService<engine::ResourceLibrary>().Load<DataStorageAsset>("tuning"));
  EXPECT_EQ(written["mapEntryList"], engine::ParseJson(R"([
      { "key": "TestRoofedStand", "value": [ { "seats": 300, "next": null, "name": "West" } ] },
      { "key": "TestStand", "value": [ { "seats": 100, "next": "#West" },
                                       { "seats": 200, "next": null } ] } ])"));
}

TEST_F(DataStorageTest, RefusesBrokenTables) {
  struct Case {
    std::string_view entries;
    std::string_view error;
  };
  for (const Case& broken : {
           Case{R"([ { "key": "TestStand", "value": [ {} ] },
                     { "key": "TestStand", "value": [ {} ] } ])",
                "[1]: An item with the same key has already been added. Key: TestStand"},
           Case{R"([ { "key": "MetaDataStorageAsset", "value": [ {} ] } ])",
                "there is no row class \"MetaDataStorageAsset\" below MetaDataStorageNode"},
           Case{R"([ { "key": "TestStand", "value": [ {}, { "seats": "many" } ] } ])",
                "TestStand[1].seats: "},
           Case{R"([ { "key": "TestStand", "value": [ { "name": "Low", "seats": "many" } ] } ])",
                "TestStand.\"Low\".seats: "},
           Case{R"([ { "key": "TestStand", "value": [ { "name": "A" }, { "name": "A" },
                                                     { "next": "#A" } ] } ])",
                "several rows are called \"A\""},
           Case{R"([ { "key": "TestStand", "value": [ { "seat": 1 } ] } ])", "has no \"seat\""},
           Case{R"([ { "key": "TestStand", "value": [ { "next": "#East" } ] } ])",
                "TestStand[0].next: there is no TestStand \"#East\""},
           Case{R"([ { "key": "TestStand" } ])", "expected \"key\""},
       }) {
    const std::size_t objects = engine::GetService<engine::ObjectHeap>().GetObjectCount();
    EXPECT_NE(GetError([&] { Load(broken.entries); }).find(broken.error), std::string::npos)
        << GetError([&] { Load(broken.entries); });
    RunFrames(3);
    EXPECT_EQ(engine::GetService<engine::ObjectHeap>().GetObjectCount(), objects);
  }
}

TEST_F(DataStorageTest, UnloadsTheRowsWithTheAsset) {
  const engine::Ref<MetaDataStorage> storage = Load(stands);
  const engine::Ref<TestStand> row = storage->GetDataStorage<TestStand>().front();
  storage->Unload();
  EXPECT_FALSE(row);
  const auto again = engine::GetService<engine::ResourceLibrary>().Load<DataStorageAsset>("tuning");
  EXPECT_EQ(again->GetDataStorage().size(), 3u);
  EXPECT_FALSE(storage->IsOwner(again));
}

TEST_F(DataStorageTest, ReloadsAnUnloadedTableWithItsTemplate) {
  StartEmptyScene();
  const auto clone = [this] {
    return engine::InstantiateAs(Load(stands)->GetSceneObject())->GetComponent<MetaDataStorage>();
  };
  WriteData("resources/board.json", R"({ "object": { "name": "Board", "components": [
      { "type": "TestBoard", "stand": "tuning#West" } ] } })");
  engine::ResourceLibrary& library = engine::GetService<engine::ResourceLibrary>();
  const engine::Ref<MetaDataStorage> first = clone();
  const engine::Ref<TestBoard> board = library.Load<TestBoard>("board");
  EXPECT_TRUE(board->stand);
  first->Unload();
  EXPECT_TRUE(first);
  RunFrames(3);
  EXPECT_FALSE(board->stand);
  const engine::Ref<MetaDataStorage> second = clone();
  EXPECT_EQ(second->GetDataStorage<TestStand>().size(), 3u);
  // Other assets that refer to its rows are reloaded too.
  EXPECT_EQ(library.Load<TestBoard>("board")->stand, second->GetDataStorage<TestStand>().front());
}

TEST_F(DataStorageTest, ReloadsATableOfAnAssetBundle) {
  StartEmptyScene();
  engine::AssetBundle bundle("bundle", R"({ "Stands": { "object": { "name": "Stands",
      "components": [ { "type": "MetaDataStorage", "asset": { "type": "MetaDataStorageAsset",
          "mapEntryList": [ { "key": "TestStand", "value": [ { "seats": 100 } ] } ] } } ] } } })");
  for (int time = 0; time < 2; ++time) {
    const auto stands = bundle.LoadAsset("Stands").As<engine::SceneObject>();
    const auto storage = engine::InstantiateAs(stands)->GetComponent<MetaDataStorage>();
    EXPECT_EQ(storage->GetDataStorage<TestStand>().size(), 1u);
    storage->Unload();
    RunFrames(2);
  }
}

}  // namespace DataStorageTests
}  // namespace Brumbold::DataManagement
