#pragma once

#include <vector>

#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/pictures/image_look.h"
#include "framework/ui/binding/pictures/image_target.h"
#include "framework/ui/binding/pictures/picture_nodes.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"

// Images that show one sprite out of several.
namespace Brumbold::Ui {

// What the two below have in common. Without sprites, the picture stays as it is.
class ImageSequencePopulator : public BoundPopulator<UiDataStorageNodeImageSequence> {
 public:
  ENGINE_BASES(ImageSequencePopulator, BoundPopulator<UiDataStorageNodeImageSequence>);

 protected:
  bool SetupTarget(const ImageTarget& target);
  void Refresh() override;

  virtual std::size_t GetSpriteIndex(std::size_t spriteCount) const = 0;

 private:
  ImageTarget target_;
  SpriteArrayValue spriteArray_;
  ColourValue colour_;
  BooleanValue disabled_;
};

// Runs by itself; all of them are in step.
class UiImageSequencePopulator final : public ImageSequencePopulator {
 public:
  static void Describe(engine::TypeBuilder<UiImageSequencePopulator>& type);

 protected:
  bool Setup() override;
  std::size_t GetSpriteIndex(std::size_t spriteCount) const override;

 private:
  engine::Ref<engine::Image> image_;
  engine::Ref<BrumboldImage> brumboldImage_;
  FloatValue speed_;
};

// Shows the sprite that the node names.
class UiManualImageSequencePopulator final : public ImageSequencePopulator {
 public:
  static void Describe(engine::TypeBuilder<UiManualImageSequencePopulator>& type);

 protected:
  bool Setup() override;
  std::size_t GetSpriteIndex(std::size_t spriteCount) const override;

 private:
  engine::Ref<engine::Image> image_;
  IntegerValue index_;
};

// Changes with the place that an element has among its siblings: rows of a table alternate so.
class UiPhasePopulatorImage final : public UiPopulator {
 public:
  struct State : ImageLook {
    static void Describe(engine::TypeBuilder<State>& type);
  };

  static void Describe(engine::TypeBuilder<UiPhasePopulatorImage>& type);

  // It has only those of its states.
  engine::Ref<UiDataStorageNode> GetNode() const override { return {}; }
  void Register(const engine::Ref<UiDataStorageNode>& /*node*/) override {}

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  engine::Ref<engine::RectTransform> phaseTransform_;
  engine::Ref<engine::Image> image_;
  engine::Ref<BrumboldImage> brumboldImage_;
  std::vector<State> stateList_;
  ImageWithLooks target_;
};

}  // namespace Brumbold::Ui
