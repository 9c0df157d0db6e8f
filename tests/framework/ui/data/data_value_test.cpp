/*
 * Checks the slots that hold UI values, the shared nodes they can refer to and the elements that
 * read them. A value comes from a data file into a node or a slot's constant, and the slot then
 * picks its source: a value set by code first, then the node, then the constant. The tests change
 * one source at a time and read the slot again or look at the events it raised. Others clone nodes
 * and check that a copy starts from the data file's values and keeps its references until a
 * ReferenceMap redirects them.
 */
#include "framework/ui/data/data_value.h"

#include <cmath>

#include "engine/assets/instantiate.h"
#include "engine/fonts/text_markup.h"
#include "framework/ui/data/element_value.h"
#include "framework/ui/data/text_value_nodes.h"
#include "framework/ui/data/ui_data_storage_node_localised_colour_value.h"
#include "framework/ui/data/value_nodes.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace DataValueTests {

// Gives the tests slots of several kinds in one node. The data file in OpenSlots fills them by the
// names listed in Describe but leaves out the colour, so that slot starts without a value.
class TestSlots final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<TestSlots>& type) {
    type.Base<UiDataStorageNode>();
    ENGINE_MEMBERS(TestSlots, number, text, colour, shaders, style);
  }

  IntegerValue number;
  LocalisationValue text;
  ColourValue colour;
  std::vector<FloatShaderValue> shaders;
  SdfTextFontStyleValue style;
};
// OpenSlots creates the node by its type name, as a key in the data file.
ENGINE_REGISTER_TYPE(TestSlots);

using Events = std::vector<std::string>;

// Records the names of the events that a slot raises.
template <typename T>
class Listener {
 public:
  // T is deduced from the DataValue that the slot is or derives from. The handlers keep a pointer
  // to this listener, so it must stay in place while the slot can raise events.
  explicit Listener(DataValue<T>& slot) {
    slot.OnAssigned().Add([this](const T&, const T&) { events_.push_back("assigned"); });
    slot.OnChanged().Add([this](const T&, const T&) { events_.push_back("changed"); });
    slot.OnSet().Add([this](const T&) { events_.push_back("set"); });
    slot.OnUnset().Add([this] { events_.push_back("unset"); });
  }

  // Returns the events since the last call.
  Events Take() { return std::exchange(events_, {}); }

 private:
  Events events_;
};

class DataValueTest : public tests::UiDataFixture {
 protected:
  // Both numbers are repeated in the data file of OpenSlots and must change together with it. They
  // differ so that a test can tell which source a value came from.
  static constexpr int nodeValue = 7;
  static constexpr int constant = 5;

  // Opens a panel whose slot `number` has a constant and refers to a node, which takes precedence.
  void OpenSlots() {
    // A reference is written as "#" and the identifier of the node. The slot `number` has both a
    // reference and a constant, while `style` has only a reference.
    OpenPanel(R"([
        { "key": "UiDataStorageNodeIntegerValue", "value": [
            { "identifier": "Number", "value": 7 } ] },
        { "key": "UiDataStorageNodeSdfTextFontStyleValue", "value": [
            { "identifier": "Strong", "value": "Bold, Italic" } ] },
        { "key": "TestSlots", "value": [
            { "identifier": "Slots", "number": { "reference": "#Number", "value": 5 },
              "text": "loc_play", "style": { "reference": "#Strong" },
              "shaders": [ { "shaderName": "_Glow", "value": 0.5 } ] } ] } ])");
    slots_ = Find<TestSlots>("Slots");
    node_ = Find<UiDataStorageNodeIntegerValue>("Number");
  }

  engine::Ref<TestSlots> slots_;
  engine::Ref<UiDataStorageNodeIntegerValue> node_;
};

// Takes the sources away from the strongest to the weakest: 3 from code, 7 from the node, 5 from
// the constant. Unset removes only the value set by code, and a node that isn't used is passed
// over.
TEST_F(DataValueTest, PrefersCodeOverTheNodeOverTheConstant) {
  OpenSlots();
  DataValue<int>& number = slots_->number;
  EXPECT_EQ(number.GetValue(), nodeValue);
  number.SetValue(3);
  EXPECT_EQ(number.GetValue(), 3);
  number.Unset();
  EXPECT_EQ(number.GetValue(), nodeValue);
  node_->used = false;
  EXPECT_EQ(number.GetValue(), constant);
}

