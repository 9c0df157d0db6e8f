/*
 * Shows a data node's text in a text renderer, with the renderer's initial text as the fallback.
 */
#include "framework/ui/binding/texts/ui_3d_text_populator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void Ui3dTextPopulator::Describe(engine::TypeBuilder<Ui3dTextPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeText>>();
  type.Member("textData", &Ui3dTextPopulator::node_).Private();
  type.Member("textMesh", &Ui3dTextPopulator::textMesh_).Private();
}

ENGINE_REGISTER_TYPE(Ui3dTextPopulator);

bool Ui3dTextPopulator::Setup() {
  if (!textMesh_ || !node_) {
    return false;
  }
  // Copies the renderer's text, because Refresh later formats straight into that same string.
  textValue_ = NodeText<UiDataStorageNodeText>(node_, textMesh_->text);
  return true;
}

}  // namespace Brumbold::Ui
