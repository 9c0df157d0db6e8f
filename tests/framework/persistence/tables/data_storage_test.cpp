/*
 * Tests tables of typed rows that are read from JSON, held by an asset and reached through a
 * component of a template. The fixture writes the table "tuning" and the template "storage" as
 * files, loads the template from the resource library, and returns its component or the asset
 * behind it. From there the tests look up rows by class, follow references between rows, tables,
 * scenes and templates, and check what is left after unloading. Files have to be written before
 * anything loads them, and a name that is already loaded has to be unloaded before its table can
 * be read afresh.
 */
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

// A row with a number to recognise it by and a reference to another row. The rows in the JSON
// texts also have a "name", which isn't registered here but comes from the base classes.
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

// Adds no members. It exists so that a lookup by base class, which includes these rows, gives
// another result than a lookup by exact class, which doesn't.
class TestRoofedStand final : public TestStand {
 public:
  static void Describe(engine::TypeBuilder<TestRoofedStand>& type) { type.Base<TestStand>(); }
};
ENGINE_REGISTER_TYPE(TestRoofedStand);

// A row class that is marked as having a single element. The table below lists it with no rows at
// all, to test lookups that find nothing.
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

// The rows are found in the order of this text, so the seats of all stands are 300, 100 and 200.
// "#West" has no table name before the "#" and so refers to a row of the same table. That row is a
// TestRoofedStand, which a reference to a TestStand may point to.
constexpr std::string_view stands = R"([
  { "key": "TestGlobals", "value": [] },
  { "key": "TestRoofedStand", "value": [ { "name": "West", "seats": 300 } ] },
  { "key": "TestStand", "value": [ { "seats": 100, "next": "#West" }, { "seats": 200 } ] } ])";

class DataStorageTest : public tests::ApplicationFixture {
 protected:
  // Loads the template "storage", whose component refers to a table "tuning" with these rows.
  engine::Ref<MetaDataStorage> Load(std::string_view entries) {
    // Both files must exist before the template is loaded, because loading it also loads the table
    // that its component names as "asset".
    WriteData("resources/tuning.json",
              R"({ "type": "MetaDataStorageAsset", "mapEntryList": )" + std::string(entries) + "}");
    WriteData("resources/storage.json", R"({ "object": { "name": "Storage", "components": [
        { "type": "MetaDataStorage", "asset": "tuning" } ] } })");
    return GetLibrary().Load<engine::SceneObject>("storage")->GetComponent<MetaDataStorage>();
  }
  // Loads the template first, which writes the files, and then asks the library for the table
  // under its own name.
  engine::Ref<DataStorageAsset> LoadStandsAsset() {
    Load(stands);
    return GetLibrary().Load<DataStorageAsset>("tuning");
  }

  static engine::ResourceLibrary& GetLibrary() {
    return engine::GetService<engine::ResourceLibrary>();
  }

  // Reduces rows to their numbers in the same order, so that one comparison checks which rows were
  // found, how many and in which order.
  static std::vector<int> GetSeats(const std::vector<engine::Ref<TestStand>>& rows) {
    std::vector<int> seats;
    for (const engine::Ref<TestStand>& row : rows) {
      seats.push_back(row->seats);
    }
    return seats;
  }

  // Returns an empty text if the call throws nothing, so a comparison with an expected message
  // fails in that case. Exceptions that aren't an engine::Error pass through and fail the test.
  static std::string GetError(const std::function<void()>& call) {
    try {
      call();
    } catch (const engine::Error& error) {
      return error.what();
    }
    return {};
  }
};