TEST_F(DataValueTest, AnOverrideAppliesEvenIfTheNodeIsUnused) {
  OpenSlots();
  const DataValue<int>& number = slots_->number;
  node_->used = false;
  // An override counts even in an unused node, so the slot reads 8. After CancelOverride it falls
  // back to the constant 5 and not to 7, because the node is still unused.
  node_->Override(8);
  EXPECT_EQ(number.GetValue(), 8);
  node_->CancelOverride();
  EXPECT_EQ(number.GetValue(), constant);
  node_->used = true;
  EXPECT_EQ(node_->GetAssignedValue(), nodeValue) << "Override must not change the node's value.";
}

// With no code value, node or constant, there is nothing to fall back to. Code that can meet such
// a slot must ask IsAssigned before it calls GetValue.
TEST(DataValueWithoutNodeTest, ThrowsIfItHasNoValue) {
  const DataValue<engine::Colour> colour;
  EXPECT_FALSE(colour.IsAssigned());
  EXPECT_THROW(colour.GetValue(), engine::InvalidOperationError);
}

// "assigned" comes with every SetValue and with an Unset that removes something. "changed" needs a
// different value, and "set" and "unset" mark the moments when the slot gains or loses its value.
TEST(DataValueWithoutNodeTest, ReportsValuesSetByCode) {
  DataValue<bool> flag;
  Listener listener(flag);
  flag.Unset();
  EXPECT_EQ(listener.Take(), Events()) << "There was nothing to remove.";

  // The value is false before it is set, so this doesn't change it.
  flag.SetValue(false);
  EXPECT_EQ(listener.Take(), Events({"assigned", "set"}));
  flag.SetValue(true);
  EXPECT_EQ(listener.Take(), Events({"assigned", "changed"}));
  flag.SetValue(true);
  EXPECT_EQ(listener.Take(), Events({"assigned"}));
  // An empty slot counts as false, so removing true is also a change of the value.
  flag.Unset();
  EXPECT_EQ(listener.Take(), Events({"assigned", "changed", "unset"}));
}

// Calls in between add up to one answer: setting true twice returns true once, and asking clears
// the mark. The first call returns true without any change, so an element is drawn at least once.
TEST(DataValueWithoutNodeTest, AcquireChangedReturnsEachChangeOnce) {
  DataValue<bool> flag;
  EXPECT_TRUE(flag.AcquireChanged()) << "The first call must return true.";
  flag.Unset();
  flag.SetValue(false);
  EXPECT_FALSE(flag.AcquireChanged()) << "The value was false before.";
  flag.SetValue(true);
  flag.SetValue(true);
  EXPECT_TRUE(flag.AcquireChanged());
  EXPECT_FALSE(flag.AcquireChanged());
}

// NaN is unequal to itself in a plain comparison, so each assignment of NaN would count as a
// change without special treatment.
TEST(DataValueWithoutNodeTest, TreatsNanAsEqualToNan) {
  DataValue<float> number;
  number.SetValue(NAN);
  // The first call returns true in any case. It clears the mark, so that the next assignment alone
  // tests the comparison.
  EXPECT_TRUE(number.AcquireChanged());
  number.SetValue(NAN);
  EXPECT_FALSE(number.AcquireChanged());
}

// A bool that is first set to false reports no change, but a first text does, whatever it
// contains. The second empty text equals the first one and is only assigned.
TEST(DataValueWithoutNodeTest, ReportsTheFirstTextAsAChangeEvenIfItIsEmpty) {
  DataValue<std::string> text;
  Listener listener(text);
  // Even an empty text replaces the one from the data file, so the element must be drawn again.
  text.SetEmpty();
  EXPECT_EQ(listener.Take(), Events({"assigned", "changed", "set"}));
  text.SetEmpty();
  EXPECT_EQ(listener.Take(), Events({"assigned"}));
}

