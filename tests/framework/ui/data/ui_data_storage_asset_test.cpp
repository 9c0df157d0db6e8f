#include "framework/ui/data/ui_data_storage_asset.h"

#include "framework/ui/data/ui_data_storage_node_animate.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "framework/ui/data/ui_data_storage_node_list.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace UiDataStorageAssetTests {

// Counts its initialised instances.
class TestLink final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<TestLink>& type) {
    type.Base<UiDataStorageNode>();
    ENGINE_MEMBERS(TestLink, next);
  }
  void OnInitialise(const engine::Ref<UiDataStorageNode>& original) override {
    UiDataStorageNode::OnInitialise(original);
    ++instanceCount;
  }
  void OnShutdown() override {
    --instanceCount;
    UiDataStorageNode::OnShutdown();
  }
  void RemapReferences(const ReferenceMap& referenceMap) override {
    UiDataStorageNode::RemapReferences(referenceMap);
    referenceMap.TryRemap(next);
  }

  inline static int instanceCount = 0;
  engine::Ref<TestLink> next;
};
ENGINE_REGISTER_TYPE(TestLink);

class UiDataStorageAssetTest : public tests::UiDataFixture {
 protected:
  UiDataStorageAssetTest() { TestLink::instanceCount = 0; }

  std::vector<std::string> GetNames() const {
    std::vector<std::string> names;
    for (const engine::Ref<UiDataStorageNode>& node : container_->GetUiDataStorage()) {
      names.push_back(node->GetDisplayName(0, {}));
    }
    return names;
  }

  ReferenceMap map_;
};

using Names = std::vector<std::string>;

TEST_F(UiDataStorageAssetTest, StoresClonesNextToTheirTemplate) {
  OpenPanel(R"([
      { "key": "TestLink", "value": [ { "identifier": "score" } ] },
      { "key": "UiDataStorageNodeCell", "value": [ { "identifier": "row" } ] } ])");
  const auto score = Find<TestLink>("score");
  const auto first = container_->AddNode(map_, score, "1");
  container_->AddNode(map_, score, "2");
  EXPECT_EQ(GetNames(), Names({"score", "score[1]", "score[2]", "row"}));
  EXPECT_EQ(TestLink::instanceCount, 3);

  container_->RemoveNode(engine::TypeOf<TestLink>(), first);
  EXPECT_EQ(GetNames(), Names({"score", "score[2]", "row"}));
  EXPECT_EQ(TestLink::instanceCount, 2);
  EXPECT_THROW(container_->RemoveNode(engine::TypeOf<UiDataStorageNodeList>(), score),
               engine::KeyNotFoundError);
  RunFrames(1);
  EXPECT_FALSE(first);

  container_->Shutdown();
  EXPECT_EQ(TestLink::instanceCount, 0);
  EXPECT_FALSE(container_->GetManager());
}

TEST_F(UiDataStorageAssetTest, ReopensInItsAuthoredState) {
  OpenPanel(R"([ { "key": "TestLink", "value": [ { "identifier": "score" } ] } ])");
  const auto score = Find<TestLink>("score");
  score->next = score;
  container_->AddNode(map_, score, "1");
  container_->Shutdown();
  container_->Unload();
  container_->Unload();
  EXPECT_FALSE(score);
  RunFrames(3);

  OpenPanel(R"([ { "key": "TestLink", "value": [ { "identifier": "score" } ] } ])");
  EXPECT_EQ(GetNames(), Names({"score"}));
  EXPECT_FALSE(Find<TestLink>("score")->next);
}

TEST_F(UiDataStorageAssetTest, ClonesACellWithItsComponents) {
  OpenPanel(R"([
      { "key": "TestLink", "value": [
          { "identifier": "a", "next": "#b" }, { "identifier": "b", "next": "#outside" },
          { "identifier": "outside" } ] },
      { "key": "UiDataStorageNodeCell", "value": [
          { "identifier": "row", "components": [ "#a", "#b" ] },
          { "identifier": "twice", "components": [ "#a", "#a" ] } ] } ])");
  const auto row = Find<UiDataStorageNodeCell>("row");
  const auto clone = container_->AddNode(map_, row, "1");
  const auto a = clone->FindNode(Find<TestLink>("a"));
  const auto b = clone->FindNode(Find<TestLink>("b"));
  ASSERT_TRUE(a && b);
  EXPECT_NE(a, Find<TestLink>("a"));
  EXPECT_EQ(a->next, b);
  EXPECT_EQ(b->next, Find<TestLink>("outside"));
  EXPECT_EQ(b->customIdentifier, "1");
  EXPECT_EQ(Find<TestLink>("a")->next, Find<TestLink>("b"));
  EXPECT_EQ(clone->FirstComponent<TestLink>(), a);
  EXPECT_EQ(clone->FindNodes<TestLink>().size(), 2u);
  EXPECT_FALSE(clone->FirstComponent<UiDataStorageNodeList>());

  EXPECT_EQ(TestLink::instanceCount, 5);
  container_->RemoveNode(engine::TypeOf<UiDataStorageNodeCell>(), clone);
  EXPECT_EQ(TestLink::instanceCount, 3);

  ReferenceMap map;
  EXPECT_THROW(container_->AddNode(map, Find<UiDataStorageNodeCell>("twice"), "2"),
               engine::DuplicateKeyError);
}

