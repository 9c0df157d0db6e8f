#pragma once

#include <vector>

#include "engine/base/errors.h"
#include "engine/base/event.h"
#include "framework/kernel/profiler_sample_group.h"
#include "framework/persistence/values/extended_serialisation_behaviour.h"
#include "framework/ui/data/element_value.h"

namespace Brumbold::Ui {

// Brings the values of a node into components of its object. A class says how it learns of new
// values: by looking at them in every frame, or by observing their slots. Looking, it also follows
// the animations of its node.
//
// A populator refreshes whenever it is enabled, and one that observes also while it is disabled. It
// leaves its components as they are from the moment when its node is destroyed.
class UiPopulator : public ExtendedSerialisationBehaviour, public ElementValueKinds {
 public:
  ENGINE_BASES(UiPopulator, ExtendedSerialisationBehaviour);

  virtual engine::Ref<UiDataStorageNode> GetNode() const = 0;
  // Binds it to another node, before its first frame: the clone of the one that it was authored
  // with. A node of another kind is refused with an invalid-cast error; see CastNode.
  virtual void Register(const engine::Ref<UiDataStorageNode>& node) = 0;

  void OnStart() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  Execution::UpdateState OnUpdate() override;

 protected:
  virtual bool UsesObservers() const { return false; }

  // Once, before the first refresh: captures the authored look in element values. False when a
  // component or the node is missing; the populator then stays disabled.
  virtual bool Setup() = 0;
  // Must be cheap, and give the same result again when nothing has changed.
  virtual void Refresh() = 0;
  // Before the refresh, in frames in which an animation moves the node.
  virtual void OnNodeAnimate() {}
  // When it is destroyed, if it was set up. The node may be gone.
  virtual void Shutdown() {}

  // The passes of the frame that it takes part in while it is enabled, unless it observes.
  // Overrides that add one call the base first.
  using ExtendedSerialisationBehaviour::RegisterForUpdate;
  using ExtendedSerialisationBehaviour::UnregisterForUpdate;
  virtual void RegisterForUpdate();
  virtual void UnregisterForUpdate();

  // Called once after the set-up of a class that observes; it names its element values there. The
  // observation ends by itself.
  virtual void RegisterObservers() {}
  // The value may have changed, come or gone.
  virtual void OnDataValueChanged() { Refresh(); }
  template <typename T>
  void RegisterForObservation(const Ui::ElementValue<T>& dataValue) {
    const auto report = [this] { ReportDataValue(); };
    observations_.push_back(
        dataValue.OnDataValueChanged().Subscribe([report](const T&, const T&) { report(); }));
    // A first value that equals the type's default changes nothing for the slot, but for the look.
    observations_.push_back(dataValue.OnDataValueSet().Subscribe([report](const T&) { report(); }));
    observations_.push_back(dataValue.OnDataValueUnset().Subscribe(report));
  }
  // For other subscriptions that are to end with the populator.
  void AddObservation(engine::Subscription subscription) {
    observations_.push_back(std::move(subscription));
  }

  template <typename TNode>
  static engine::Ref<TNode> CastNode(const engine::Ref<UiDataStorageNode>& node) {
    engine::Ref<TNode> cast = node.As<TNode>();
    if (node && !cast) {
      throw engine::InvalidCastError("The node is no " + engine::TypeOf<TNode>().GetShortName() +
                                     ".");
    }
    return cast;
  }

  bool WasSetup() const { return wasSetup_; }

  // For samples of the work in each frame. Populators here take none.
  static constexpr Profiling::ProfilerSampleGroup onUpdateProfiler{".OnUpdate()"};

 private:
  void ReportDataValue();
  // False once the node that it was set up with is destroyed.
  bool HasLivingNode() const;

  bool wasSetup_ = false;
  bool hadNode_ = false;
  std::vector<engine::Subscription> observations_;
};

}  // namespace Brumbold::Ui
