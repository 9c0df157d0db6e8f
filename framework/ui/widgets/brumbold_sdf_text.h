#pragma once

#include "engine/base/event.h"
#include "engine/ui/mesh_text.h"

namespace Brumbold::Ui {

// A mesh text that can repeat another one and be drawn with a material for a while.
class BrumboldSdfText : public engine::MeshText {
 public:
  static void Describe(engine::TypeBuilder<BrumboldSdfText>& type);

  // Raised after each marking of the layout, also by setters that change several things.
  engine::Event<>& OnLayoutDirty() { return onLayoutDirty_; }

  // In place of the text's own material, until it is set to nothing.
  void SetOverrideMaterial(const engine::Ref<engine::Material>& material);
  engine::Ref<engine::Material> GetOriginalMaterial() const;
  engine::Ref<engine::Material> GetMaterialForRendering() const override;

  using MeshText::GetPreferredHeight;
  // In a box of this width, margins included.
  float GetPreferredHeight(float marginWidth);

  void SetLayoutDirty() override;
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  engine::Ref<BrumboldSdfText> mirrorText_;
  engine::Ref<engine::Material> overrideMaterial_;
  engine::EventSource<> onLayoutDirty_;
  engine::Subscription mirrorChanges_;
};

}  // namespace Brumbold::Ui
