/*
 * Swaps a graphic's material for a new instance: a clone of the current material, or a newly
 * created one if the graphic has none.
 */
#include "framework/ui/binding/graphic_material.h"

#include "engine/assets/instantiate.h"

namespace Brumbold::Ui {

engine::Ref<engine::Material> ReplaceMaterialWithCopy(engine::Graphic& graphic) {
  const engine::Ref<engine::Material> original = graphic.GetMaterial();
  const engine::Ref<engine::Material> copy =
      original ? engine::InstantiateAs(original) : engine::CreateDataAsset<engine::Material>();
  graphic.SetMaterial(copy);
  return copy;
}

}  // namespace Brumbold::Ui
