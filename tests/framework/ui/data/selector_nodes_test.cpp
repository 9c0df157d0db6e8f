#include "framework/ui/data/selector_nodes.h"

#include "framework/ui/data/ui_data_storage_node_selector_animation_enumeration.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace SelectorNodesTests {

class TestDoor final : public UiDataStorageNodeSelectorAnimationEnumeration<Quadrant> {
 public:
  ENGINE_BASES(TestDoor, UiDataStorageNodeSelectorAnimationEnumeration<Quadrant>);

  std::vector<BaseAudio> GetBaseAudioTriggers() const override {
    return {{SelectorPhase::Complete, clip, Quadrant::TopLeft}};
  }

  engine::Ref<UiDataStorageNodeAudioClip> clip;
};
ENGINE_REGISTER_TYPE(TestDoor);

class SelectorNodesTest : public tests::UiDataFixture {
 protected:
  template <typename TSelector>
  engine::Ref<TSelector> Create() {
    const auto selector = engine::CreateDataAsset<TSelector>();
    selector->StateSetAction().Add([this] { ++setCount_; });
    return selector;
  }
  int TakeSetCount() { return std::exchange(setCount_, 0); }

  static std::string GetErrorMessage(UiDataStorageNodeSelector& selector) {
    try {
      selector.SetCurrentStateString("On");
    } catch (const engine::InvalidOperationError& error) {
      return error.what();
    }
    return {};
  }

  int setCount_ = 0;
};

TEST_F(SelectorNodesTest, RefusesStateStringsForTypedSelectors) {
  struct Case {
    engine::Ref<UiDataStorageNodeSelector> selector;
    std::string state;
    std::string errorMessage;
  };
  const std::string useCurrentState = "Set the state with 'CurrentState'";
  const std::vector<Case> cases = {
      {Create<UiDataStorageNodeSelectorToggle>(), "On", useCurrentState},
      {Create<UiDataStorageNodeSelectorQuadrant>(), "BottomLeft", useCurrentState},
      {Create<UiDataStorageNodeSelectorNotch>(), "None", "The Notch value cannot be set"},
      {Create<UiDataStorageNodeSelectorIndex>(), "0", "Set the index with index.Value"},
      {Create<UiDataStorageNodeSelectorNavigationBarBitmask>(), "",
       "Set the state with 'AddState() or RemoveState()'"},
      {Create<UiDataStorageNodeSelectorDevice>(), "Android", ""}};
  for (const Case& tested : cases) {
    EXPECT_EQ(tested.selector->GetCurrentStateString(), tested.state);
    EXPECT_EQ(GetErrorMessage(*tested.selector), tested.errorMessage);
    EXPECT_EQ(tested.selector->GetCurrentStateString(), tested.state);
  }
  const auto generic = Create<UiDataStorageNodeSelectorGeneric>();
  generic->SetCurrentStateString("anything");
  EXPECT_EQ(generic->GetCurrentStateString(), "anything");
  EXPECT_EQ(TakeSetCount(), 0);
}

TEST_F(SelectorNodesTest, EnumSelectorsReportEveryAssignment) {
  const auto toggle = Create<UiDataStorageNodeSelectorToggle>();
  toggle->SetCurrentBooleanState(true);
  EXPECT_EQ(TakeSetCount(), 1);
  toggle->SetCurrentBooleanState(false);
  EXPECT_EQ(toggle->GetCurrentStateString(), "Off");
  EXPECT_EQ(toggle->GetState("Off"), ToggleState::Off);
  EXPECT_THROW(toggle->GetState("off"), engine::ArgumentError);
  EXPECT_EQ(toggle->GetStateStringList(), std::vector<std::string>({"On", "Off"}));

  const auto index = Create<UiDataStorageNodeSelectorIndex>();
  index->index.SetValue(40);
  EXPECT_EQ(index->GetCurrentStateString(), "40");
}

