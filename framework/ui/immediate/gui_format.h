#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/ui/immediate_gui.h"

namespace Brumbold::Gui {

using GuiContentReference = std::shared_ptr<const engine::GuiContent>;

// The empty space around an element.
struct GuiPadding {
  float top = 0;
  float left = 0;
  float bottom = 0;
  float right = 0;

  glm::vec2 TopLeft() const { return {left, top}; }
  glm::vec2 BottomRight() const { return {right, bottom}; }
  glm::vec2 Size() const { return TopLeft() + BottomRight(); }
  glm::vec2 CalculatePaddedSize(const glm::vec2& size) const { return size + Size(); }

  bool operator==(const GuiPadding&) const = default;
};

// The minimum and maximum size of an element. 0 means no limit.
struct GuiAlignment {
  glm::vec2 minSize{0};
  glm::vec2 maxSize{0};

  static GuiAlignment FixedWidth(float width) { return FixedSize(width, 0); }
  static GuiAlignment FixedHeight(float height) { return FixedSize(0, height); }
  static GuiAlignment FixedSize(float size) { return FixedSize(size, size); }
  static GuiAlignment FixedSize(float width, float height) { return FixedSize({width, height}); }
  static GuiAlignment FixedSize(const glm::vec2& size) { return {size, size}; }

  float CalculateWidth(float width) const;
  float CalculateHeight(float height) const;
};

// The content of an element, and its style, padding and size limits.
struct GuiFormat {
  static constexpr GuiPadding defaultPadding{1, 0, 1, 0};

  GuiFormat(GuiContentReference content, engine::GuiStyleReference style, GuiPadding padding,
            std::optional<GuiAlignment> alignment)
      : content(std::move(content)),
        style(std::move(style)),
        padding(padding),
        alignment(alignment) {}
  GuiFormat(std::string text, engine::GuiStyleReference style, GuiPadding padding,
            std::optional<GuiAlignment> alignment)
      : GuiFormat(engine::GuiContent::FromText(std::move(text)), std::move(style), padding,
                  alignment) {}
  explicit GuiFormat(engine::GuiStyleReference style)
      : GuiFormat(engine::GuiContent::GetNone(), std::move(style)) {}
  // Implicit, so that a text or other content can be passed as a format.
  GuiFormat(GuiContentReference content, engine::GuiStyleReference style = nullptr)  // NOLINT
      : GuiFormat(std::move(content), std::move(style), defaultPadding, std::nullopt) {}
  GuiFormat(std::string labelText, engine::GuiStyleReference style = nullptr)  // NOLINT
      : GuiFormat(engine::GuiContent::FromText(std::move(labelText)), std::move(style)) {}
  GuiFormat(const char* labelText) : GuiFormat(std::string(labelText)) {}  // NOLINT

  // Return a format without content or padding. All except Blank use a style of the current skin.
  static GuiFormat Blank() { return WithStyle(nullptr); }
  static GuiFormat Box() { return WithStyle(GetSkin().box); }
  static GuiFormat Button() { return WithStyle(GetSkin().button); }
  static GuiFormat Label() { return WithStyle(GetSkin().label); }

  static const engine::GuiSkin& GetSkin();

  bool HasStyle() const { return style != nullptr; }
  bool HasContent() const { return content != engine::GuiContent::GetNone(); }
  glm::vec2 CalculatePaddedSize(const glm::vec2& size) const {
    return padding.CalculatePaddedSize(size);
  }

  GuiContentReference content;
  engine::GuiStyleReference style;
  GuiPadding padding;
  std::optional<GuiAlignment> alignment;

 private:
  static GuiFormat WithStyle(engine::GuiStyleReference style) {
    return {engine::GuiContent::GetNone(), std::move(style), GuiPadding(), std::nullopt};
  }
};

// A GuiFormat (the content and style of an element) with options for the automatic layout of the
// immediate GUI.
struct GuiFormatLayout : GuiFormat {
  template <typename TContent>
  GuiFormatLayout(TContent content, engine::GuiStyleReference style = nullptr,  // NOLINT
                  std::vector<engine::GuiLayoutOption> options = {})
      : GuiFormat(std::move(content), std::move(style)), options(std::move(options)) {}
  GuiFormatLayout() : GuiFormatLayout(engine::GuiContent::GetNone()) {}

  std::vector<engine::GuiLayoutOption> options;
};

}  // namespace Brumbold::Gui
