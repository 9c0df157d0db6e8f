/*
 * Checks how a panel stores, clones, removes and shuts down its nodes, and how cells, lists, list
 * orders and animations behave on their own. Panel tests open a JSON panel, look nodes up by
 * identifier, change the storage through container_ and then compare names, references and the
 * static instance count of a small linked node. The list and order tests need no panel and create
 * their nodes directly. The animation tests share one panel and advance it frame by frame, so
 * their expected values depend on the manager's deltaTime. The order of calls matters: a panel is
 * shut down before it is unloaded.
 */
#include "framework/ui/data/ui_data_storage_asset.h"

#include <set>

#include "framework/ui/data/ui_data_storage_node_animate.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "framework/ui/data/ui_data_storage_node_list.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace UiDataStorageAssetTests {

// Counts its initialised instances.
class TestLink final : public UiDataStorageNode {
 public:
  // Describing next lets a panel's JSON set it: "next": "#b" makes the node refer to the node b.
  static void Describe(engine::TypeBuilder<TestLink>& type) {
    type.Base<UiDataStorageNode>();
    ENGINE_MEMBERS(TestLink, next);
  }
  // Each initialised node, template or clone, adds one here and takes it away in OnShutdown. A
  // node that missed its shutdown, or had two, would therefore show up as a wrong count.
  void OnInitialise(const engine::Ref<UiDataStorageNode>& original) override {
    UiDataStorageNode::OnInitialise(original);
    ++instanceCount;
  }
  void OnShutdown() override {
    --instanceCount;
    UiDataStorageNode::OnShutdown();
  }
  // A fresh clone still refers to the original's target. TryRemap swaps that target for its clone
  // if the map has one and otherwise leaves it, so a link to a node outside the cloned cell stays
  // as it is.
  void RemapReferences(const ReferenceMap& referenceMap) override {
    UiDataStorageNode::RemapReferences(referenceMap);
    referenceMap.TryRemap(next);
  }

  // Shared by all nodes of this class and kept between tests in one process, so the fixture has to
  // reset it.
  inline static int instanceCount = 0;
  engine::Ref<TestLink> next;
};
// The registration makes the class known by name, which the "TestLink" keys in the panels rely on.
ENGINE_REGISTER_TYPE(TestLink);

using Names = std::vector<std::string>;

class UiDataStorageAssetTest : public tests::UiDataFixture {
 protected:
  // Runs before any test body, and before a derived fixture's constructor opens its panel, so the
  // count starts at 0 for the nodes of that panel.
  UiDataStorageAssetTest() { TestLink::instanceCount = 0; }

  // Returns the names in storage order, so a comparison also proves where a clone was inserted. A
  // clone's name carries its custom identifier in brackets, such as "score[1]".
  Names GetNames() const {
    Names names;
    for (const engine::Ref<UiDataStorageNode>& node : container_->GetUiDataStorage()) {
      names.push_back(node->GetDisplayName(0, {}));
    }
    return names;
  }

  // Passed to each AddNode call of a test. The tests add no entries to it themselves.
  ReferenceMap map_;
};

TEST_F(UiDataStorageAssetTest, StoresClonesNextToTheirTemplate) {
  OpenPanel(R"([
      { "key": "TestLink", "value": [ { "identifier": "score" } ] },
      { "key": "UiDataStorageNodeCell", "value": [ { "identifier": "row" } ] } ])");
  const auto score = Find<TestLink>("score");
  const auto first = container_->AddNode(map_, score, "1");
  // The second clone goes behind the first one, not directly behind the template. Both stay in
  // front of "row", which belongs to another class.
  container_->AddNode(map_, score, "2");
  EXPECT_EQ(GetNames(), Names({"score", "score[1]", "score[2]", "row"}));
  // The template counts too: 1 + 2 clones = 3. The cell "row" is of another class and is not
  // counted.
  EXPECT_EQ(TestLink::instanceCount, 3);

  container_->RemoveNode(engine::TypeOf<TestLink>(), first);
  EXPECT_EQ(GetNames(), Names({"score", "score[2]", "row"}));
  EXPECT_EQ(TestLink::instanceCount, 2);
  // The shutdown is visible at once in the count, but the reference is only checked after a frame
  // has passed.
  RunFrames(1);
  EXPECT_FALSE(first) << "The removed clone must be destroyed.";
}

