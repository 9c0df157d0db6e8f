#pragma once

#include "engine/base/event.h"
#include "engine/ui/mesh_text.h"

namespace Brumbold::Ui {

// A mesh text that can copy the text of another one, and whose material can be overridden
// temporarily.
class BrumboldSdfText : public engine::MeshText {
 public:
  static void Describe(engine::TypeBuilder<BrumboldSdfText>& type);

  // Raised whenever the layout is marked as dirty.
  engine::Event<>& OnLayoutDirty() { return onLayoutDirty_; }

  // Draws the text with this material instead of its own one. An empty reference removes the
  // override.
  void SetOverrideMaterial(const engine::Ref<engine::Material>& material);
  engine::Ref<engine::Material> GetOriginalMaterial() const;
  engine::Ref<engine::Material> GetMaterialForRendering() const override;

  using MeshText::GetPreferredHeight;
  // Returns the height that the text needs at this width. marginWidth includes the left and right
  // margins.
  float GetPreferredHeight(float marginWidth);

  void SetLayoutDirty() override;
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  engine::Ref<BrumboldSdfText> mirrorText_;
  engine::Ref<engine::Material> overrideMaterial_;
  engine::EventSource<> onLayoutDirty_;
  engine::Subscription mirrorSubscription_;
};

}  // namespace Brumbold::Ui
