/*
 * Lays out and draws groups of debug screen elements in two steps. CalculateBounds walks a cursor
 * through the elements and stores their rectangles and the group's own; RenderElement then draws
 * from these stored rectangles and ignores the position it receives. Subclasses decide in
 * UpdatePositioning how far the cursor moves. Measuring a nested group fills that group's
 * rectangles too, so one call at the top prepares the whole tree.
 */
#include "framework/ui/immediate/gui_element_group.h"

#include <algorithm>

#include "framework/utilities/maths/rect_extensions.h"

namespace Brumbold::Gui {

BaseGuiElementGroup::BaseGuiElementGroup(GuiFormat format, std::function<void()> onElementsChanged)
    : GuiElementBase(std::move(format)) {
  if (onElementsChanged) {
    onElementsChanged_.Add(std::move(onElementsChanged));
  }
}

void BaseGuiElementGroup::AddElement(std::shared_ptr<IGuiElement> element) {
  elements_.push_back(std::move(element));
}

void BaseGuiElementGroup::Reset() {
  elements_.clear();
}

// Example: a cursor at (0, 0) of size 200 x 100 with a padding of 5 on each side gives an inner
// area at (5, 5) of 190 x 90. One element of 190 x 20 there enlarges the bounds from 5 x 5 to 195
// x 25, and the lower right padding makes them 200 x 30. An empty group measures just its padding.
engine::Rectangle BaseGuiElementGroup::CalculateBounds(const IGuiPositioning& positioning) {
  const engine::Rectangle& cursor = positioning.GetPosition();
  const glm::vec2 topLeft = GetPadding().TopLeft();
  const glm::vec2 bottomRight = GetPadding().BottomRight();
  // The area inside the padding. Move also takes the upper left padding off its size.
  GuiPositioning inner(cursor.Min(), cursor.Size() - bottomRight);
  inner.Move(topLeft);

  // Rebuilt in the order of elements_, because RenderElement pairs the two lists by index.
  elementBounds_.clear();
  // Start with the upper left padding, and enlarge the bounds for each element.
  bounds_ = {cursor.x, cursor.y, topLeft.x, topLeft.y};
  for (const std::shared_ptr<IGuiElement>& element : elements_) {
    elementBounds_.push_back(UpdatePositioning(inner, *element));
    bounds_ = RectExtensions::Union(bounds_, elementBounds_.back());
  }
  bounds_.width += bottomRight.x;
  bounds_.height += bottomRight.y;
  return bounds_;
}

bool BaseGuiElementGroup::RenderElement(const engine::Rectangle& /*position*/) {
  if (elements_.empty()) {
    return false;
  }
  // Without a style of its own or a default one, the group draws no box, only its elements.
  if (const engine::GuiStyleReference style = GetStyle()) {
    GetGui().Box(bounds_, GetLabel(), style);
  }
  // Use copies, because a pressed button may change the group. The change is shown in the next
  // pass.
  const std::vector<std::shared_ptr<IGuiElement>> elements = elements_;
  const std::vector<engine::Rectangle> elementBounds = elementBounds_;
  // Elements that were added after CalculateBounds have no bounds yet.
  const std::size_t measuredCount = std::min(elements.size(), elementBounds.size());
  bool hasChanged = false;
  for (std::size_t index = 0; index < measuredCount; ++index) {
    // `|=` still calls Render after an earlier element has reported a change; `||` would skip
    // drawing the rest.
    hasChanged |= elements[index]->Render(elementBounds[index]);
  }
  if (hasChanged) {
    // Raised after the loop, so several changed elements cause one event.
    onElementsChanged_.Raise();
  }
  return hasChanged;
}

std::shared_ptr<GuiElementHorizontalGroup> GuiElementHorizontalGroup::Create(
    IGuiElementGroup& group, GuiFormat format) {
  auto created = std::make_shared<GuiElementHorizontalGroup>(std::move(format));
  // The group and the caller share ownership of the new element.
  group.AddElement(created);
  return created;
}

engine::Rectangle GuiElementHorizontalGroup::UpdatePositioning(IGuiPositioning& positioning,
                                                               IGuiElement& element) const {
  // A copy, because the rectangle returned below needs the place from before the move.
  const engine::Rectangle cursor = positioning.GetPosition();
  const engine::Rectangle measured = element.CalculateBounds(positioning);
  // An element without alignment takes the rest of the row.
  const float width = element.GetAlignment()
                          ? element.GetAlignment()->CalculateWidth(measured.width)
                          : std::max(cursor.width, measured.width);
  positioning.MoveHorizontal(width);
  return {cursor.x, cursor.y, width, measured.height};
}

std::shared_ptr<GuiElementVerticalGroup> GuiElementVerticalGroup::Create(IGuiElementGroup& group,
                                                                         GuiFormat format) {
  auto created = std::make_shared<GuiElementVerticalGroup>(std::move(format));
  group.AddElement(created);
  return created;
}

engine::Rectangle GuiElementVerticalGroup::UpdatePositioning(IGuiPositioning& positioning,
                                                             IGuiElement& element) const {
  const engine::Rectangle cursor = positioning.GetPosition();
  const engine::Rectangle measured = element.CalculateBounds(positioning);
  // Only the height moves the cursor. With a width of 200 available, an element of 80 x 20 gets
  // 200 x 20, and the next one starts 20 lower. The element's alignment isn't consulted here.
  positioning.MoveVertical(measured.height);
  return {cursor.x, cursor.y, std::max(cursor.width, measured.width), measured.height};
}

}  // namespace Brumbold::Gui
