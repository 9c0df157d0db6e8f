#pragma once

#include <vector>

#include "engine/base/errors.h"
#include "engine/base/event.h"
#include "framework/kernel/profiler_sample_group.h"
#include "framework/persistence/values/extended_serialisation_behaviour.h"
#include "framework/ui/data/element_value.h"

namespace Brumbold::Ui {

// A populator is a component that shows a node's data: it copies the node's values to other
// components of its object, such as a text or an image. Subclasses either poll the values in every
// frame or subscribe to changes; see UsesObservers. Only subclasses that poll follow the animations
// of their node.
//
// A populator refreshes whenever it is enabled. If it uses observers, it also refreshes while it is
// disabled. Once its node is destroyed, a populator no longer changes its components.
class UiPopulator : public ExtendedSerialisationBehaviour, public ElementValueTypes {
 public:
  ENGINE_BASES(UiPopulator, ExtendedSerialisationBehaviour);

  virtual engine::Ref<UiDataStorageNode> GetNode() const = 0;
  // Replaces the populator's node, for example by the clone that belongs to a list element. Call
  // this before the populator's first frame. Throws an InvalidCastError if `node` has the wrong
  // type.
  virtual void Register(const engine::Ref<UiDataStorageNode>& node) = 0;

  void OnStart() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  Execution::UpdateState OnUpdate() override;

 protected:
  virtual bool UsesObservers() const { return false; }

  // Called once, before the first refresh. Creates the ElementValue members, with the components'
  // original values as defaults. If a component or the node is missing, returns false, and the
  // populator is disabled.
  virtual bool Setup() = 0;
  // Shows the node's current values. Must be cheap, because it may run in every frame.
  virtual void Refresh() = 0;
  // Called before Refresh in each frame in which an animation affects the node.
  virtual void OnNodeAnimate() {}
  // Called when the populator is destroyed, if it was set up. The node may already be gone.
  virtual void Shutdown() {}

  using ExtendedSerialisationBehaviour::RegisterForUpdate;
  using ExtendedSerialisationBehaviour::UnregisterForUpdate;
  // Called when the populator is enabled or disabled, but only if UsesObservers returns false.
  // Override these to register for other types of update too, and call the base class.
  virtual void RegisterForUpdate();
  virtual void UnregisterForUpdate();

  // Called once after Setup if UsesObservers returns true. Overrides call RegisterForObservation
  // for each ElementValue whose changes must trigger a refresh.
  virtual void RegisterObservers() {}
  // Called when an observed value has been changed, set or unset.
  virtual void OnDataValueChanged() { Refresh(); }
  template <typename T>
  void RegisterForObservation(const Ui::ElementValue<T>& dataValue) {
    const auto report = [this] { NotifyDataValueChanged(); };
    subscriptions_.push_back(
        dataValue.OnDataValueChanged().Subscribe([report](const T&, const T&) { report(); }));
    // Also subscribe to OnDataValueSet, because OnDataValueChanged isn't raised if the first value
    // that code sets is the type's default, such as 0.
    subscriptions_.push_back(
        dataValue.OnDataValueSet().Subscribe([report](const T&) { report(); }));
    subscriptions_.push_back(dataValue.OnDataValueUnset().Subscribe(report));
  }
  // Adds another subscription that ends with the populator.
  void AddSubscription(engine::Subscription subscription) {
    subscriptions_.push_back(std::move(subscription));
  }

  template <typename TNode>
  static engine::Ref<TNode> CastNode(const engine::Ref<UiDataStorageNode>& node) {
    engine::Ref<TNode> cast = node.As<TNode>();
    if (node && !cast) {
      throw engine::InvalidCastError("The node is not a " + engine::TypeOf<TNode>().GetShortName() +
                                     ".");
    }
    return cast;
  }

  bool WasSetup() const { return wasSetup_; }

  // For profiling the updates. Currently unused.
  static constexpr Profiling::ProfilerSampleGroup onUpdateProfiler{".OnUpdate()"};

 private:
  void NotifyDataValueChanged();
  // Returns false if the populator had a node that is now destroyed.
  bool IsNodeAlive() const;

  bool wasSetup_ = false;
  // Whether there was a node when the populator started. Some populators never have one.
  bool hadNode_ = false;
  std::vector<engine::Subscription> subscriptions_;
};

}  // namespace Brumbold::Ui
