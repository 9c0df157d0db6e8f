#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <utility>

#include "engine/base/event.h"
#include "engine/base/services.h"
#include "framework/ui/immediate/gui_format.h"
#include "framework/ui/immediate/gui_positioning.h"

namespace Brumbold::Gui {

// An element of a debug screen. It is created once and drawn in every pass of the immediate GUI:
// the root first calls CalculateBounds for all elements, then Render.
class IGuiElement {
 public:
  virtual ~IGuiElement() = default;

  virtual bool IsEnabled() const = 0;
  virtual void SetEnabled(bool enabled) = 0;
  virtual engine::Rectangle CalculateBounds(const IGuiPositioning& positioning) = 0;
  virtual const GuiPadding& GetPadding() const = 0;
  virtual const std::optional<GuiAlignment>& GetAlignment() const = 0;
  // Returns whether the player has changed something in the element.
  virtual bool Render(const engine::Rectangle& position) = 0;
};

class IGuiElementGroup : public IGuiElement {
 public:
  virtual void AddElement(std::shared_ptr<IGuiElement> element) = 0;
};

// Base class of all elements and groups. For an element, IElement is IGuiElement; for a group, it
// is IGuiElementGroup.
template <typename IElement>
class GuiElementBase : public IElement {
 public:
  explicit GuiElementBase(GuiFormat format) : format_(std::move(format)) {}

  bool IsEnabled() const final { return enabled_; }
  void SetEnabled(bool enabled) final { enabled_ = enabled; }
  const GuiPadding& GetPadding() const final { return format_.padding; }
  const std::optional<GuiAlignment>& GetAlignment() const final { return format_.alignment; }

  // Measures the content with the element's style. Elements without a style must override this.
  engine::Rectangle CalculateBounds(const IGuiPositioning& positioning) override {
    const glm::vec2 size = format_.CalculatePaddedSize(GetStyle()->CalculateSize(*GetLabel()));
    return {positioning.GetPosition().x, positioning.GetPosition().y, size.x, size.y};
  }
  bool Render(const engine::Rectangle& position) final {
    engine::ImmediateGui& gui = GetGui();
    const bool wasEnabled = std::exchange(gui.enabled, enabled_);
    const bool hasChanged = RenderElement(position);
    gui.enabled = wasEnabled;
    return hasChanged;
  }

 protected:
  static engine::ImmediateGui& GetGui() { return engine::GetService<engine::ImmediateGui>(); }

  const GuiContentReference& GetLabel() const { return format_.content; }
  engine::GuiStyleReference GetStyle() const {
    return format_.HasStyle() ? format_.style : GetDefaultStyle();
  }

  virtual engine::GuiStyleReference GetDefaultStyle() const { return nullptr; }
  virtual bool RenderElement(const engine::Rectangle& position) = 0;

 private:
  GuiFormat format_;
  bool enabled_ = true;
};

using BaseGuiElement = GuiElementBase<IGuiElement>;

// An element with a value that the player can change.
template <typename TValue>
class BaseGuiElementValue : public BaseGuiElement {
 public:
  BaseGuiElementValue(GuiFormat format, TValue initialValue,
                      std::function<void(TValue)> onValueChanged = nullptr)
      : BaseGuiElement(std::move(format)), internalValue_(std::move(initialValue)) {
    if (onValueChanged) {
      onValueChanged_.Add(std::move(onValueChanged));
    }
  }

  const TValue& GetValue() const { return internalValue_; }
  void SetValue(TValue value) {
    if (value != internalValue_) {
      onValueChanged_.Raise(value);
      internalValue_ = std::move(value);
      valueHasChanged_ = true;
    }
  }
  // Raised with the new value, while GetValue still returns the old one.
  engine::Event<TValue>& OnValueChanged() { return onValueChanged_; }

 protected:
  // Returns whether the value has changed since the last call. In subclasses, RenderElement must
  // return this result.
  bool AcquireValueHasChanged() { return std::exchange(valueHasChanged_, false); }

 private:
  bool valueHasChanged_ = false;
  TValue internalValue_;
  engine::EventSource<TValue> onValueChanged_;
};

}  // namespace Brumbold::Gui