TEST_F(SelectorNodesTest, FlagSelectorsReportChanges) {
  using ButtonId = NavigationBarButtonId;
  const auto bar = Create<UiDataStorageNodeSelectorNavigationBarBitmask>();
  EXPECT_TRUE(bar->SetState(ButtonId::Rate));
  EXPECT_TRUE(bar->SetState(ButtonId::Leaderboards));
  EXPECT_FALSE(bar->SetState(ButtonId::Rate));
  EXPECT_FALSE(bar->SetState(ButtonId::None));
  EXPECT_EQ(TakeSetCount(), 2);
  EXPECT_EQ(bar->GetCurrentStateString(), "Leaderboards,Rate");
  bar->SetState(static_cast<ButtonId>(2), true);
  EXPECT_EQ(bar->GetCurrentStateString(), "2,Leaderboards,Rate");
  EXPECT_TRUE(bar->HasState(ButtonId::None));
  EXPECT_FALSE(bar->HasState(static_cast<ButtonId>(4 | 8)));
  EXPECT_EQ(bar->GetState("Like,Rate"), static_cast<ButtonId>(8 | 32));
  EXPECT_EQ(bar->GetState("Nothing"), ButtonId::None);
  EXPECT_FALSE(bar->UnsetState(ButtonId::Like));
  TakeSetCount();
  bar->ClearState();
  bar->ClearState();
  EXPECT_EQ(TakeSetCount(), 2);
  EXPECT_TRUE(bar->IsStateEmpty());
  EXPECT_THROW(bar->SetState(static_cast<ButtonId>(1 << 31)), engine::OverflowError);
}

TEST_F(SelectorNodesTest, ReadsItsAuthoredState) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeSelectorToggle", "value": [
          { "identifier": "toggle", "state": "Off", "referenceList": [ "#bar" ] } ] },
      { "key": "UiDataStorageNodeSelectorNavigationBarBitmask", "value": [
          { "identifier": "bar", "bitmask": "Rate, Like" } ] } ])");
  const auto toggle = Find<UiDataStorageNodeSelectorToggle>("toggle");
  const auto bar = Find<UiDataStorageNodeSelectorNavigationBarBitmask>("bar");
  EXPECT_FALSE(toggle->GetCurrentBooleanState());
  EXPECT_EQ(bar->GetCurrentStateString(), "Like,Rate");

  ReferenceMap map;
  const auto otherBar = container_->AddNode(map, bar, "");
  map.AddMapping(bar, otherBar);
  const auto otherToggle = container_->AddNode(map, toggle, "");
  otherToggle->RemapReferences(map);
  EXPECT_EQ(otherToggle->GetCurrentState(), ToggleState::Off);
  EXPECT_EQ(otherToggle->referenceList.at(0), otherBar);
  EXPECT_EQ(toggle->referenceList.at(0), bar);
}

TEST_F(SelectorNodesTest, CallsHandlersWhenAStateIsComplete) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeAudioClip", "value": [
          { "identifier": "bang", "audioClipProperties": { "clipName": "bang" } } ] },
      { "key": "TestDoor", "value": [ { "identifier": "door" } ] } ])");
  const auto door = Find<TestDoor>("door");
  door->clip = Find<UiDataStorageNodeAudioClip>("bang");
  std::string calls;
  door->AddStateCompleteAction([&](Quadrant) {
    calls += "once ";
    return UiDataStorageNode::ActionState::Stop;
  });
  door->AddStateCompleteAction([&](Quadrant) {
    calls += "always ";
    return UiDataStorageNode::ActionState::Continue;
  });
  door->OnStateComplete("BottomLeft");
  EXPECT_TRUE(manager_->clips.empty());
  door->OnStateComplete("TopLeft");
  EXPECT_EQ(calls, "once always always ");
  EXPECT_EQ(manager_->clips, std::vector<std::string>({"bang"}));
  EXPECT_EQ(door->clip->audioClipProperties->spatialBlend, 0);
}

}  // namespace SelectorNodesTests
}  // namespace Brumbold::Ui
