#pragma once

#include <type_traits>

#include "engine/scene/component.h"
#include "engine/ui/rect_transform.h"

namespace engine {

// The base of the components that size or place elements. It marks the layout when the component
// comes or goes; a derived class marks it from its setters, after a real change only.
class LayoutComponent : public Component {
 public:
  static void Describe(TypeBuilder<LayoutComponent>& type);

  Ref<RectTransform> GetRectTransform() const;

  // A derived class calls these from its own hooks of the same name.
  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged() override;
  void OnCanvasHierarchyChanged() override;

 protected:
  void MarkLayout() const;

  template <typename Value>
  void Change(Value& member, const std::type_identity_t<Value>& value) {
    if (!(member == value)) {
      member = value;
      MarkLayout();
    }
  }

  // A member that marks the layout when data or an animation changes it, and keeps its authored
  // value whatever a derived class answers in its place.
  template <typename Class, typename Declaring, typename Value>
  static void AddMember(TypeBuilder<Class>& type, const char* name, Value Declaring::*member) {
    type.Property(
        name, [member](const Class& component) { return component.*member; },
        [member](Class& component, const Value& value) {
          component.Change(component.*member, value);
        });
  }
};

}  // namespace engine
