#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"

namespace Game {

// Which of the two points at the hole.
enum class BlockerPointer { Hand, Arrow };

// The mask over a canvas: four panels around a hole, so that only what lies in the hole can be
// touched. It moves to the canvas that it covers, and has no parent while it is hidden. Places are
// in units of the canvas, from its lower left corner.
class UIBlocker final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<UIBlocker>& type);

  void Show(const engine::Ref<engine::Canvas>& parent, const engine::Rectangle& hole,
            const glm::vec2& handPosition, float handRotation, BlockerPointer pointer);
  // Without a hole.
  void Show(const engine::Ref<engine::Canvas>& canvas);
  // Around the element, on its canvas. The pointer stays where it was.
  void Show(const engine::Ref<engine::RectTransform>& element, BlockerPointer pointer);
  void Hide();

  void ChangeHandRotation(float rotation);
  void SetHandPositionAndRotation(const glm::vec2& position, float rotation);

 private:
  engine::RectTransform& Cover(const engine::Ref<engine::Canvas>& canvas);
  void CutHole(const engine::Rectangle& hole);
  void ShowHole(bool show);
  void ShowPointer(BlockerPointer pointer);

  // Below, above, left and right of the hole.
  std::vector<engine::Ref<engine::RectTransform>> blockers_;
  // Over the hole, so that it is as round as what is pressed in it. May be missing.
  engine::Ref<engine::RectTransform> corners_;
  engine::Ref<engine::RectTransform> hand_;
  engine::Ref<engine::RectTransform> arrow_;
};

}  // namespace Game
