#pragma once

#include "engine/world/renderer.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/texts/node_text.h"

namespace Brumbold::Ui {

// Shows the text of a data node as a 3D text. Ignores the node's colour, font and size.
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
