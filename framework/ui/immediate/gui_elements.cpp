/*
 * Makes and draws the elements of the immediate GUI. A Create function builds its element through
 * CreateInGroup, which hands it to the group before the caller gets it. RenderElement then draws
 * the element at a given position, and its result says whether the element's value has changed.
 * Labels and buttons have no such value, while a toggle compares through its base class.
 */
#include "framework/ui/immediate/gui_elements.h"

namespace Brumbold::Gui {

namespace {

template <typename TElement, typename... Arguments>
std::shared_ptr<TElement> CreateInGroup(IGuiElementGroup& group, Arguments&&... arguments) {
  // make_shared calls the constructor from outside the class, so element types need a public
  // constructor that accepts these arguments.
  auto element = std::make_shared<TElement>(std::forward<Arguments>(arguments)...);
  group.AddElement(element);
  return element;
}

}  // namespace

std::shared_ptr<GuiElementLabel> GuiElementLabel::Create(IGuiElementGroup& group,
                                                         GuiFormat format) {
  return CreateInGroup<GuiElementLabel>(group, std::move(format));
}

bool GuiElementLabel::RenderElement(const engine::Rectangle& position) {
  GetGui().Label(position, GetLabel(), GetStyle());
  return false;
}

GuiElementButton::GuiElementButton(GuiFormat format, std::function<void()> onPressed)
    : BaseGuiElement(std::move(format)) {
  onPressed_.Add(std::move(onPressed));
}

std::shared_ptr<GuiElementButton> GuiElementButton::Create(IGuiElementGroup& group,
                                                           GuiFormat format,
                                                           std::function<void()> onPressed) {
  return CreateInGroup<GuiElementButton>(group, std::move(format), std::move(onPressed));
}

bool GuiElementButton::RenderElement(const engine::Rectangle& position) {
  // Button draws and reports a press in the same call, so the handlers run in the middle of
  // rendering, before RenderElement returns.
  if (GetGui().Button(position, GetLabel(), GetStyle())) {
    onPressed_.Raise();
  }
  // A button has no value that could change.
  return false;
}

std::shared_ptr<GuiElementToggle> GuiElementToggle::Create(
    IGuiElementGroup& group, GuiFormat format, bool initialValue,
    std::function<void(bool)> onValueChanged) {
  return CreateInGroup<GuiElementToggle>(group, std::move(format), initialValue,
                                         std::move(onValueChanged));
}

bool GuiElementToggle::RenderElement(const engine::Rectangle& position) {
  // Toggle takes the old value and returns the one to use from now on. SetValue must come before
  // AcquireValueHasChanged, so that a click is reported in the same call that noticed it.
  SetValue(GetGui().Toggle(position, GetValue(), GetLabel(), GetStyle()));
  return AcquireValueHasChanged();
}

GuiElementSpacing::GuiElementSpacing(const glm::vec2& spacing)
    : BaseGuiElement(GuiFormat(engine::GuiContent::GetNone(), nullptr, GuiPadding(),
                               GuiAlignment::FixedSize(spacing))),
      spacing_(spacing) {
}

std::shared_ptr<GuiElementSpacing> GuiElementSpacing::Create(IGuiElementGroup& group,
                                                             const glm::vec2& spacing) {
  return CreateInGroup<GuiElementSpacing>(group, spacing);
}

// Uses spacing_ and not the alignment, because a limit of 0 there means no limit. A spacing of (4,
// 0) therefore really gets a height of 0.
engine::Rectangle GuiElementSpacing::CalculateBounds(const IGuiPositioning& positioning) {
  return {positioning.GetPosition().x, positioning.GetPosition().y, spacing_.x, spacing_.y};
}

}  // namespace Brumbold::Gui