TEST_F(DataStorageTest, FindsRowsByTheirClassOrBaseClass) {
  const engine::Ref<MetaDataStorage> storage = Load(stands);
  // The roofed stand comes first because its entry precedes that of TestStand in the table.
  EXPECT_EQ(GetSeats(storage->GetDataStorage<TestStand>()), std::vector({300, 100, 200}));
  EXPECT_EQ(storage->GetDataStorage<TestRoofedStand>().size(), 1u);
  EXPECT_TRUE(storage->HasDataStorage<TestStand>());
  // The table has an entry for TestGlobals, but with an empty list. Having storage means having at
  // least one row, not just an entry.
  EXPECT_FALSE(storage->HasDataStorage<TestGlobals>());
}

TEST_F(DataStorageTest, ASingleRowMustBeTheOnlyOne) {
  // There are three stands. One of them is a TestRoofedStand, and has 300 seats.
  const engine::Ref<MetaDataStorage> storage = Load(stands);
  EXPECT_EQ(storage->GetSingleDataStorage<TestRoofedStand>()->seats, 300);
  // Both too few and too many rows are errors, and the message tells the number found. For
  // TestStand that is 3, as the row of the derived class counts too.
  EXPECT_EQ(GetError([&] { storage->GetSingleDataStorage<TestGlobals>(); }),
            "There must be exactly 1: TestGlobals data entry (currently 0)");
  EXPECT_EQ(GetError([&] { storage->GetSingleDataStorage<TestStand>(); }),
            "There must be exactly 1: TestStand data entry (currently 3)");
}

TEST_F(DataStorageTest, CanFindRowsOfExactlyOneClass) {
  const engine::Ref<DataStorageAsset> asset = LoadStandsAsset();
  // Kept as a reference, so that the address can be compared with that of a second call below.
  const DataStorageNode::List& rows = asset->GetSpecificDataStorage<TestStand>();
  EXPECT_EQ(rows.size(), 2u) << "The roofed stand should be left out.";
  EXPECT_EQ(&asset->GetSpecificDataStorage<TestStand>(), &rows) << "The list shouldn't be copied.";
  // A class without rows of its own gives an empty list instead of an error, even though the
  // classes of all the rows derive from it.
  EXPECT_TRUE(asset->GetSpecificDataStorage<MetaDataStorageNode>().empty());
}

TEST_F(DataStorageTest, CanListAllRowsAsACommonClass) {
  const engine::Ref<DataStorageAsset> asset = LoadStandsAsset();
  // Unlike GetDataStorage, this doesn't pick the rows of a class but casts every row of the table.
  // It works for TestStand since the table has no other rows, and fails for TestRoofedStand
  // because two rows are plain stands.
  EXPECT_EQ(GetSeats(asset->GetDataStorageList<TestStand>()), std::vector({300, 100, 200}));
  EXPECT_THROW(asset->GetDataStorageList<TestRoofedStand>(), engine::InvalidCastError);
}

TEST_F(DataStorageTest, TellsTheEditorWhichRowHasChanged) {
  const engine::Ref<DataStorageAsset> asset = LoadStandsAsset();
  // Declared before the subscription, whose callback refers to it. Locals are destroyed in reverse
  // order, so the variable outlives the subscription.
  engine::Ref<DataStorageNode> changed;
  const engine::Subscription subscription = asset->EditorNodeChanged().Subscribe(
      [&changed](const engine::Ref<DataStorageNode>& node) { changed = node; });
  // Index 1 is the stand with 200 seats. Choosing the second row shows that the event passes on
  // the row itself and not simply the first one.
  const engine::Ref<DataStorageNode> row = asset->GetSpecificDataStorage<TestStand>()[1];
  // The row is validated, but the event is raised by the asset, so the row must be able to reach
  // the asset that holds it.
  row->OnValidate();
  EXPECT_EQ(changed, row);
}

TEST_F(DataStorageTest, RowsCanReferToEachOther) {
  const auto rows = Load(stands)->GetDataStorage<TestStand>();
  // Stops the test here if rows are missing, since the lines below access them by index.
  ASSERT_EQ(rows.size(), 3u);
  const engine::Ref<TestStand> west = rows[0];
  // rows[1] is the stand with 100 seats, whose "next" is "#West". The last stand has no "next" in
  // the table, so its reference stays empty.
  EXPECT_EQ(rows[1]->next, west);
  EXPECT_FALSE(rows[2]->next);
}