TEST_F(UiDataStorageAssetTest, RemovingANodeOfAMissingClassThrows) {
  OpenPanel(R"([ { "key": "TestLink", "value": [ { "identifier": "score" } ] } ])");
  // The node does exist in the panel. The call fails because the search goes by the class that is
  // passed in, and the panel stores nothing under that class.
  EXPECT_THROW(
      container_->RemoveNode(engine::TypeOf<UiDataStorageNodeList>(), Find<TestLink>("score")),
      engine::KeyNotFoundError)
      << "The panel has no lists.";
}

TEST_F(UiDataStorageAssetTest, ShutsDownItsNodesAndTheirClones) {
  OpenPanel(R"([ { "key": "TestLink", "value": [ { "identifier": "score" } ] } ])");
  container_->AddNode(map_, Find<TestLink>("score"), "1");
  EXPECT_EQ(TestLink::instanceCount, 2);
  // One call has to reach both the template and the clone, taking the count from 2 to 0, and also
  // detach the container from its manager.
  container_->Shutdown();
  EXPECT_EQ(TestLink::instanceCount, 0);
  EXPECT_FALSE(container_->GetManager());
}

TEST_F(UiDataStorageAssetTest, ReopensInItsAuthoredState) {
  OpenPanel(R"([ { "key": "TestLink", "value": [ { "identifier": "score" } ] } ])");
  const auto score = Find<TestLink>("score");
  // Change a node and add another one. Neither must be left when the panel opens again.
  score->next = score;
  container_->AddNode(map_, score, "1");
  // Shutdown comes first, because it ends the nodes' work while they still exist. Unload then
  // destroys them, which is why score is empty afterwards.
  container_->Shutdown();
  container_->Unload();
  // A second call must do nothing.
  container_->Unload();
  EXPECT_FALSE(score);
  RunFrames(3);

  OpenPanel(R"([ { "key": "TestLink", "value": [ { "identifier": "score" } ] } ])");
  // The single name shows that the clone is gone. The empty next below shows that the template was
  // read afresh and did not keep its changed field.
  EXPECT_EQ(GetNames(), Names({"score"}));
  EXPECT_FALSE(Find<TestLink>("score")->next);
}

TEST_F(UiDataStorageAssetTest, ClonesAndRemovesACellWithItsComponents) {
  OpenPanel(R"([
      { "key": "TestLink", "value": [
          { "identifier": "a", "next": "#b" }, { "identifier": "b", "next": "#outside" },
          { "identifier": "outside" } ] },
      { "key": "UiDataStorageNodeCell", "value": [
          { "identifier": "row", "components": [ "#a", "#b" ] } ] } ])");
  const auto a = Find<TestLink>("a");
  const auto b = Find<TestLink>("b");
  EXPECT_EQ(TestLink::instanceCount, 3);
  // Cloning the cell also clones the two nodes it lists, so the count goes from 3 to 5. "outside"
  // is only linked to and is not copied.
  const auto clone = container_->AddNode(map_, Find<UiDataStorageNodeCell>("row"), "1");
  EXPECT_EQ(TestLink::instanceCount, 5) << "The clone must contain two new nodes.";
  // FindNode takes a node of the original cell and returns its counterpart in the clone.
  const auto cloneOfA = clone->FindNode(a);
  const auto cloneOfB = clone->FindNode(b);
  ASSERT_TRUE(cloneOfA && cloneOfB);
  EXPECT_NE(cloneOfA, a);
  EXPECT_EQ(cloneOfB->customIdentifier, "1");

  EXPECT_EQ(cloneOfA->next, cloneOfB) << "The clones must refer to each other.";
  EXPECT_EQ(cloneOfB->next, Find<TestLink>("outside")) << "This node is not in the cell.";
  EXPECT_EQ(a->next, b) << "The original must not change.";

  // Removing the cloned cell must also shut down the two nodes that were cloned with it: 5 - 2 =
  // 3.
  container_->RemoveNode(engine::TypeOf<UiDataStorageNodeCell>(), clone);
  EXPECT_EQ(TestLink::instanceCount, 3);
}

