/*
 * Checks the selector nodes, which hold a state as a string, an enumeration value, an index or a
 * set of flags. Setting a state through the typed methods raises StateSetAction, which the fixture
 * counts for the selectors it creates. The end of a state takes a separate path: OnStateComplete
 * gets the state's name, calls the handlers and plays the sound that belongs to it. Tests create
 * selectors directly or open a panel when they need values from a data file, references or sounds.
 */
#include "framework/ui/data/selector_nodes.h"

#include "framework/ui/data/ui_data_storage_node_selector_animation_enumeration.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace SelectorNodesTests {

// Plays `clip` when its state TopLeft is complete.
class TestDoor final : public UiDataStorageNodeSelectorAnimationEnumeration<Quadrant> {
 public:
  ENGINE_BASES(TestDoor, UiDataStorageNodeSelectorAnimationEnumeration<Quadrant>);

  // Reads `clip` at the time of the call, so a test can assign it after the node was created.
  // States without an entry here stay silent.
  std::vector<BaseAudio> GetBaseAudioTriggers() const override {
    return {{SelectorPhase::Complete, clip, Quadrant::TopLeft}};
  }

  engine::Ref<UiDataStorageNodeAudioClip> clip;
};
// Lets a panel create the door by the key "TestDoor".
ENGINE_REGISTER_TYPE(TestDoor);

using ButtonId = NavigationBarButtonId;
using Names = std::vector<std::string>;

// Works on the numbers behind the flags. The result is often a value without a name of its own,
// such as Rate | Leaderboards.
ButtonId operator|(ButtonId left, ButtonId right) {
  return static_cast<ButtonId>(static_cast<int>(left) | static_cast<int>(right));
}

class SelectorNodesTest : public tests::UiDataFixture {
 protected:
  // All selectors created here share one count, so a test with several of them sees the sum.
  // Selectors from a panel aren't counted.
  template <typename TSelector>
  engine::Ref<TSelector> Create() {
    const auto selector = engine::CreateDataAsset<TSelector>();
    selector->StateSetAction().Add([this] { ++setCount_; });
    return selector;
  }
  // Returns how often selectors have reported a new state since the last call.
  int TakeSetCount() { return std::exchange(setCount_, 0); }

  // Returns the message of the exception, or an empty text if there was none.
  static std::string TrySetStateString(UiDataStorageNodeSelector& selector) {
    // An empty result can mean that the string was accepted or that it was ignored, so the caller
    // must also compare the state. Exceptions of other types aren't caught and make the test fail.
    try {
      selector.SetCurrentStateString("On");
    } catch (const engine::InvalidOperationError& error) {
      return error.what();
    }
    return {};
  }

  int setCount_ = 0;
};

TEST_F(SelectorNodesTest, OnlyGenericSelectorsAcceptAStateString) {
  struct Case {
    engine::Ref<UiDataStorageNodeSelector> selector;
    std::string state;
    std::string errorMessage;
  };
  const std::string useCurrentState = "Set the state with 'CurrentState'";
  // Some selectors ignore the string instead of throwing an exception.
  const std::string noError;
  // Each case has a new selector, the string for its initial state and the message expected when
  // the string is refused.
  const std::vector<Case> cases = {
      {Create<UiDataStorageNodeSelectorToggle>(), "On", useCurrentState},
      {Create<UiDataStorageNodeSelectorQuadrant>(), "BottomLeft", useCurrentState},
      {Create<UiDataStorageNodeSelectorNotch>(), "None", "The Notch value cannot be set"},
      {Create<UiDataStorageNodeSelectorIndex>(), "0", "Set the index with index.Value"},
      {Create<UiDataStorageNodeSelectorNavigationBarBitmask>(), "",
       "Set the state with 'AddState() or RemoveState()'"},
      {Create<UiDataStorageNodeSelectorDevice>(), "Android", noError}};
  // The state is compared before and after the attempt, because the selector that ignores the
  // string gives no message.
  for (const Case& tested : cases) {
    EXPECT_EQ(tested.selector->GetCurrentStateString(), tested.state);
    EXPECT_EQ(TrySetStateString(*tested.selector), tested.errorMessage);
    EXPECT_EQ(tested.selector->GetCurrentStateString(), tested.state) << "It must not change.";
  }

  const auto generic = Create<UiDataStorageNodeSelectorGeneric>();
  generic->SetCurrentStateString("anything");
  EXPECT_EQ(generic->GetCurrentStateString(), "anything");
  // The count also includes the selectors of the cases above, so it shows that none of their
  // attempts raised the action either.
  EXPECT_EQ(TakeSetCount(), 0) << "SetCurrentStateString must not raise StateSetAction.";
}

