#pragma once

#include <vector>

#include "framework/ui/immediate/gui_element.h"

namespace Brumbold::Gui {

// Places its elements one after the other. Measure it in each pass before it renders.
class BaseGuiElementGroup : public GuiElementBase<IGuiElementGroup> {
 public:
  explicit BaseGuiElementGroup(GuiFormat format = GuiFormat::Blank(),
                               std::function<void()> onElementsChanged = nullptr);
  explicit BaseGuiElementGroup(std::function<void()> onElementsChanged)
      : BaseGuiElementGroup(GuiFormat::Blank(), std::move(onElementsChanged)) {}

  int GetNumElements() const { return static_cast<int>(elements_.size()); }
  void AddElement(std::shared_ptr<IGuiElement> element) override;
  void Reset();

  // Raised by each render in which any element reported a change.
  engine::Event<>& OnElementsChanged() { return onElementsChanged_; }

  // Of the last measure, one for each element.
  const std::vector<engine::Rectangle>& GetElementBounds() const { return elementBounds_; }

  // Leaves the cursor where it is.
  engine::Rectangle CalculateBounds(const IGuiPositioning& positioning) override;

 protected:
  // Measures the element and moves the cursor past it.
  virtual engine::Rectangle UpdatePositioning(IGuiPositioning& positioning,
                                              IGuiElement& element) const = 0;
  bool RenderElement(const engine::Rectangle& position) override;

 private:
  std::vector<std::shared_ptr<IGuiElement>> elements_;
  std::vector<engine::Rectangle> elementBounds_;
  engine::Rectangle bounds_;
  engine::EventSource<> onElementsChanged_;
};

// Side by side. An element without an alignment takes the rest of the row.
class GuiElementHorizontalGroup final : public BaseGuiElementGroup {
 public:
  using BaseGuiElementGroup::BaseGuiElementGroup;
  static std::shared_ptr<GuiElementHorizontalGroup> Create(IGuiElementGroup& group,
                                                           GuiFormat format = GuiFormat::Blank());

 protected:
  engine::Rectangle UpdatePositioning(IGuiPositioning& positioning,
                                      IGuiElement& element) const override;
};

// One below the other, each at least as wide as what is left.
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
