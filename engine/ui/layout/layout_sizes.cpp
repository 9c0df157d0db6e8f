#include "engine/ui/layout/layout_sizes.h"

#include <algorithm>
#include <limits>

#include "engine/ui/layout_element_interface.h"
#include "engine/ui/layout_role.h"

namespace engine {

namespace {

// Combines the values of several layout elements. The highest priority wins; for equal priorities,
// the largest value. Negative values are ignored.
struct Claim {
  float value = 0;
  int priority = std::numeric_limits<int>::min();

  void Hear(float said, int saidPriority) {
    if (said < 0 || saidPriority < priority) {
      return;
    }
    value = saidPriority > priority ? said : std::max(value, said);
    priority = saidPriority;
  }
};

}  // namespace

LayoutSizes GetLayoutSizes(const SceneObject& object, LayoutAxis axis) {
  Claim minimum;
  Claim preferred;
  Claim flexible;
  for (Component* const component : object.GetComponents()) {
    const ILayoutElement* const element = FindLayoutRole<ILayoutElement>(component);
    if (element == nullptr || !component->IsEnabled()) {
      continue;
    }
    const int priority = element->GetLayoutPriority();
    if (axis == LayoutAxis::Horizontal) {
      minimum.Hear(element->GetMinimumWidth(), priority);
      preferred.Hear(element->GetPreferredWidth(), priority);
      flexible.Hear(element->GetFlexibleWidth(), priority);
    } else {
      minimum.Hear(element->GetMinimumHeight(), priority);
      preferred.Hear(element->GetPreferredHeight(), priority);
      flexible.Hear(element->GetFlexibleHeight(), priority);
    }
  }
  return {minimum.value, std::max(minimum.value, preferred.value), flexible.value};
}

}  // namespace engine