TEST_F(UiDataStorageAssetTest, CannotCloneACellThatContainsANodeTwice) {
  OpenPanel(R"([
      { "key": "TestLink", "value": [ { "identifier": "a" } ] },
      { "key": "UiDataStorageNodeCell", "value": [
          { "identifier": "twice", "components": [ "#a", "#a" ] } ] } ])");
  // Each original may have only one clone in a copied cell. The second "#a" would need another
  // entry for the same original, so the call fails instead of replacing the first.
  EXPECT_THROW(container_->AddNode(map_, Find<UiDataStorageNodeCell>("twice"), "1"),
               engine::DuplicateKeyError);
}

TEST_F(UiDataStorageAssetTest, FindsTheComponentsOfACell) {
  const auto first = engine::CreateDataAsset<TestLink>();
  const auto second = engine::CreateDataAsset<TestLink>();
  const auto cell = engine::CreateDataAsset<UiDataStorageNodeCell>();
  cell->components = {first, second};
  // The first match in the order of components wins. If there is no match, the result is an empty
  // reference and not an error.
  EXPECT_EQ(cell->FirstComponent<TestLink>(), first);
  EXPECT_EQ(cell->FindNodes<TestLink>().size(), 2u);
  EXPECT_FALSE(cell->FirstComponent<UiDataStorageNodeList>());
}

TEST_F(UiDataStorageAssetTest, AListReportsEachBatchOfChangesOnce) {
  const auto list = engine::CreateDataAsset<UiDataStorageNodeList>();
  EXPECT_FALSE(list->AcquireModifiedList());
  list->AddNode(engine::CreateDataAsset<TestLink>());
  list->AddNode(engine::CreateDataAsset<TestLink>());
  // Reading the flag also clears it. Two additions therefore give a single true, and the next call
  // returns false until the list changes again.
  EXPECT_TRUE(list->AcquireModifiedList());
  EXPECT_FALSE(list->AcquireModifiedList());
}

TEST_F(UiDataStorageAssetTest, AListReportsChangesOfItsDisabledNodes) {
  const auto list = engine::CreateDataAsset<UiDataStorageNodeList>();
  const auto node = engine::CreateDataAsset<TestLink>();
  // Adding a node in the disabled state already counts as a change of the disable map.
  list->AddNode(node, UiDataStorageNodeList::Element::Disabled);
  EXPECT_TRUE(list->AcquireModifiedDisableMap());
  EXPECT_FALSE(list->DisableNode(node)) << "The node is already disabled.";
  EXPECT_FALSE(list->AcquireModifiedDisableMap());

  // The node must leave the disable map together with the list, or the map would keep an entry for
  // a node that the list no longer has. That removal is reported as a change as well.
  list->RemoveNode(node);
  EXPECT_TRUE(list->AcquireModifiedDisableMap());
  EXPECT_TRUE(list->GetDisabledNodeMap().empty());
}

TEST_F(UiDataStorageAssetTest, AListOrderFollowsItsList) {
  const auto list = engine::CreateDataAsset<UiDataStorageNodeList>();
  const auto order = engine::CreateDataAsset<UiDataStorageNodeListOrder>();
  // The order is attached before the nodes are added, so it receives each addition and removal
  // through the list.
  list->order = order;
  const auto a = engine::CreateDataAsset<TestLink>();
  const auto b = engine::CreateDataAsset<TestLink>();
  const auto c = engine::CreateDataAsset<TestLink>();
  for (const auto& node : {a, b, c}) {
    list->AddNode(node);
  }
  list->RemoveNode(b);
  EXPECT_EQ(list->GetCount(), 2);
  EXPECT_TRUE(order->AcquireModified());
  // Removing b closes the gap: c moves from index 2 to 1. An index of -1 means that the node is
  // not in the order.
  EXPECT_EQ(order->GetIndex(a), 0);
  EXPECT_EQ(order->GetIndex(b), -1) << "The node was removed.";
  EXPECT_EQ(order->GetIndex(c), 1);
}

