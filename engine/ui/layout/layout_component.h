#pragma once

#include <type_traits>

#include "engine/scene/component.h"
#include "engine/ui/rect_transform.h"

namespace engine {

// The base of components that size or place elements. Marks the layout for a rebuild when the
// component is enabled or disabled. In derived classes, setters must call Change, which also marks
// the layout.
class LayoutComponent : public Component {
 public:
  static void Describe(TypeBuilder<LayoutComponent>& type);

  Ref<RectTransform> GetRectTransform() const;

  // An override must call the base class's method.
  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged() override;
  void OnCanvasHierarchyChanged() override;

 protected:
  void MarkLayoutDirty() const;

  template <typename Value>
  void Change(Value& member, const std::type_identity_t<Value>& value) {
    if (!(member == value)) {
      member = value;
      MarkLayoutDirty();
    }
  }

  // For Describe functions: adds a member that data files and animations can set. Setting it marks
  // the layout dirty.
  template <typename Class, typename Declaring, typename Value>
  static void AddMember(TypeBuilder<Class>& type, const char* name, Value Declaring::*member) {
    // Don't use the getters, because derived classes may override them.
    type.Property(
        name, [member](const Class& component) { return component.*member; },
        [member](Class& component, const Value& value) {
          component.Change(component.*member, value);
        });
  }
};

}  // namespace engine
