#pragma once

#include <glm/vec2.hpp>

#include "engine/maths/geometry.h"

namespace Brumbold::Gui {

// The area of a layout that is still free. The next element is placed in its upper left corner.
// Each move makes the area smaller. The y axis points down.
class IGuiPositioning {
 public:
  virtual ~IGuiPositioning() = default;

  virtual const engine::Rectangle& GetPosition() const = 0;
  virtual void MoveHorizontal(float delta) = 0;
  virtual void MoveVertical(float delta) = 0;
  virtual void Move(const glm::vec2& delta) = 0;
  virtual void Move(float deltaX, float deltaY) = 0;
};

class GuiPositioning final : public IGuiPositioning {
 public:
  explicit GuiPositioning(const engine::Rectangle& position)
      : initialPosition_(position), position_(position) {}
  GuiPositioning(const glm::vec2& position, const glm::vec2& size)
      : GuiPositioning(position.x, position.y, size.x, size.y) {}
  GuiPositioning(float x, float y, float width, float height)
      : GuiPositioning(engine::Rectangle{x, y, width, height}) {}
  // Starts at the current position of `other`.
  explicit GuiPositioning(const IGuiPositioning& other) : GuiPositioning(other.GetPosition()) {}

  const engine::Rectangle& GetPosition() const override { return position_; }
  void MoveHorizontal(float delta) override { Move(delta, 0); }
  void MoveVertical(float delta) override { Move(0, delta); }
  void Move(const glm::vec2& delta) override { Move(delta.x, delta.y); }
  void Move(float deltaX, float deltaY) override;

  int GetIndentLevel() const { return indentLevel_; }
  // Moves right from the current position, by 10 for each level. Does nothing if the level stays
  // the same.
  void SetIndentLevel(int level);
  void Reset();

 private:
  engine::Rectangle initialPosition_;
  engine::Rectangle position_;
  int indentLevel_ = 0;
};

}  // namespace Brumbold::Gui