TEST_F(DataStorageTest, ScenesCanReferToRows) {
  // The part before the "#" names the table and the part after it the row. A scene needs both, as
  // it isn't part of a table itself.
  WriteData("scenes/Board.json", R"({ "objects": [ { "name": "Board", "components": [
      { "type": "TestBoard", "stand": "tuning#West" } ] } ] })");
  // Two rows are called "West". The class of the component's member decides which one is meant.
  Load(R"([ { "key": "TestGlobals", "value": [ { "name": "West" } ] },
            { "key": "TestStand", "value": [ { "name": "West", "seats": 7 } ] } ])");
  // The scene is started after Load has written the table, so that the reference can be resolved.
  application_.Start("Board");
  const auto board = engine::GetService<engine::Scenes>().FindActiveObject("Board");
  const engine::Ref<TestStand> stand = board->GetComponent<TestBoard>()->stand;
  ASSERT_TRUE(stand);
  // The row of TestGlobals has no seats. The 7 proves that the stand was chosen, although the
  // other "West" comes first.
  EXPECT_EQ(stand->seats, 7);
}

TEST_F(DataStorageTest, TwoTablesCanReferToEachOther) {
  // The two tables form a circle: "West" in "tuning" leads to "Far" in "other", which leads back
  // to "West". Loading one table must therefore cope with a reference to a table whose loading has
  // already begun.
  WriteData("resources/other.json", R"({ "type": "MetaDataStorageAsset", "mapEntryList": [
      { "key": "TestStand", "value": [ { "name": "Far", "next": "tuning#West" } ] } ] })");
  // The table "tuning". References to a stand must ignore the row of another class called "West".
  Load(R"([ { "key": "TestGlobals", "value": [ { "name": "West" } ] },
            { "key": "TestStand", "value": [ { "name": "West", "next": "other#Far" } ] } ])");
  // A single row can be loaded by the same kind of path that references use.
  const auto west = GetLibrary().Load<TestStand>("tuning#West");
  ASSERT_TRUE(west);
  const engine::Ref<TestStand> far = west->next;
  ASSERT_TRUE(far);
  EXPECT_EQ(far->GetName(), "Far");
  // Closes the circle. It must lead to the same row again, not to a second copy of the table.
  EXPECT_EQ(far->next, west);
}

TEST_F(DataStorageTest, LoadsATemplateByItsComponent) {
  const engine::Ref<MetaDataStorage> storage = Load(stands);
  // The same component must come back as from loading the template as a scene object and asking
  // that for the component.
  EXPECT_EQ(GetLibrary().Load<MetaDataStorage>("storage"), storage);
  // Asking for a component that the template lacks gives an empty reference and doesn't throw.
  EXPECT_FALSE(GetLibrary().Load<TestBoard>("storage")) << "The template has no TestBoard.";
}

TEST_F(DataStorageTest, UnloadsATemplateByItsComponent) {
  const engine::Ref<MetaDataStorage> storage = Load(stands);
  GetLibrary().Unload(storage);
  // A reference to a destroyed object counts as empty, so this shows that unloading by the
  // component destroyed the component too.
  EXPECT_FALSE(storage);
}

TEST_F(DataStorageTest, SerialisesATable) {
  const engine::Ref<DataStorageAsset> asset = LoadStandsAsset();
  engine::JsonContext context;
  const engine::Json written = context.WriteMembers(*asset);
  // The two other stands have no names.
  EXPECT_EQ(written["mapEntryList"], engine::ParseJson(R"([
      { "key": "TestRoofedStand", "value": [ { "seats": 300, "next": null, "name": "West" } ] },
      { "key": "TestStand", "value": [ { "seats": 100, "next": "#West" },
                                       { "seats": 200, "next": null } ] } ])"));
}