TEST_F(SelectorNodesTest, EnumSelectorsReportEveryAssignment) {
  const auto toggle = Create<UiDataStorageNodeSelectorToggle>();
  // The toggle starts as On, so the next line sets a state that it already has.
  EXPECT_TRUE(toggle->GetCurrentBooleanState());
  toggle->SetCurrentBooleanState(true);
  EXPECT_EQ(TakeSetCount(), 1) << "It must even report that the same state was set again.";
  toggle->SetCurrentBooleanState(false);
  EXPECT_EQ(TakeSetCount(), 1);
  EXPECT_EQ(toggle->GetCurrentStateString(), "Off");
}

// Upper and lower case matter. A wrong name throws here, while a flag selector returns None for a
// name it doesn't know.
TEST_F(SelectorNodesTest, EnumSelectorsParseTheExactNamesOfTheirStates) {
  const auto toggle = Create<UiDataStorageNodeSelectorToggle>();
  EXPECT_EQ(toggle->GetStateStringList(), Names({"On", "Off"}));
  EXPECT_EQ(toggle->GetState("Off"), ToggleState::Off);
  EXPECT_THROW(toggle->GetState("off"), engine::ArgumentError);
}

// The list of names ends at 31, but the slot isn't checked against it: 40 is kept as it is. Code
// that uses the index must not take 31 for its upper limit.
TEST_F(SelectorNodesTest, AnIndexMayBeHigherThanAnEditorOffers) {
  const auto selector = Create<UiDataStorageNodeSelectorIndex>();
  EXPECT_EQ(selector->GetStateStringList().back(), "31");
  selector->index.SetValue(40);
  EXPECT_EQ(selector->GetCurrentStateString(), "40");
}

// Unlike an enumeration selector, a flag selector raises the action only if a flag really changes,
// and the returned bool says whether one did. ClearState is the exception.
TEST_F(SelectorNodesTest, FlagSelectorsReportChanges) {
  const auto bar = Create<UiDataStorageNodeSelectorNavigationBarBitmask>();
  EXPECT_TRUE(bar->SetState(ButtonId::Rate));
  EXPECT_TRUE(bar->SetState(ButtonId::Leaderboards));
  EXPECT_EQ(TakeSetCount(), 2);

  EXPECT_FALSE(bar->SetState(ButtonId::Rate)) << "This flag is already set.";
  EXPECT_FALSE(bar->SetState(ButtonId::None));
  EXPECT_FALSE(bar->UnsetState(ButtonId::Like)) << "This flag is not set.";
  EXPECT_EQ(TakeSetCount(), 0);

  bar->ClearState();
  EXPECT_TRUE(bar->IsStateEmpty());
  // The set is already empty, and this second call still counts.
  bar->ClearState();
  EXPECT_EQ(TakeSetCount(), 2) << "ClearState must always report a change.";
}

TEST_F(SelectorNodesTest, FlagSelectorsNameTheirFlagsFromTheLowestBit) {
  const auto bar = Create<UiDataStorageNodeSelectorNavigationBarBitmask>();
  bar->SetState(ButtonId::Rate | ButtonId::Leaderboards);
  EXPECT_EQ(bar->GetCurrentStateString(), "Leaderboards,Rate");
  // The enumeration has no name for this flag, which is lower than the other two.
  constexpr auto unnamedFlag = static_cast<ButtonId>(2);
  // The flag is set last but named first, because the text follows the bits and not the order of
  // the calls. Without a name, it appears as its number.
  bar->SetState(unnamedFlag);
  EXPECT_EQ(bar->GetCurrentStateString(), "2,Leaderboards,Rate");
}

TEST_F(SelectorNodesTest, FlagSelectorsParseTheNamesOfFlags) {
  const auto bar = Create<UiDataStorageNodeSelectorNavigationBarBitmask>();
  // The names are separated by commas, as in the text of GetCurrentStateString, so such a text can
  // be parsed again.
  EXPECT_EQ(bar->GetState("Like,Rate"), ButtonId::Like | ButtonId::Rate);
  EXPECT_EQ(bar->GetState("Nothing"), ButtonId::None) << "There is no flag with this name.";
}

