#include "engine/world/sorting_group.h"

#include "engine/type/type_builder.h"

namespace engine {

void SortingGroup::Describe(TypeBuilder<SortingGroup>& type) {
  type.Base<Component>();
  type.Member("sortingOrder", &SortingGroup::sortingOrder);
}
ENGINE_REGISTER_TYPE(SortingGroup);

}  // namespace engine
