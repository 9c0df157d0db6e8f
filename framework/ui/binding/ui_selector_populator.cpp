/*
 * Describes the selector reference to the type system and supplies the default Dereference, which
 * throws.
 */
#include "framework/ui/binding/ui_selector_populator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiSelectorPopulator::Describe(engine::TypeBuilder<UiSelectorPopulator>& type) {
  type.Base<UiPopulator>();
  type.Member("selectorData", &UiSelectorPopulator::selectorData_).Private();
}

void UiSelectorPopulator::Dereference(
    const std::unordered_set<engine::Ref<engine::SceneObject>>& /*dereferenceSceneObjectSet*/,
    const std::unordered_set<engine::Ref<engine::Component>>& /*componentList*/) {
  // Returning silently would let the caller believe that the references were dropped, although the
  // component still holds them.
  throw engine::NotImplementedError(engine::TypeOfObject(*this).GetShortName() +
                                    " does not support Dereference.");
}

}  // namespace Brumbold::Ui
