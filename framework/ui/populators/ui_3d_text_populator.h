#pragma once

#include "engine/world/renderer.h"
#include "framework/ui/data/ui_populator.h"
#include "framework/ui/populators/node_text.h"

namespace Brumbold::Ui {

// Shows a text node on a text of the world. That one keeps its look.
class Ui3dTextPopulator final : public UiPopulator {
 public:
  static void Describe(engine::TypeBuilder<Ui3dTextPopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return textData_; }
  void Register(const engine::Ref<UiDataStorageNode>& node) override {
    textData_ = CastNode<UiDataStorageNodeText>(node);
  }

 protected:
  bool Setup() override;
  void Refresh() override { textValue_.Format(textMesh_->text); }

 private:
  engine::Ref<UiDataStorageNodeText> textData_;
  engine::Ref<engine::TextRenderer> textMesh_;
  NodeText<UiDataStorageNodeText> textValue_;
};

}  // namespace Brumbold::Ui
