#include "framework/ui/binding/graphic_material.h"

#include "engine/assets/instantiate.h"

namespace Brumbold::Ui {

engine::Ref<engine::Material> GiveOwnMaterial(engine::Graphic& graphic) {
  const engine::Ref<engine::Material> present = graphic.GetMaterial();
  const engine::Ref<engine::Material> copy =
      present ? engine::InstantiateAs(present) : engine::CreateDataAsset<engine::Material>();
  graphic.SetMaterial(copy);
  return copy;
}

}  // namespace Brumbold::Ui