TEST_F(SelectorNodesTest, FlagSelectorsCheckWhetherAllGivenFlagsAreSet) {
  const auto bar = Create<UiDataStorageNodeSelectorNavigationBarBitmask>();
  bar->SetState(ButtonId::Leaderboards);
  EXPECT_TRUE(bar->HasState(ButtonId::Leaderboards));
  // One flag of two isn't enough: Leaderboards is set, but Like is missing.
  EXPECT_FALSE(bar->HasState(ButtonId::Leaderboards | ButtonId::Like));
  EXPECT_TRUE(bar->HasState(ButtonId::None)) << "No flags are given, so none is missing.";
}

TEST_F(SelectorNodesTest, FlagSelectorsRejectTheSignBit) {
  const auto bar = Create<UiDataStorageNodeSelectorNavigationBarBitmask>();
  // In an int of 32 bits, this is the sign bit, and the value is the negative number -2147483648.
  constexpr auto highestBit = static_cast<ButtonId>(1 << 31);
  EXPECT_THROW(bar->SetState(highestBit), engine::OverflowError);
}

TEST_F(SelectorNodesTest, ClonesKeepTheAuthoredStateAndReferToEachOther) {
  // The toggle refers to a node that comes after it, so the order of the entries in a panel
  // doesn't restrict references.
  OpenPanel(R"([
      { "key": "UiDataStorageNodeSelectorToggle", "value": [
          { "identifier": "toggle", "state": "Off", "referenceList": [ "#bar" ] } ] },
      { "key": "UiDataStorageNodeSelectorNavigationBarBitmask", "value": [
          { "identifier": "bar", "bitmask": "Rate, Like" } ] } ])");
  const auto toggle = Find<UiDataStorageNodeSelectorToggle>("toggle");
  const auto bar = Find<UiDataStorageNodeSelectorNavigationBarBitmask>("bar");
  EXPECT_FALSE(toggle->GetCurrentBooleanState());
  // The file lists Rate first, but the text again starts with the lowest bit.
  EXPECT_EQ(bar->GetCurrentStateString(), "Like,Rate");

  // Clone both selectors. The map tells the cloned toggle which node replaces the original bar.
  const std::string noCustomIdentifier;
  ReferenceMap map;
  const auto clonedBar = container_->AddNode(map, bar, noCustomIdentifier);
  // Must come before RemapReferences, which finds the new node through this entry. Without it, the
  // cloned toggle would still refer to the original bar.
  map.AddMapping(bar, clonedBar);
  const auto clonedToggle = container_->AddNode(map, toggle, noCustomIdentifier);
  clonedToggle->RemapReferences(map);
  EXPECT_EQ(clonedToggle->GetCurrentState(), ToggleState::Off);
  EXPECT_EQ(clonedToggle->referenceList.at(0), clonedBar);
  EXPECT_EQ(toggle->referenceList.at(0), bar) << "The original must not change.";
}

// The returned value decides whether a handler stays registered. Removing "once" during the first
// round must not skip "always", which comes after it.
TEST_F(SelectorNodesTest, AHandlerOfCompleteStatesCanStopAfterItsFirstCall) {
  const auto door = Create<TestDoor>();
  Names calls;
  door->AddStateCompleteAction([&calls](Quadrant) {
    calls.push_back("once");
    return UiDataStorageNode::ActionState::Stop;
  });
  door->AddStateCompleteAction([&calls](Quadrant) {
    calls.push_back("always");
    return UiDataStorageNode::ActionState::Continue;
  });
  door->OnStateComplete("BottomLeft");
  EXPECT_EQ(calls, Names({"once", "always"}));
  // The clip was never set here, so a state whose sound has no clip must also complete without an
  // error.
  door->OnStateComplete("TopLeft");
  EXPECT_EQ(calls, Names({"once", "always", "always"}));
}

TEST_F(SelectorNodesTest, PlaysTheSoundOfACompleteState) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeAudioClip", "value": [
          { "identifier": "bang", "audioClipProperties": { "clipName": "bang" } } ] },
      { "key": "TestDoor", "value": [ { "identifier": "door" } ] } ])");
  const auto door = Find<TestDoor>("door");
  // The entry for the door has only an identifier, so the clip is assigned by code before a state
  // completes.
  door->clip = Find<UiDataStorageNodeAudioClip>("bang");
  door->OnStateComplete("BottomLeft");
  EXPECT_TRUE(manager_->clips.empty()) << "Only TopLeft has a sound.";
  door->OnStateComplete("TopLeft");
  // The test's manager records the names of the clips. A single entry shows that the sound was
  // played exactly once.
  EXPECT_EQ(manager_->clips, Names({"bang"}));
  EXPECT_EQ(door->clip->audioClipProperties->spatialBlend, 0) << "It must be a 2D sound.";
}

}  // namespace SelectorNodesTests
}  // namespace Brumbold::Ui