class BrokenTableTest : public DataStorageTest {
 protected:
  // Expects that loading the table fails and leaves no objects behind.
  void ExpectError(std::string_view entries, std::string_view expectedError) {
    // The heap counts the living objects. Some of them may be created before the faulty entry is
    // reached, so a failed load has to remove these again.
    const engine::ObjectHeap& heap = engine::GetService<engine::ObjectHeap>();
    const std::size_t objectsBefore = heap.GetObjectCount();
    const std::string error = GetError([&] { Load(entries); });
    // Looks for a part of the message, as the full one may also tell where the error is. If
    // nothing was thrown, the error is empty and the check fails.
    EXPECT_NE(error.find(expectedError), std::string::npos) << error;
    // Gives objects whose removal is delayed a few frames to go before they are counted.
    RunFrames(3);
    EXPECT_EQ(heap.GetObjectCount(), objectsBefore);
  }
};

TEST_F(BrokenTableTest, EachClassMayOccurOnce) {
  // The "[1]" in the message is the index of the second entry, counted from 0.
  ExpectError(R"([ { "key": "TestStand", "value": [ {} ] },
                   { "key": "TestStand", "value": [ {} ] } ])",
              "[1]: An item with the same key has already been added. Key: TestStand");
}

TEST_F(BrokenTableTest, EachEntryNeedsARowClassAndRows) {
  // MetaDataStorageAsset is a known type, but not a class of rows. A key must name a class derived
  // from MetaDataStorageNode.
  ExpectError(R"([ { "key": "MetaDataStorageAsset", "value": [ {} ] } ])",
              "there is no row class \"MetaDataStorageAsset\" below MetaDataStorageNode");
  ExpectError(R"([ { "key": "TestStand" } ])", "expected \"key\"");
}

TEST_F(BrokenTableTest, ErrorsTellTheRowByItsNameOrIndex) {
  // The faulty row has no name, so the message gives its index within the entry, which is 1. In
  // the second table the row is called "Low", and the name takes the place of the index.
  ExpectError(R"([ { "key": "TestStand", "value": [ {}, { "seats": "many" } ] } ])",
              "TestStand[1].seats: ");
  ExpectError(R"([ { "key": "TestStand", "value": [ { "name": "Low", "seats": "many" } ] } ])",
              "TestStand.\"Low\".seats: ");
}

TEST_F(BrokenTableTest, ReferencesNeedExactlyOneRow) {
  // The third row refers to a name that the first two share, so the reference has no clear target.
  // Taking either of them would hide the mistake.
  ExpectError(R"([ { "key": "TestStand", "value": [ { "name": "A" }, { "name": "A" },
                                                    { "next": "#A" } ] } ])",
              "several rows are called \"A\"");
  // The message gives the row and the member that hold the broken reference, and the class that
  // was looked for.
  ExpectError(R"([ { "key": "TestStand", "value": [ { "next": "#East" } ] } ])",
              "TestStand[0].next: there is no TestStand \"#East\"");
}

TEST_F(BrokenTableTest, RowsMayOnlyHaveTheMembersOfTheirClass) {
  // The member is called "seats". If "seat" were skipped silently, a misspelt value in a table
  // would go unnoticed.
  ExpectError(R"([ { "key": "TestStand", "value": [ { "seat": 1 } ] } ])", "has no \"seat\"");
}

TEST_F(DataStorageTest, UnloadsTheRowsWithTheAsset) {
  const engine::Ref<MetaDataStorage> storage = Load(stands);
  // Holding a reference to a row doesn't keep it alive. It turns empty once the asset is unloaded.
  const engine::Ref<TestStand> row = storage->GetDataStorage<TestStand>().front();
  storage->Unload();
  EXPECT_FALSE(row);
}