TEST_F(UiDataStorageAssetTest, AListOrderCanBeSorted) {
  const auto order = engine::CreateDataAsset<UiDataStorageNodeListOrder>();
  const auto a = engine::CreateDataAsset<TestLink>();
  const auto b = engine::CreateDataAsset<TestLink>();
  order->AddNode(a);
  order->AddNode(b);
  EXPECT_EQ(order->GetIndex(a), 0);

  // As in most compare functions, a positive result puts `left` behind `right`.
  const auto putLast = [&a](const auto& left, const auto& /*right*/) { return left == a ? 1 : -1; };
  // The comparison is consistent whichever way round the nodes are passed: (a, b) gives 1 and (b,
  // a) gives -1, so a ends up last.
  order->Sort(putLast);
  EXPECT_EQ(order->GetIndex(b), 0);
  EXPECT_EQ(order->GetIndex(a), 1);
}

TEST_F(UiDataStorageAssetTest, AnInconsistentComparisonLosesNoNodeOfAListOrder) {
  const auto order = engine::CreateDataAsset<UiDataStorageNodeListOrder>();
  const auto a = engine::CreateDataAsset<TestLink>();
  const auto b = engine::CreateDataAsset<TestLink>();
  order->AddNode(a);
  order->AddNode(b);
  // Each node is said to be before the other one, so they may end up in any order.
  order->Sort([](const auto&, const auto&) { return -1; });
  // A lost node would have the index -1, and a duplicated position would leave one element in the
  // set. Only two distinct valid positions give {0, 1}.
  EXPECT_EQ(std::set({order->GetIndex(a), order->GetIndex(b)}), std::set({0, 1}));
}

class UiAnimateTest : public UiDataStorageAssetTest {
 protected:
  using State = UiDataStorageNodeAnimate::State;

  UiAnimateTest() {
    // The node "moved" comes first, so that it registers with the animation "fade" before that is
    // initialised.
    OpenPanel(R"([
        { "key": "TestLink", "value": [ { "identifier": "moved", "animatorList": [ "#fade" ] } ] },
        { "key": "UiDataStorageNodeAudioClip", "value": [
            { "identifier": "in", "audioClipProperties": { "clipName": "in" } },
            { "identifier": "out", "audioClipProperties": { "clipName": "out" } } ] },
        { "key": "UiDataStorageNodeAnimate", "value": [
            { "identifier": "fade", "forwardAudio": "#in", "backwardAudio": "#out" } ] } ])");
    fade_ = Find<UiDataStorageNodeAnimate>("fade");
    moved_ = Find<TestLink>("moved");
    // Counts how often the animation reports its end. Tests compare this with the state to find
    // missing or repeated events.
    fade_->ReachedEndOfPlaybackEvent().Add([this] { ++ends_; });
  }

  engine::Ref<UiDataStorageNodeAnimate> fade_;
  engine::Ref<TestLink> moved_;
  int ends_ = 0;
};

TEST_F(UiAnimateTest, PlaysToTheEndAndReportsIt) {
  fade_->SetAnimateState(State::Forward);
  RunFrames(2);
  EXPECT_EQ(fade_->GetNormalizedPlaybackTime(), 0) << "The animation's length is not known yet.";

  constexpr float frameCount = 4;
  // With a length of 4 frames, each frame plays exactly a quarter. Quarters have exact float
  // values, so the times can be compared with EXPECT_EQ.
  fade_->SetAnimationTimeValues(frameCount * manager_->deltaTime);
  for (const float time : {0.25f, 0.5f, 0.75f, 1.0f}) {
    RunFrames(1);
    EXPECT_EQ(fade_->GetNormalizedPlaybackTime(), time);
    EXPECT_EQ(moved_->GetAnimatorReferenceCount(), 1) << "This node follows the animation.";
  }
  EXPECT_EQ(fade_->GetAnimateState(), State::End);
  EXPECT_EQ(ends_, 1);
  // The node still follows in the frame that reaches the end, so that it can show the final state.
  // It is released one frame later, without a second end event.
  RunFrames(1);
  EXPECT_EQ(moved_->GetAnimatorReferenceCount(), 0);
  EXPECT_EQ(ends_, 1);
}

