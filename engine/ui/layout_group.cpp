/*
 * Describes the layout groups' fields for the type system and runs the layout rebuild.
 * RebuildLayouts takes one list of groups and walks it backwards for the two measuring passes and
 * forwards for the two placing passes.
 */
#include "engine/ui/layout_group.h"

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(GridLayoutGroup);

void Padding::Describe(TypeBuilder<Padding>& type) {
  type.Member("left", &Padding::left);
  type.Member("right", &Padding::right);
  type.Member("top", &Padding::top);
  type.Member("bottom", &Padding::bottom);
}

void LayoutGroup::Describe(TypeBuilder<LayoutGroup>& type) {
  type.Base<Component>();
  type.Member("padding", &LayoutGroup::padding);
}

void RebuildLayouts() {
  const std::vector<Ref<LayoutGroup>> parentsFirst =
      GetService<Scenes>().FindComponents<LayoutGroup>();
  const std::vector<Ref<LayoutGroup>> childrenFirst(parentsFirst.rbegin(), parentsFirst.rend());
  const auto run = [](const std::vector<Ref<LayoutGroup>>& groups, void (LayoutGroup::*pass)()) {
    for (const Ref<LayoutGroup>& group : groups) {
      // Checked before each call, not once up front, because an earlier group's pass may have
      // disabled or removed this one.
      if (group && group->IsActiveAndEnabled()) {
        Guard(group, [&] { ((*group).*pass)(); });
      }
    }
  };
  // The horizontal axis must be finished first, since a height can depend on the final width, as
  // with wrapped text.
  run(childrenFirst, &LayoutGroup::CalculateHorizontalInput);
  run(parentsFirst, &LayoutGroup::SetHorizontalLayout);
  run(childrenFirst, &LayoutGroup::CalculateVerticalInput);
  run(parentsFirst, &LayoutGroup::SetVerticalLayout);
}

void GridLayoutGroup::Describe(TypeBuilder<GridLayoutGroup>& type) {
  type.Base<LayoutGroup>();
  type.Member("startAxis", &GridLayoutGroup::startAxis);
  type.Member("constraintCount", &GridLayoutGroup::constraintCount);
  type.Member("cellSize", &GridLayoutGroup::cellSize);
  type.Member("spacing", &GridLayoutGroup::spacing);
}

}  // namespace engine