TEST_F(UiDataStorageAssetTest, ListsReportEachBatchOfChangesOnce) {
  OpenPanel(R"([
      { "key": "TestLink", "value": [ { "identifier": "a" }, { "identifier": "b" },
                                      { "identifier": "c" } ] },
      { "key": "UiDataStorageNodeListOrder", "value": [ { "identifier": "order" } ] },
      { "key": "UiDataStorageNodeList", "value": [
          { "identifier": "list", "element": "#a", "order": "#order" } ] } ])");
  const auto list = Find<UiDataStorageNodeList>("list");
  const auto a = Find<TestLink>("a");
  const auto b = Find<TestLink>("b");
  const auto c = Find<TestLink>("c");
  EXPECT_FALSE(list->AcquireModifiedList());
  list->AddNode(a);
  list->AddNode(b, UiDataStorageNodeList::Element::Disabled);
  list->AddNode(c);
  EXPECT_TRUE(list->AcquireModifiedList());
  EXPECT_FALSE(list->AcquireModifiedList());
  EXPECT_TRUE(list->AcquireModifiedDisableMap());
  EXPECT_FALSE(list->DisableNode(b));
  EXPECT_FALSE(list->AcquireModifiedDisableMap());

  list->RemoveNode(b);
  EXPECT_TRUE(list->AcquireModifiedDisableMap());
  EXPECT_TRUE(list->GetDisabledNodeMap().empty());
  EXPECT_EQ(list->GetCount(), 2);
  EXPECT_EQ(list->order->GetIndex(c), 1);
  EXPECT_EQ(list->order->GetIndex(b), -1);
  EXPECT_TRUE(list->order->AcquireModified());

  // An inconsistent comparison must not lose any node.
  list->order->Sort([](const auto&, const auto&) { return -1; });
  EXPECT_EQ(list->order->GetIndex(a) + list->order->GetIndex(c), 1);
  list->order->Sort([&a](const auto& left, const auto&) { return left == a ? 1 : -1; });
  EXPECT_EQ(list->order->GetIndex(a), 1);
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

  fade_->SetAnimationTimeValues(0.25f);
  for (const float time : {0.25f, 0.5f, 0.75f, 1.0f}) {
    RunFrames(1);
    EXPECT_EQ(fade_->GetNormalizedPlaybackTime(), time);
    EXPECT_EQ(moved_->GetAnimatorReferenceCount(), 1);
  }
  EXPECT_EQ(fade_->GetAnimateState(), State::End);
  RunFrames(1);
  EXPECT_EQ(moved_->GetAnimatorReferenceCount(), 0);
  EXPECT_EQ(ends_, 1);

  std::vector<bool> inconsequential;
  fade_->StateHasChangedEvent().Add(
      [&](bool isInconsequential) { inconsequential.push_back(isInconsequential); });
  fade_->SetAnimateState(State::Forward);
  RunFrames(1);
  EXPECT_EQ(inconsequential, std::vector<bool>({true, false}));
  EXPECT_EQ(ends_, 2);
}

TEST_F(UiAnimateTest, LoopsOrEndsAtOnceWithoutALength) {
  fade_->looping = true;
  fade_->SetAnimationTimeValues(1.0f / 16 / 0.3f);
  fade_->SetAnimateState(State::Forward);
  fade_->SetNormalizedPlaybackTime(0.9f);
  RunFrames(1);
  EXPECT_NEAR(fade_->GetNormalizedPlaybackTime(), 0.2f, 0.001f);
  EXPECT_EQ(ends_, 0);

  fade_->looping = false;
  manager_->deltaTime = 0;
  fade_->SetAnimationTimeValues(0);
  RunFrames(1);
  EXPECT_EQ(fade_->GetAnimateState(), State::End);
}

TEST_F(UiAnimateTest, PlaysASoundWhenReversingAfterACompletedRun) {
  const auto play = [this](State state) {
    fade_->SetAnimateState(state);
    return std::exchange(manager_->clips, {});
  };
  EXPECT_EQ(play(State::Forward), Names());
  // Silent, because the forward run had not reached its end.
  EXPECT_EQ(play(State::Backward), Names());
  EXPECT_EQ(play(State::Start), Names());
  EXPECT_EQ(play(State::Forward), Names({"in"}));
  EXPECT_EQ(play(State::End), Names());
  EXPECT_EQ(play(State::Backward), Names({"out"}));
}

TEST_F(UiAnimateTest, ReleasesNodesThatAreRemovedWhileAnimating) {
  fade_->SetAnimationTimeValues(10);
  fade_->SetAnimateState(State::Forward);
  RunFrames(1);
  const auto late = container_->AddNode(map_, moved_, "late");
  EXPECT_EQ(late->GetAnimatorReferenceCount(), 0);
  RunFrames(1);
  EXPECT_EQ(late->GetAnimatorReferenceCount(), 1);

  // The node's list of animations may have changed since it was registered.
  late->animatorList.clear();
  container_->RemoveNode(engine::TypeOf<TestLink>(), late);
  EXPECT_EQ(late->GetAnimatorReferenceCount(), 0);
  RunFrames(4);
  EXPECT_EQ(moved_->GetAnimatorReferenceCount(), 1);
  container_->Shutdown();
  EXPECT_EQ(moved_->GetAnimatorReferenceCount(), 0);
}

}  // namespace UiDataStorageAssetTests
}  // namespace Brumbold::Ui
