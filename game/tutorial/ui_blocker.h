#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"

namespace Game {

// What points at the hole in the mask.
enum class BlockerPointer { Hand, Arrow };

// The tutorial's mask. Covers a canvas with four panels around a hole, so that the player can only
// touch what is in the hole.
class UIBlocker final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<UIBlocker>& type);

  // The hole and the hand's position are in units of the canvas, measured from its lower left
  // corner.
  void Show(const engine::Ref<engine::Canvas>& parent, const engine::Rectangle& hole,
            const glm::vec2& handPosition, float handRotation, BlockerPointer pointer);
  // Covers the whole canvas, without a hole.
  void Show(const engine::Ref<engine::Canvas>& canvas);
  // Leaves a hole for the element. Doesn't move the hand or the arrow.
  void Show(const engine::Ref<engine::RectTransform>& element, BlockerPointer pointer);
  void Hide();

  void ChangeHandRotation(float rotation);
  void SetHandPositionAndRotation(const glm::vec2& position, float rotation);

 private:
  engine::RectTransform& Cover(const engine::Ref<engine::Canvas>& canvas);
  void CutHole(const engine::Rectangle& hole);
  void ShowPointer(BlockerPointer pointer);

  // The mask's four panels: below, above, left and right of the hole.
  std::vector<engine::Ref<engine::RectTransform>> blockers_;
  // Rounds the corners of the hole to match the buttons. May be null.
  engine::Ref<engine::RectTransform> corners_;
  engine::Ref<engine::RectTransform> hand_;
  engine::Ref<engine::RectTransform> arrow_;
};

}  // namespace Game
