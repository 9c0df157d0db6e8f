#pragma once

#include <string>

#include "engine/scene/transform.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/controls/ui_data_storage_node_onboarding.h"

namespace Brumbold::Ui {

// A UI element that a tutorial can find by its ID and point at.
class IOnboardingObjectLocator {
 public:
  virtual const std::string& GetId() const = 0;
  // Returns the component that the tutorial points at, or an empty reference if there is none.
  // Throws an InvalidCastError if the component is not a TComponent.
  template <typename TComponent>
  engine::Ref<TComponent> GetLinkedComponent() const {
    const engine::Ref<engine::Component>& linked = GetSelectedComponent();
    const engine::Ref<TComponent> component = linked.As<TComponent>();
    if (linked && !component) {
      throw engine::InvalidCastError("The linked component is of another class.");
    }
    return component;
  }
  virtual engine::Ref<engine::SceneObject> GetLinkedSceneObject() const = 0;
  virtual engine::Ref<engine::Transform> GetLinkedTransform() const = 0;

 protected:
  ~IOnboardingObjectLocator() = default;
  virtual const engine::Ref<engine::Component>& GetSelectedComponent() const = 0;
};

class UiOnboardingPopulator final : public BoundPopulator<UiDataStorageNodeOnboarding>,
                                    public IOnboardingObjectLocator {
 public:
  static void Describe(engine::TypeBuilder<UiOnboardingPopulator>& type);

  const std::string& GetId() const override { return idValue_.GetValue(); }
  engine::Ref<engine::SceneObject> GetLinkedSceneObject() const override;
  engine::Ref<engine::Transform> GetLinkedTransform() const override;

  void Register(const engine::Ref<UiDataStorageNode>& node) override;

 protected:
  bool Setup() override;
  void Refresh() override { id_ = idValue_.GetValue(); }
  const engine::Ref<engine::Component>& GetSelectedComponent() const override {
    return selectedComponent_;
  }

 private:
  void InitialiseId();

  engine::Ref<engine::Component> selectedComponent_;
  std::string id_;
  StringValue idValue_;
};

}  // namespace Brumbold::Ui
