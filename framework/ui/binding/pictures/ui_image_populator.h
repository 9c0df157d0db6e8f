/*
 * Declares the component that shows an image node on an image. It opts in to observers, and shares
 * its target and bound values between Setup, which assigns them, and Refresh, which reads them.
 */
#pragma once

#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/pictures/image_target.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"

namespace Brumbold::Ui {

class UiImagePopulator final : public BoundPopulator<UiDataStorageNodeImage> {
 public:
  static void Describe(engine::TypeBuilder<UiImagePopulator>& type);

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void Refresh() override;
  void RegisterObservers() override;

 private:
  engine::Ref<engine::Image> image_;
  engine::Ref<BrumboldImage> brumboldImage_;
  // Chosen from the two references above in Setup. Refresh uses only this.
  ImageTarget target_;
  SpriteValue sprite_;
  ColourValue colour_;
  BooleanValue disabled_;
  MaterialValue material_;
  FloatValue fillAmount_;
};

}  // namespace Brumbold::Ui