TEST_F(UiAnimateTest, EndsAtOnceWhenPlayingForwardAtTheEnd) {
  fade_->SetAnimationTimeValues(10);
  // Jumps to the end before the listener is added, so changes only records what the forward run
  // causes.
  fade_->SetAnimateState(State::End);
  std::vector<bool> changes;
  fade_->StateHasChangedEvent().Add(
      [&changes](bool hasNothingToPlay) { changes.push_back(hasNothingToPlay); });
  fade_->SetAnimateState(State::Forward);
  EXPECT_EQ(changes, std::vector<bool>{true});
  // In the next frame, the state changes back from Forward to End.
  RunFrames(1);
  EXPECT_EQ(changes, std::vector<bool>({true, false}));
  EXPECT_EQ(fade_->GetAnimateState(), State::End);
  EXPECT_EQ(ends_, 1);
}

TEST_F(UiAnimateTest, ContinuesAtTheStartWhenLooping) {
  // The part of the animation that is played in one frame.
  constexpr float step = 0.3f;
  fade_->looping = true;
  // A length of deltaTime / 0.3 makes each frame play 0.3 of the animation.
  fade_->SetAnimationTimeValues(manager_->deltaTime / step);
  fade_->SetAnimateState(State::Forward);
  fade_->SetNormalizedPlaybackTime(0.9f);
  RunFrames(1);
  // 0.9 + 0.3 = 1.2 wraps to 0.2. The excess is carried into the next round and not dropped, and
  // wrapping does not count as an end.
  EXPECT_NEAR(fade_->GetNormalizedPlaybackTime(), 0.9f + step - 1, 0.001f);
  EXPECT_EQ(ends_, 0);
}

TEST_F(UiAnimateTest, EndsAtOnceWithoutALength) {
  // With no elapsed time and no length, the progress would be 0 / 0, which is not a number and
  // never compares as having reached 1. The state must still become End.
  manager_->deltaTime = 0;
  fade_->SetAnimationTimeValues(0);
  fade_->SetAnimateState(State::Forward);
  RunFrames(1);
  EXPECT_EQ(fade_->GetAnimateState(), State::End);
}

TEST_F(UiAnimateTest, PlaysASoundWhenReversingAfterACompletedRun) {
  // Sets the state, and returns the sounds that are played because of this: "in" for a forward run,
  // or "out" for a backward run.
  const auto setState = [this](State state) {
    fade_->SetAnimateState(state);
    // Takes the recorded clips and empties the list, so each call returns only the sounds that its
    // own change of state caused.
    return std::exchange(manager_->clips, {});
  };
  EXPECT_EQ(setState(State::Forward), Names()) << "There has been no backward run yet.";
  EXPECT_EQ(setState(State::Backward), Names()) << "The forward run had not reached its end.";
  // State::Start completes the backward run, and State::End the forward run.
  EXPECT_EQ(setState(State::Start), Names());
  // A sound needs a completed run in the opposite direction. State::Start has just completed the
  // backward run, so going forward plays "in".
  EXPECT_EQ(setState(State::Forward), Names({"in"}));
  EXPECT_EQ(setState(State::End), Names());
  EXPECT_EQ(setState(State::Backward), Names({"out"}));
}

TEST_F(UiAnimateTest, ReleasesNodesThatAreRemovedWhileAnimating) {
  constexpr float longerThanThisTest = 10;
  fade_->SetAnimationTimeValues(longerThanThisTest);
  fade_->SetAnimateState(State::Forward);
  RunFrames(1);

  // A clone that is created during the animation joins it in the next frame.
  const auto clone = container_->AddNode(map_, moved_, "clone");
  EXPECT_EQ(clone->GetAnimatorReferenceCount(), 0);
  RunFrames(1);
  EXPECT_EQ(clone->GetAnimatorReferenceCount(), 1);

  // The removed node must leave the animation even if its list of animations has changed.
  clone->animatorList.clear();
  // The release happens inside this call, so the count is checked before another frame runs.
  container_->RemoveNode(engine::TypeOf<TestLink>(), clone);
  EXPECT_EQ(clone->GetAnimatorReferenceCount(), 0);
  // These frames show that the animation keeps running with its remaining node after the clone has
  // gone.
  RunFrames(4);
  EXPECT_EQ(moved_->GetAnimatorReferenceCount(), 1) << "The original must stay in the animation.";

  container_->Shutdown();
  EXPECT_EQ(moved_->GetAnimatorReferenceCount(), 0);
}

}  // namespace UiDataStorageAssetTests
}  // namespace Brumbold::Ui
