/*
 * Chooses which sprite or look an image shows, from the clock, from an index in the data node, or
 * from an element's place among its siblings. The two sequence components share SetupTarget and
 * Refresh and differ in GetSpriteIndex, which Refresh calls with the number of sprites.
 * SetupTarget has to succeed first, because it stores the image and binds the values.
 */
#include "framework/ui/binding/pictures/image_sequence_populators.h"

#include <algorithm>
#include <cmath>

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiImageSequencePopulator::Describe(engine::TypeBuilder<UiImageSequencePopulator>& type) {
  type.Base<ImageSequencePopulator>();
  ENGINE_MEMBERS(UiImageSequencePopulator, image_, brumboldImage_);
  type.Member("imageSequenceData", &UiImageSequencePopulator::node_);
}

void UiManualImageSequencePopulator::Describe(
    engine::TypeBuilder<UiManualImageSequencePopulator>& type) {
  type.Base<ImageSequencePopulator>();
  ENGINE_MEMBERS(UiManualImageSequencePopulator, image_);
  type.Member("imageSequenceData", &UiManualImageSequencePopulator::node_);
}

void UiPhasePopulatorImage::State::Describe(engine::TypeBuilder<State>& type) {
  ENGINE_MEMBERS(State, imageData);
}

void UiPhasePopulatorImage::Describe(engine::TypeBuilder<UiPhasePopulatorImage>& type) {
  type.Base<UiPopulator>();
  ENGINE_MEMBERS(UiPhasePopulatorImage, phaseTransform_, image_, brumboldImage_, stateList_);
}

ENGINE_REGISTER_TYPE(UiImageSequencePopulator);
ENGINE_REGISTER_TYPE(UiManualImageSequencePopulator);
ENGINE_REGISTER_TYPE(UiPhasePopulatorImage);

bool ImageSequencePopulator::SetupTarget(const ImageTarget& target) {
  if (!node_ || !target) {
    return false;
  }
  target_ = target;
  // The default is a list with just the original sprite, for which both index functions return 0,
  // so the image looks the same if the node sets no list.
  const auto originalSprites = std::make_shared<std::vector<engine::Ref<engine::Sprite>>>();
  originalSprites->push_back(target.GetSprite());
  spriteArray_ = SpriteArrayValue(node_, node_->spriteArray, originalSprites);
  colour_ = ColourValue(node_, node_->colour, target->GetColour());
  // The node's flag is the opposite of the image's, so it is negated here and again in Refresh. An
  // enabled image gives false and stays enabled.
  disabled_ = BooleanValue(node_, node_->disabled, !target->IsEnabled());
  return true;
}

void ImageSequencePopulator::Refresh() {
  if (!target_) {
    return;
  }
  const SpriteArray& sprites = spriteArray_.GetValue();
  // An empty list must not reach GetSpriteIndex, which divides by the count or clamps to the last
  // index.
  if (sprites != nullptr && !sprites->empty()) {
    target_.SetSprite((*sprites)[GetSpriteIndex(sprites->size())]);
  }
  target_->SetColour(colour_.GetValue());
  target_->SetEnabled(!disabled_.GetValue());
}

bool UiImageSequencePopulator::Setup() {
  if (!SetupTarget(ImageTarget::Choose(brumboldImage_, image_))) {
    return false;
  }
  constexpr float defaultSpritesPerSecond = 24;
  speed_ = FloatValue(node_, node_->speed, defaultSpritesPerSecond);
  return true;
}

std::size_t UiImageSequencePopulator::GetSpriteIndex(std::size_t spriteCount) const {
  const auto count = static_cast<double>(spriteCount);
  // The frame number comes from the shared clock. At 10.1 seconds and 24 sprites per second it is
  // 242, which is index 2 of 10 sprites. At speed -24 it is -242, and the wrap below gives -2 + 10
  // = 8.
  const double frame =
      std::trunc(engine::GetService<engine::FrameTime>().preciseUnscaledTime * speed_.GetValue());
  // Wrap around at both ends, because a negative speed plays the sequence backwards.
  const double index = std::fmod(std::fmod(frame, count) + count, count);
  // The index is NaN if the speed is infinite.
  return std::isfinite(index) ? static_cast<std::size_t>(index) : 0;
}

bool UiManualImageSequencePopulator::Setup() {
  if (!SetupTarget(ImageTarget(image_))) {
    return false;
  }
  index_ = IntegerValue(node_, node_->index, 0);
  return true;
}

std::size_t UiManualImageSequencePopulator::GetSpriteIndex(std::size_t spriteCount) const {
  // Refresh passes a count of at least 1, so the upper limit isn't below 0. With 4 sprites, an
  // index of 7 gives 3 and -2 gives 0.
  const int lastIndex = static_cast<int>(spriteCount) - 1;
  return static_cast<std::size_t>(std::clamp(index_.GetValue(), 0, lastIndex));
}

bool UiPhasePopulatorImage::Setup() {
  target_.SetTarget(ImageTarget::Choose(brumboldImage_, image_));
  // Refresh takes the sibling index modulo the number of states, so an empty list has to be
  // refused here. With 3 states, sibling 7 gets state 1.
  if (!phaseTransform_ || !target_ || stateList_.empty()) {
    return false;
  }
  target_.Bind(stateList_);
  return true;
}

void UiPhasePopulatorImage::Refresh() {
  if (!target_ || !phaseTransform_) {
    return;
  }
  const std::size_t siblingIndex = phaseTransform_->GetSceneObject()->GetSiblingIndex();
  target_.Show(&stateList_[siblingIndex % stateList_.size()]);
}

}  // namespace Brumbold::Ui
