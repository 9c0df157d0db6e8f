/*
 * Declares the elements that a GUI group can hold. Label, button and toggle each pair a default
 * style from the current skin with their own drawing. Spacing draws nothing and works only through
 * the bounds it reports. Create is the usual entry point, since a constructor alone does not add
 * the element to a group.
 */
#pragma once

#include "framework/ui/immediate/gui_element.h"

namespace Brumbold::Gui {

// The Create functions of these classes also add the new element to the group.

class GuiElementLabel final : public BaseGuiElement {
 public:
  using BaseGuiElement::BaseGuiElement;
  static std::shared_ptr<GuiElementLabel> Create(IGuiElementGroup& group, GuiFormat format);

 protected:
  // The skin is looked up on each call and not stored, so the result follows the skin that the GUI
  // service has at that moment.
  engine::GuiStyleReference GetDefaultStyle() const override { return GuiFormat::GetSkin().label; }
  bool RenderElement(const engine::Rectangle& position) override;
};

class GuiElementButton final : public BaseGuiElement {
 public:
  GuiElementButton(GuiFormat format, std::function<void()> onPressed);
  static std::shared_ptr<GuiElementButton> Create(IGuiElementGroup& group, GuiFormat format,
                                                  std::function<void()> onPressed);

  // Lets other code add handlers besides the callback that was given to the constructor.
  // RenderElement raises the event.
  engine::Event<>& OnPressed() { return onPressed_; }

 protected:
  engine::GuiStyleReference GetDefaultStyle() const override { return GuiFormat::GetSkin().button; }
  bool RenderElement(const engine::Rectangle& position) override;

 private:
  engine::EventSource<> onPressed_;
};

// The base class keeps the current value and notices changes. This class only draws the toggle and
// passes the result back to the base.
class GuiElementToggle final : public BaseGuiElementValue<bool> {
 public:
  using BaseGuiElementValue::BaseGuiElementValue;
  static std::shared_ptr<GuiElementToggle> Create(IGuiElementGroup& group, GuiFormat format,
                                                  bool initialValue,
                                                  std::function<void(bool)> onValueChanged);

 protected:
  engine::GuiStyleReference GetDefaultStyle() const override { return GuiFormat::GetSkin().toggle; }
  bool RenderElement(const engine::Rectangle& position) override;
};

// An empty space of a fixed size.
class GuiElementSpacing final : public BaseGuiElement {
 public:
  static constexpr float defaultHorizontal = 4;
  static constexpr float defaultVertical = 4;

  explicit GuiElementSpacing(const glm::vec2& spacing);
  // Uses the same length in both directions, so that the gap works in a horizontal and in a
  // vertical group: 8 gives an area of 8 by 8.
  static std::shared_ptr<GuiElementSpacing> Create(IGuiElementGroup& group, float spacing) {
    return Create(group, spacing, spacing);
  }
  static std::shared_ptr<GuiElementSpacing> Create(IGuiElementGroup& group, float horizontalSpacing,
                                                   float verticalSpacing) {
    return Create(group, glm::vec2(horizontalSpacing, verticalSpacing));
  }
  static std::shared_ptr<GuiElementSpacing> Create(IGuiElementGroup& group,
                                                   const glm::vec2& spacing);
  static std::shared_ptr<GuiElementSpacing> CreateDefault(IGuiElementGroup& group) {
    return Create(group, defaultHorizontal, defaultVertical);
  }

  engine::Rectangle CalculateBounds(const IGuiPositioning& positioning) override;

 protected:
  // Nothing is drawn and there is no value to change. The gap comes from CalculateBounds alone.
  bool RenderElement(const engine::Rectangle& /*position*/) override { return false; }

 private:
  // Kept in addition to the fixed size in the format, because CalculateBounds needs the exact
  // lengths, including 0.
  glm::vec2 spacing_;
};

}  // namespace Brumbold::Gui
