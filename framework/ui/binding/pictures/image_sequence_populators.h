#pragma once

#include <vector>

#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/pictures/image_look.h"
#include "framework/ui/binding/pictures/image_target.h"
#include "framework/ui/binding/pictures/picture_nodes.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"

// UI components for images that show one of several sprites.
namespace Brumbold::Ui {

// Base class of UiImageSequencePopulator and UiManualImageSequencePopulator. If the data node has
// no sprites, the image keeps its current sprite.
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

// Plays the sprites as an animation. All animations of the same length and speed are in sync.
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

// Shows the sprite with the index that the data node specifies.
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

// Changes the look of an image depending on an element's position among its siblings, for example
// to give the rows of a table alternating colours.
class UiPhasePopulatorImage final : public UiPopulator {
 public:
  struct State : ImageLook {
    static void Describe(engine::TypeBuilder<State>& type);
  };

  static void Describe(engine::TypeBuilder<UiPhasePopulatorImage>& type);

  // This component has no data node, because each of its states has its own.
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
  SwitchableImage target_;
};

}  // namespace Brumbold::Ui
