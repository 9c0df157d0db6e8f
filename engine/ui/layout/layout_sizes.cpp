/*
 * Merges the sizes that an object's enabled layout elements ask for along one axis. Minimum,
 * preferred and flexible size are combined separately, so a different component may decide each of
 * them.
 */
#include "engine/ui/layout/layout_sizes.h"

#include <algorithm>
#include <limits>

#include "engine/ui/layout_cast.h"
#include "engine/ui/layout_element_interface.h"

namespace engine {

namespace {

// Combines the values of several layout elements. The highest priority wins; for equal priorities,
// the largest value. Negative values are ignored.
struct CombinedValue {
  float value = 0;
  // The lowest possible priority, so that the first value that isn't negative is accepted whatever
  // its priority.
  int priority = std::numeric_limits<int>::min();

  void Add(float newValue, int newPriority) {
    if (newValue < 0 || newPriority < priority) {
      return;
    }
    // After 50 at priority 0, a value of 30 at priority 1 replaces it, but 30 at priority 0 leaves
    // 50.
    value = newPriority > priority ? newValue : std::max(value, newValue);
    priority = newPriority;
  }
};

}  // namespace

LayoutSizes GetLayoutSizes(const SceneObject& object, LayoutAxis axis) {
  CombinedValue minimum;
  CombinedValue preferred;
  CombinedValue flexible;
  for (Component* const component : object.GetComponents()) {
    const ILayoutElement* const element = LayoutCast<ILayoutElement>(component);
    if (element == nullptr || !component->IsEnabled()) {
      continue;
    }
    const int priority = element->GetLayoutPriority();
    if (axis == LayoutAxis::Horizontal) {
      minimum.Add(element->GetMinimumWidth(), priority);
      preferred.Add(element->GetPreferredWidth(), priority);
      flexible.Add(element->GetFlexibleWidth(), priority);
    } else {
      minimum.Add(element->GetMinimumHeight(), priority);
      preferred.Add(element->GetPreferredHeight(), priority);
      flexible.Add(element->GetFlexibleHeight(), priority);
    }
  }
  // The two may come from different components: minimum 80 and preferred 50 give a preferred size
  // of 80.
  return {minimum.value, std::max(minimum.value, preferred.value), flexible.value};
}

}  // namespace engine
