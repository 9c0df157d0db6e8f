#pragma once

#include <vector>

#include "framework/ui/immediate/gui_element.h"

namespace Brumbold::Gui {

// Arranges its elements one after another. Call CalculateBounds before Render in each pass.
class BaseGuiElementGroup : public GuiElementBase<IGuiElementGroup> {
 public:
  explicit BaseGuiElementGroup(GuiFormat format = GuiFormat::Blank(),
                               std::function<void()> onElementsChanged = nullptr);
  explicit BaseGuiElementGroup(std::function<void()> onElementsChanged)
      : BaseGuiElementGroup(GuiFormat::Blank(), std::move(onElementsChanged)) {}

  int GetNumElements() const { return static_cast<int>(elements_.size()); }
  void AddElement(std::shared_ptr<IGuiElement> element) override;
  void Reset();

  // Raised by each Render in which an element has reported a change.
  engine::Event<>& OnElementsChanged() { return onElementsChanged_; }

  // The bounds of each element at the last CalculateBounds.
  const std::vector<engine::Rectangle>& GetElementBounds() const { return elementBounds_; }

  // Measures all elements of the group. Doesn't change `positioning`.
  engine::Rectangle CalculateBounds(const IGuiPositioning& positioning) override;

 protected:
  // Returns the bounds of an element that is placed at `positioning`. Also moves `positioning` to
  // the place of the next element.
  virtual engine::Rectangle UpdatePositioning(IGuiPositioning& positioning,
                                              IGuiElement& element) const = 0;
  bool RenderElement(const engine::Rectangle& position) override;

 private:
  std::vector<std::shared_ptr<IGuiElement>> elements_;
  std::vector<engine::Rectangle> elementBounds_;
  engine::Rectangle bounds_;
  engine::EventSource<> onElementsChanged_;
};

// Arranges its elements side by side. An element without a GuiAlignment, which limits its size,
// takes the rest of the row.
class GuiElementHorizontalGroup final : public BaseGuiElementGroup {
 public:
  using BaseGuiElementGroup::BaseGuiElementGroup;
  static std::shared_ptr<GuiElementHorizontalGroup> Create(IGuiElementGroup& group,
                                                           GuiFormat format = GuiFormat::Blank());

 protected:
  engine::Rectangle UpdatePositioning(IGuiPositioning& positioning,
                                      IGuiElement& element) const override;
};

// Arranges its elements below each other. Each fills the available width.
class GuiElementVerticalGroup final : public BaseGuiElementGroup {
 public:
  static constexpr float indentSpacing = 10;

  using BaseGuiElementGroup::BaseGuiElementGroup;
  static std::shared_ptr<GuiElementVerticalGroup> Create(IGuiElementGroup& group,
                                                         GuiFormat format = GuiFormat::Blank());

 protected:
  engine::Rectangle UpdatePositioning(IGuiPositioning& positioning,
                                      IGuiElement& element) const override;
};

}  // namespace Brumbold::Gui
