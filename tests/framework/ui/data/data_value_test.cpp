#include "framework/ui/data/data_value.h"

#include <cmath>

#include "engine/assets/instantiate.h"
#include "framework/ui/data/element_value.h"
#include "framework/ui/data/text_value_nodes.h"
#include "framework/ui/data/ui_data_storage_node_localised_colour_value.h"
#include "framework/ui/data/value_nodes.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace DataValueTests {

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
ENGINE_REGISTER_TYPE(TestSlots);

// Records each event of a slot as one word.
template <typename T>
class Listener {
 public:
  explicit Listener(DataValue<T>& slot) {
    slot.OnAssigned().Add([this](const T&, const T&) { events += "assigned "; });
    slot.OnChanged().Add([this](const T&, const T&) { events += "changed "; });
    slot.OnSet().Add([this](const T&) { events += "set "; });
    slot.OnUnset().Add([this] { events += "unset "; });
  }

  std::string Take() { return std::exchange(events, {}); }

  std::string events;
};

class DataValueTest : public tests::UiDataFixture {
 protected:
  void OpenSlots() {
    OpenPanel(R"([
        { "key": "UiDataStorageNodeIntegerValue", "value": [
            { "identifier": "Seven", "value": 7 } ] },
        { "key": "UiDataStorageNodeSdfTextFontStyleValue", "value": [
            { "identifier": "Strong", "value": "Bold, Italic" } ] },
        { "key": "TestSlots", "value": [
            { "identifier": "Slots", "number": { "reference": "#Seven", "value": 5 },
              "text": "loc_play", "style": { "reference": "#Strong" },
              "shaders": [ { "shaderName": "_Glow", "value": 0.5 } ] } ] } ])");
    slots_ = Find<TestSlots>("Slots");
    seven_ = Find<UiDataStorageNodeIntegerValue>("Seven");
  }

  engine::Ref<TestSlots> slots_;
  engine::Ref<UiDataStorageNodeIntegerValue> seven_;
};

TEST_F(DataValueTest, PrefersCodeOverTheNodeOverTheConstant) {
  OpenSlots();
  DataValue<int>& number = slots_->number;
  EXPECT_EQ(number.GetValue(), 7);
  seven_->used = false;
  EXPECT_EQ(number.GetValue(), 5);
  seven_->Override(8);
  EXPECT_EQ(number.GetValue(), 8);
  seven_->CancelOverride();
  EXPECT_EQ(number.GetValue(), 5);
  seven_->used = true;
  EXPECT_EQ(seven_->GetAssignedValue(), 7);

  number.SetValue(3);
  EXPECT_EQ(number.GetValue(), 3);
  number.Unset();
  EXPECT_EQ(number.GetValue(), 7);

  EXPECT_EQ(static_cast<int>(slots_->style.GetValue()), 3);
  EXPECT_FALSE(slots_->colour.IsAssigned());
  EXPECT_THROW(slots_->colour.GetValue(), engine::InvalidOperationError);
  EXPECT_EQ(slots_->shaders.at(0).GetShaderName(), "_Glow");
  EXPECT_EQ(slots_->shaders.at(0).GetValue(), 0.5f);
}

TEST_F(DataValueTest, ReportsValuesSetByCode) {
  DataValue<bool> flag;
  Listener listener(flag);
  EXPECT_TRUE(flag.AcquireChanged());
  flag.Unset();
  EXPECT_EQ(listener.Take(), "");
  flag.SetValue(false);
  EXPECT_EQ(listener.Take(), "assigned set ");
  EXPECT_FALSE(flag.AcquireChanged());
  flag.SetValue(true);
  flag.SetValue(true);
  EXPECT_EQ(listener.Take(), "assigned changed assigned ");
  EXPECT_TRUE(flag.AcquireChanged());
  EXPECT_FALSE(flag.AcquireChanged());
  flag.Unset();
  EXPECT_EQ(listener.Take(), "assigned changed unset ");
}

TEST_F(DataValueTest, DetectsRealChangesOfEachType) {
  DataValue<float> number;
  number.SetValue(NAN);
  EXPECT_TRUE(number.AcquireChanged());
  number.SetValue(NAN);
  EXPECT_FALSE(number.AcquireChanged());

  // An empty text counts as a value.
  DataValue<std::string> text;
  Listener textListener(text);
  text.SetEmpty();
  text.SetEmpty();
  EXPECT_EQ(textListener.Take(), "assigned changed set assigned ");

  LocalisationValue translated;
  Listener translatedListener(translated);
  translated.SetValue("loc_a");
  translated.SetValue("loc_b");
  EXPECT_EQ(translatedListener.Take(), "assigned set assigned ");
  EXPECT_EQ(translated.GetValue()->GetKey(), "loc_b");
}