// Code that must notice a new key has to listen to OnAssigned, because OnChanged stays silent both
// times.
TEST(DataValueWithoutNodeTest, ANewKeyOfATranslatedTextIsAssignedButIsNoChange) {
  LocalisationValue text;
  Listener listener(text);
  text.SetValue("loc_a");
  EXPECT_EQ(listener.Take(), Events({"assigned", "set"}));
  // This only changes the key inside the text object. The slot still holds the same object.
  text.SetValue("loc_b");
  EXPECT_EQ(listener.Take(), Events({"assigned"}));
  EXPECT_EQ(text.GetValue()->GetKey(), "loc_b");
}

TEST_F(DataValueTest, ClonesStartWithTheValuesOfTheDataFile) {
  OpenSlots();
  slots_->number.SetValue(3);
  // Clears the mark of the original. If cloning copied the mark, the clone's first call below
  // would return false.
  EXPECT_TRUE(slots_->number.AcquireChanged());
  const engine::Ref<TestSlots> clone = engine::InstantiateAs(slots_);
  // The 3 set by code isn't copied. The clone still refers to the original node and reads 7 from
  // it.
  EXPECT_EQ(clone->number.GetValue(), nodeValue);
  EXPECT_TRUE(clone->number.AcquireChanged()) << "A clone must report its first value.";
  // This is the text in the data file.
  EXPECT_EQ(clone->text.GetValue()->GetKey(), "loc_play");
}

TEST_F(DataValueTest, ClonesShareNoListenersOrTextsWithTheOriginal) {
  OpenSlots();
  Listener listener(slots_->number);
  const engine::Ref<TestSlots> clone = engine::InstantiateAs(slots_);
  clone->number.SetValue(1);
  // A shared listener would have recorded at least "assigned".
  EXPECT_EQ(listener.Take(), Events());
  // Setting a new key changes the text object itself, so with a shared object the clone's new key
  // would also appear in the original.
  EXPECT_NE(clone->text.GetValue(), slots_->text.GetValue());
}

// Cloning a slot keeps its reference to the original node. RemapReference replaces it only if the
// map has an entry for that node at the time of the call, so the mapping must be added first.
TEST_F(DataValueTest, CanReferToTheCloneOfItsNode) {
  OpenSlots();
  const engine::Ref<TestSlots> clone = engine::InstantiateAs(slots_);
  // Differs from the original's 7, so the value shows which of the two nodes the slot reads.
  constexpr int clonedNodeValue = 70;
  const engine::Ref<UiDataStorageNodeIntegerValue> clonedNode = engine::InstantiateAs(node_);
  clonedNode->value = clonedNodeValue;

  ReferenceMap map;
  clone->number.RemapReference(map);
  EXPECT_EQ(clone->number.GetValue(), nodeValue) << "The map is still empty.";
  map.AddMapping(node_, clonedNode);
  clone->number.RemapReference(map);
  EXPECT_EQ(clone->number.GetValue(), clonedNodeValue);
  EXPECT_EQ(slots_->number.GetReference(), node_) << "The original must not change.";
}

// A reference can be redirected to one clone only. The map throws instead of replacing the first
// entry, so a clone can't silently take the place of another.
TEST_F(DataValueTest, AReferenceMapRejectsASecondCloneOfANode) {
  OpenSlots();
  ReferenceMap map;
  map.AddMapping(node_, engine::InstantiateAs(node_));
  EXPECT_THROW(map.AddMapping(node_, engine::InstantiateAs(node_)), engine::DuplicateKeyError);
}