TEST_F(DataStorageTest, CanLoadAnUnloadedAssetAgain) {
  const engine::Ref<MetaDataStorage> storage = Load(stands);
  storage->Unload();
  // The library must read the file again here instead of returning the unloaded asset. The three
  // rows are the stands; the empty entry of TestGlobals adds none.
  const auto again = GetLibrary().Load<DataStorageAsset>("tuning");
  EXPECT_EQ(again->GetDataStorage().size(), 3u);
  EXPECT_FALSE(storage->IsOwner(again)) << "The old component should not use the new asset.";
}

// Works with copies of the template in a running scene. The template "board" refers to the same
// table from outside, to show what happens to such references when the table is unloaded and
// loaded again.
class ReloadingTest : public DataStorageTest {
 protected:
  ReloadingTest() {
    StartEmptyScene();
    WriteData("resources/board.json", R"({ "object": { "name": "Board", "components": [
        { "type": "TestBoard", "stand": "tuning#West" } ] } })");
  }

  // Returns the component of the copy, not that of the template, so the tests unload the table
  // through a copy. Calling this again rewrites the same files and loads the template if it is no
  // longer there.
  engine::Ref<MetaDataStorage> LoadAndClone() {
    return engine::InstantiateAs(Load(stands)->GetSceneObject())->GetComponent<MetaDataStorage>();
  }
};

TEST_F(ReloadingTest, ReloadsAnUnloadedTableWithItsTemplate) {
  const engine::Ref<MetaDataStorage> first = LoadAndClone();
  first->Unload();
  EXPECT_TRUE(first) << "Only the template should be unloaded, not its copies.";
  RunFrames(3);
  // The file of the table lists three stands, so the new copy must have them, too.
  const engine::Ref<MetaDataStorage> second = LoadAndClone();
  EXPECT_EQ(second->GetDataStorage<TestStand>().size(), 3u);
}

TEST_F(ReloadingTest, ReloadsOtherTemplatesThatReferToTheRows) {
  const engine::Ref<MetaDataStorage> first = LoadAndClone();
  // The board is loaded while the table is, so its reference to "West" is filled at first.
  const engine::Ref<TestBoard> board = GetLibrary().Load<TestBoard>("board");
  EXPECT_TRUE(board->stand);
  first->Unload();
  RunFrames(3);
  // Unloading through a copy of "storage" destroys the row that "board" refers to as well.
  EXPECT_FALSE(board->stand);

  // The board refers to the first row, "West".
  const engine::Ref<TestStand> west = LoadAndClone()->GetDataStorage<TestStand>().front();
  // The template "board" is requested again rather than reusing the variable above. What the
  // library returns must refer to the new "West", not keep the empty reference.
  EXPECT_EQ(GetLibrary().Load<TestBoard>("board")->stand, west);
}

TEST_F(DataStorageTest, ReloadsATableOfAnAssetBundle) {
  StartEmptyScene();
  // Here the table is written inside the component instead of being named, so there is no resource
  // file from which it could be read again. The second load has to get it from the bundle.
  engine::AssetBundle bundle("bundle", R"({ "Stands": { "object": { "name": "Stands",
      "components": [ { "type": "MetaDataStorage", "asset": { "type": "MetaDataStorageAsset",
          "mapEntryList": [ { "key": "TestStand", "value": [ { "seats": 100 } ] } ] } } ] } } })");
  // The first pass unloads the table through the copy. The second pass would find no rows if the
  // bundle kept handing out the template with the unloaded table. The text tells which pass
  // failed.
  for (const std::string_view time : {"first load", "second load"}) {
    const auto object = engine::InstantiateAs(bundle.LoadAsset("Stands").As<engine::SceneObject>());
    const auto storage = object->GetComponent<MetaDataStorage>();
    EXPECT_EQ(storage->GetDataStorage<TestStand>().size(), 1u) << time;
    storage->Unload();
    RunFrames(2);
  }
}

}  // namespace DataStorageTests
}  // namespace Brumbold::DataManagement