TEST_F(DataValueTest, ClonesStartWithTheAuthoredValues) {
  OpenSlots();
  slots_->number.SetValue(3);
  EXPECT_TRUE(slots_->number.AcquireChanged());
  Listener listener(slots_->number);

  const engine::Ref<TestSlots> clone = engine::InstantiateAs(slots_);
  EXPECT_EQ(clone->number.GetValue(), 7);
  EXPECT_TRUE(clone->number.AcquireChanged());
  clone->number.SetValue(1);
  EXPECT_EQ(listener.Take(), "");
  // Each node has its own translated text.
  EXPECT_EQ(clone->text.GetValue()->GetKey(), "loc_play");
  EXPECT_NE(clone->text.GetValue(), slots_->text.GetValue());

  clone->number.Unset();
  const engine::Ref<UiDataStorageNodeIntegerValue> otherSeven = engine::InstantiateAs(seven_);
  otherSeven->value = 70;
  ReferenceMap map;
  clone->number.RemapReference(map);
  EXPECT_EQ(clone->number.GetValue(), 7);
  map.AddMapping(seven_, otherSeven);
  clone->number.RemapReference(map);
  EXPECT_EQ(clone->number.GetValue(), 70);
  EXPECT_EQ(slots_->number.GetReference(), seven_);
  EXPECT_THROW(map.AddMapping(seven_, otherSeven), engine::DuplicateKeyError);
}

TEST_F(DataValueTest, ReadsBackSerialisedSlots) {
  OpenSlots();
  engine::JsonContext context;
  EXPECT_EQ(engine::WriteValue(slots_->text, context), "loc_play");
  EXPECT_TRUE(engine::WriteValue(slots_->colour, context).is_null());
  const engine::Json shaders = engine::WriteValue(slots_->shaders, context);
  std::vector<DataValueTypes::FloatShaderValue> read;
  engine::ReadValue(read, shaders, context);
  EXPECT_EQ(read.at(0).GetShaderName(), "_Glow");
  EXPECT_EQ(read.at(0).GetValue(), 0.5f);
  EXPECT_THROW(engine::ReadValue(slots_->number, {{"valu", 3}}, context), engine::FormatError);
}

TEST_F(DataValueTest, SharedTextsFollowTheLanguage) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeLocalisationValue", "value": [
          { "identifier": "Title", "value": "loc_title" } ] },
      { "key": "UiDataStorageNodeConstantStringValue", "value": [
          { "identifier": "Version", "value": "Version" } ] } ])");
  const auto title = Find<UiDataStorageNodeLocalisationValue>("Title");
  EXPECT_EQ(title->GetAssignedText(), "en:loc_title");
  manager_->ChangeLanguage("fr");
  EXPECT_EQ(title->GetAssignedText(), "fr:loc_title");
  EXPECT_EQ(title->GetSubstitutionIdentifier(), "Title");

  engine::GetService<engine::ApplicationFacts>().version = "1.2";
  EXPECT_EQ(Find<UiDataStorageNodeConstantStringValue>("Version")->GetAssignedText().substr(0, 3),
            "1.2");
}

TEST_F(DataValueTest, ColoursFollowTheLanguage) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeColourValue", "value": [
          { "identifier": "Spare", "value": [0, 1, 0, 1] } ] },
      { "key": "UiDataStorageNodeLocalisedColourValue", "value": [
          { "identifier": "Title", "value": [0, 0, 0, 1], "reference": "#Spare", "entryList": [
              { "language": "EN", "value": [1, 0, 0, 1], "used": true },
              { "language": "en", "value": [0, 0, 1, 1], "used": true },
              { "language": "fr", "value": [1, 1, 1, 1] } ] } ] } ])");
  const auto title = Find<UiDataStorageNodeLocalisedColourValue>("Title");
  const auto spare = Find<UiDataStorageNodeColourValue>("Spare");
  const engine::Colour blue{0, 0, 1, 1};
  const engine::Colour green{0, 1, 0, 1};
  const engine::Colour red{1, 0, 0, 1};

  EXPECT_EQ(title->GetValue(), blue);
  title->Override(red);
  EXPECT_EQ(title->GetValue(), blue);
  EXPECT_EQ(title->GetAssignedValue(), red);

  manager_->ChangeLanguage("fr");
  EXPECT_FALSE(title->IsAssigned());
  EXPECT_EQ(title->GetValue(), green);

  manager_->ChangeLanguage("de");
  EXPECT_TRUE(title->IsAssigned());
  spare->used = false;
  EXPECT_FALSE(title->IsAssigned());
  EXPECT_EQ(title->GetValue(), red);
  title->CancelOverride();
  EXPECT_EQ(title->GetValue(), engine::black);
}

TEST_F(DataValueTest, ElementsKeepTheirAuthoredLookWithoutAValue) {
  OpenSlots();
  const engine::Colour red{1, 0, 0, 1};
  ElementValue<engine::Colour> element(slots_, slots_->colour, engine::white);
  EXPECT_TRUE(element.AcquireDataChanged());
  EXPECT_FALSE(element.AcquireDataChanged());
  EXPECT_EQ(element.GetValue(), engine::white);
  element.UpdateDefault(engine::white);
  EXPECT_FALSE(element.AcquireDataChanged());
  element.UpdateDefault(engine::black);

  slots_->colour.SetValue(red);
  EXPECT_EQ(element.GetValue(), red);
  EXPECT_TRUE(element.AcquireDataChanged());
  element.UpdateDefault(engine::white);
  slots_->colour.Unset();
  EXPECT_EQ(element.GetValue(), engine::black);
  EXPECT_TRUE(element.AcquireDataChanged());

  slots_->colour.SetValue(red);
  container_->Unload();
  RunFrames(3);
  EXPECT_EQ(element.GetValue(), engine::black);
}

}  // namespace DataValueTests
}  // namespace Brumbold::Ui
