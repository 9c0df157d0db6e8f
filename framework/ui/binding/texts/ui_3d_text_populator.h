#pragma once

#include "engine/world/renderer.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/texts/node_text.h"

namespace Brumbold::Ui {

// Shows a text node on a text in the 3D world. Only the text comes from the node, not its look.
class Ui3dTextPopulator final : public BoundPopulator<UiDataStorageNodeText> {
 public:
  static void Describe(engine::TypeBuilder<Ui3dTextPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override { textValue_.Format(textMesh_->text); }

 private:
  engine::Ref<engine::TextRenderer> textMesh_;
  NodeText<UiDataStorageNodeText> textValue_;
};

}  // namespace Brumbold::Ui
