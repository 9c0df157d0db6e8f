#include "framework/ui/data/ui_populator.h"

#include "engine/base/object_heap.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace UiPopulatorTests {

class TestLamp final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<TestLamp>& type) {
    type.Base<UiDataStorageNode>();
    ENGINE_MEMBERS(TestLamp, lit);
  }

  BooleanValue lit;
};
ENGINE_REGISTER_TYPE(TestLamp);

class TestLampPopulator : public UiPopulator {
 public:
  ENGINE_BASES(TestLampPopulator, UiPopulator);

  engine::Ref<UiDataStorageNode> GetNode() const override { return lamp; }
  void Register(const engine::Ref<UiDataStorageNode>& node) override {
    lamp = CastNode<TestLamp>(node);
  }

  // Returns the number of refreshes since the last call.
  int TakeRefreshes() { return std::exchange(refreshes, 0); }

  engine::Ref<TestLamp> lamp;
  // Whether the lamp was lit at the last refresh. A lamp without a value is lit.
  bool shown = false;
  int refreshes = 0;
  // The number of calls of OnNodeAnimate.
  int animations = 0;

 protected:
  bool Setup() override {
    if (!lamp) {
      return false;
    }
    lit_ = BooleanValue(lamp, lamp->lit, true);
    return true;
  }
  void Refresh() override {
    shown = lit_.GetValue();
    ++refreshes;
  }
  void OnNodeAnimate() override { ++animations; }

  BooleanValue lit_;
};

class TestObservingPopulator final : public TestLampPopulator {
 public:
  ENGINE_BASES(TestObservingPopulator, TestLampPopulator);

 protected:
  bool UsesObservers() const override { return true; }
  void RegisterObservers() override { RegisterForObservation(lit_); }
};

class UiPopulatorTest : public tests::UiDataFixture {
 protected:
  template <typename TPopulator>
  static engine::Ref<TPopulator> Create(const engine::Ref<TestLamp>& lamp) {
    const auto populator =
        engine::GetService<engine::Scenes>().CreateObject("Lamp")->AddComponent<TPopulator>();
    populator->lamp = lamp;
    return populator;
  }

  // Replaces `lamp_` with a node that belongs to a panel.
  void OpenPanelWithLamp() {
    OpenPanel(R"([ { "key": "TestLamp", "value": [ { "identifier": "lamp" } ] } ])");
    lamp_ = Find<TestLamp>("lamp");
  }
  // Destroys the nodes of the panel.
  void DestroyNodes() {
    container_->Shutdown();
    container_->Unload();
    RunFrames(3);
  }

  engine::Ref<TestLamp> lamp_ = engine::CreateDataAsset<TestLamp>();
};

TEST_F(UiPopulatorTest, StaysDisabledIfItStartsWithoutANode) {
  const auto populator = Create<TestLampPopulator>({});
  RunFrames(1);
  EXPECT_FALSE(populator->IsEnabled());
  // A populator is only set up once, when it starts. A later node comes too late.
  populator->lamp = lamp_;
  populator->SetEnabled(true);
  RunFrames(2);
  EXPECT_EQ(populator->refreshes, 0);
}

TEST_F(UiPopulatorTest, PollsItsNodeOnlyWhileEnabled) {
  const auto populator = Create<TestLampPopulator>(lamp_);
  RunFrames(2);
  EXPECT_TRUE(populator->shown);
  lamp_->lit.SetValue(false);
  lamp_->StartAnimator();
  RunFrames(1);
  EXPECT_FALSE(populator->shown);
  EXPECT_EQ(populator->animations, 1);

  populator->SetEnabled(false);
  // Ignore the refreshes until now.
  populator->TakeRefreshes();
  RunFrames(2);
  EXPECT_EQ(populator->TakeRefreshes(), 0);
  populator->SetEnabled(true);
  EXPECT_EQ(populator->TakeRefreshes(), 1) << "It must not wait for the next frame.";
  RunFrames(2);
  EXPECT_EQ(populator->TakeRefreshes(), 2);
}

TEST_F(UiPopulatorTest, AnObservingPopulatorDoesNotPollItsNode) {
  const auto populator = Create<TestObservingPopulator>(lamp_);
  lamp_->StartAnimator();
  RunFrames(3);
  EXPECT_EQ(populator->TakeRefreshes(), 1) << "It must only refresh at the start.";
  EXPECT_EQ(populator->animations, 0) << "Only populators that poll follow animations.";
}

TEST_F(UiPopulatorTest, ObservesItsSlotsEvenWhileDisabled) {
  const auto populator = Create<TestObservingPopulator>(lamp_);
  RunFrames(1);
  EXPECT_TRUE(populator->shown) << "A lamp without a value is lit.";
  // A first value counts as a change, even if it is the type's default.
  lamp_->lit.SetValue(false);
  EXPECT_FALSE(populator->shown);
  lamp_->lit.Unset();
  EXPECT_TRUE(populator->shown);
  populator->SetEnabled(false);
  lamp_->lit.SetValue(false);
  EXPECT_FALSE(populator->shown);
}

TEST_F(UiPopulatorTest, ADestroyedPopulatorNoLongerObservesItsSlots) {
  const auto populator = Create<TestObservingPopulator>(lamp_);
  RunFrames(1);
  lamp_->lit.SetValue(false);
  EXPECT_FALSE(populator->shown);
  engine::Destroy(populator->GetSceneObject());
  RunFrames(3);
  // This would crash if the change still reached the populator.
  lamp_->lit.SetValue(true);
}

TEST_F(UiPopulatorTest, CanGetAnotherNodeBeforeItsFirstFrame) {
  const auto populator = Create<TestLampPopulator>(lamp_);
  const auto other = engine::CreateDataAsset<TestLamp>();
  other->lit.SetValue(false);
  populator->Register(other);
  RunFrames(1);
  EXPECT_EQ(populator->GetNode(), other);
  EXPECT_FALSE(populator->shown);
}

TEST_F(UiPopulatorTest, KeepsItsNodeIfTheNewOneHasTheWrongClass) {
  const auto populator = Create<TestLampPopulator>(lamp_);
  EXPECT_THROW(populator->Register(engine::CreateDataAsset<UiDataStorageNodeCell>()),
               engine::InvalidCastError)
      << "A cell is not a lamp.";
  EXPECT_EQ(populator->GetNode(), lamp_);
}

TEST_F(UiPopulatorTest, KeepsWhatItShowsWhenItsNodeIsDestroyed) {
  OpenPanelWithLamp();
  const auto populator = Create<TestLampPopulator>(lamp_);
  lamp_->lit.SetValue(false);
  RunFrames(1);
  populator->SetEnabled(false);
  DestroyNodes();
  populator->TakeRefreshes();

  // With a node, it would refresh when it is enabled.
  populator->SetEnabled(true);
  RunFrames(2);
  EXPECT_EQ(populator->refreshes, 0);
  EXPECT_FALSE(populator->shown);
}

TEST_F(UiPopulatorTest, AnObservingPopulatorDoesNotUseADestroyedNode) {
  OpenPanelWithLamp();
  const auto populator = Create<TestObservingPopulator>(lamp_);
  RunFrames(1);
  DestroyNodes();
  populator->TakeRefreshes();

  // With a node, it would refresh when it is enabled.
  populator->SetEnabled(false);
  populator->SetEnabled(true);
  RunFrames(2);
  EXPECT_EQ(populator->refreshes, 0);

  // The populator must not stop observing the destroyed node either.
  engine::Destroy(populator->GetSceneObject());
  RunFrames(2);
}

}  // namespace UiPopulatorTests
}  // namespace Brumbold::Ui