TEST_F(DataValueTest, ReadsAndWritesTheFormatOfDataFiles) {
  // The panel's data file contains all values that this test expects.
  OpenSlots();
  // The file has the text "Bold, Italic", which is read as a combination of two flags.
  EXPECT_EQ(slots_->style.GetValue(), engine::TextStyles::Bold | engine::TextStyles::Italic);
  EXPECT_EQ(slots_->shaders.at(0).GetShaderName(), "_Glow");
  // 0.5 has an exact binary form, so EXPECT_EQ is reliable for these floats, also after writing
  // and reading them again.
  EXPECT_EQ(slots_->shaders.at(0).GetValue(), 0.5f);

  engine::JsonContext context;
  // A translated text is written as its bare key, in the same short form that OpenSlots reads.
  EXPECT_EQ(engine::WriteValue(slots_->text, context), "loc_play");
  EXPECT_TRUE(engine::WriteValue(slots_->colour, context).is_null()) << "It has no value.";
  const engine::Json shaders = engine::WriteValue(slots_->shaders, context);
  // Reads into a new list, so the name and the number can only come from the JSON written above.
  std::vector<DataValueTypes::FloatShaderValue> read;
  engine::ReadValue(read, shaders, context);
  EXPECT_EQ(read.at(0).GetShaderName(), "_Glow");
  EXPECT_EQ(read.at(0).GetValue(), 0.5f);
}

// Because the reader throws, a typing error in a data file shows up on loading and doesn't just
// leave the slot without a value.
TEST(DataValueWithoutNodeTest, RefusesAnUnknownMember) {
  DataValue<int> number;
  engine::JsonContext context;
  const engine::Json misspelt = {{"valu", 3}};
  EXPECT_THROW(engine::ReadValue(number, misspelt, context), engine::FormatError);
}

TEST_F(DataValueTest, SharedTextsFollowTheLanguageButKeepTheirIdentifier) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeLocalisationValue", "value": [
          { "identifier": "Title", "value": "loc_title" } ] } ])");
  const auto title = Find<UiDataStorageNodeLocalisationValue>("Title");
  // The test's manager translates a key by putting the language in front of it.
  EXPECT_EQ(title->GetAssignedText(), "en:loc_title");
  // The node found before the change is used again. It follows the language itself, so nobody has
  // to look it up or load the panel again.
  manager_->ChangeLanguage("fr");
  EXPECT_EQ(title->GetAssignedText(), "fr:loc_title");
  EXPECT_EQ(title->GetSubstitutionIdentifier(), "Title")
      << "Other texts refer to this one by its identifier, in every language.";
}

TEST_F(DataValueTest, ATextCanShowTheVersion) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeConstantStringValue", "value": [
          { "identifier": "Footer", "value": "Version" } ] } ])");
  // The version is set after the panel has opened but before the text is requested, so the text
  // must not be fixed while the panel loads.
  engine::GetService<engine::ApplicationFacts>().version = "1.2";
  const std::string text = Find<UiDataStorageNodeConstantStringValue>("Footer")->GetAssignedText();
  // The value "Version" stands for the application's version. A build number may follow.
  EXPECT_TRUE(text.starts_with("1.2")) << text;
}

// The title is blue in English and otherwise green, because it refers to the node "Green". Without
// that node, the title would be black.
constexpr const char* localisedTitle = R"([
    { "key": "UiDataStorageNodeColourValue", "value": [
        { "identifier": "Green", "value": [0, 1, 0, 1] } ] },
    { "key": "UiDataStorageNodeLocalisedColourValue", "value": [
        { "identifier": "Title", "value": [0, 0, 0, 1], "reference": "#Green", "entryList": [
            { "language": "EN", "value": [1, 0, 0, 1], "used": true },
            { "language": "en", "value": [0, 0, 1, 1], "used": true },
            { "language": "fr", "value": [1, 1, 1, 1], "used": false } ] } ] } ])";
constexpr engine::Colour blue{0, 0, 1, 1};
constexpr engine::Colour green{0, 1, 0, 1};
// Occurs nowhere in the data above, so a test that reads it knows that it comes from Override.
constexpr engine::Colour yellow{1, 1, 0, 1};

// Two entries fit English, first a red one and then a blue one. The later entry wins.
TEST_F(DataValueTest, ALocalisedColourUsesTheLastEntryOfItsLanguage) {
  OpenPanel(localisedTitle);
  // "EN" and "en" are the same language.
  EXPECT_EQ(Find<UiDataStorageNodeLocalisedColourValue>("Title")->GetValue(), blue);
}

TEST_F(DataValueTest, ALocalisedColourFallsBackToItsReference) {
  OpenPanel(localisedTitle);
  // The title has colours for English and French. It also refers to a green node.
  const auto title = Find<UiDataStorageNodeLocalisedColourValue>("Title");
  // An entry that isn't used still decides the answer of IsAssigned, while GetValue passes over it
  // and takes the colour of the reference. With "de" there is no entry at all, so IsAssigned
  // follows the reference.
  manager_->ChangeLanguage("fr");
  EXPECT_FALSE(title->IsAssigned()) << "The entry for French isn't marked as used.";
  EXPECT_EQ(title->GetValue(), green);
  manager_->ChangeLanguage("de");
  EXPECT_TRUE(title->IsAssigned()) << "Without an entry, the reference counts.";
}

TEST_F(DataValueTest, AnOverrideOnlyReplacesTheOwnColourOfALocalisedColour) {
  OpenPanel(localisedTitle);
  // The title's own colour is black. It is blue in English, and refers to the node "Green" for
  // languages without an entry.
  const auto title = Find<UiDataStorageNodeLocalisedColourValue>("Title");
  // Override replaces the black from the file. The entry for the current language still comes
  // first, so the yellow shows in GetAssignedValue but not yet in GetValue.
  title->Override(yellow);
  EXPECT_EQ(title->GetValue(), blue) << "The colour for English must stay.";
  EXPECT_EQ(title->GetAssignedValue(), yellow);

  // Without an entry and a reference, only the own colour is left.
  manager_->ChangeLanguage("de");
  // Takes away the last source before the own colour. IsAssigned is then false although GetValue
  // still works: it returns yellow, and black once the override is cancelled.
  Find<UiDataStorageNodeColourValue>("Green")->used = false;
  EXPECT_FALSE(title->IsAssigned());
  EXPECT_EQ(title->GetValue(), yellow);
  title->CancelOverride();
  EXPECT_EQ(title->GetValue(), engine::black);
}

TEST_F(DataValueTest, AnElementShowsItsDefaultWhileTheNodeHasNoValue) {
  OpenSlots();
  const engine::Colour red{1, 0, 0, 1};
  ElementValue<engine::Colour> element(slots_, slots_->colour, engine::white);
  EXPECT_EQ(element.GetValue(), engine::white);
  EXPECT_TRUE(element.AcquireDataChanged()) << "The first call must return true.";
  EXPECT_FALSE(element.AcquireDataChanged());
  element.UpdateDefault(engine::white);
  EXPECT_FALSE(element.AcquireDataChanged()) << "The default was white before.";
  // Takes effect because the slot is still empty. The change isn't fetched here, so it is reported
  // together with the red that follows.
  element.UpdateDefault(engine::black);

  slots_->colour.SetValue(red);
  EXPECT_EQ(element.GetValue(), red);
  EXPECT_TRUE(element.AcquireDataChanged());
  // While the node has a value, UpdateDefault does nothing, so the default stays black.
  element.UpdateDefault(engine::white);

  // The element returns to the default that was last accepted. White here would mean that the call
  // above had taken effect while red was shown.
  slots_->colour.Unset();
  EXPECT_EQ(element.GetValue(), engine::black);
  EXPECT_TRUE(element.AcquireDataChanged());
}

// The slot is a member of the node, so the element must stop reading it once the node is
// destroyed. The fixture still holds a reference to the node, and red was set in it, yet the
// element must return black.
TEST_F(DataValueTest, AnElementShowsItsDefaultAfterItsNodeIsDestroyed) {
  OpenSlots();
  const engine::Colour red{1, 0, 0, 1};
  const ElementValue<engine::Colour> element(slots_, slots_->colour, engine::black);
  slots_->colour.SetValue(red);
  EXPECT_EQ(element.GetValue(), red);
  container_->Unload();
  // Gives the unloading some frames to finish before the element is read again.
  RunFrames(3);
  EXPECT_EQ(element.GetValue(), engine::black);
}

}  // namespace DataValueTests
}  // namespace Brumbold::Ui
