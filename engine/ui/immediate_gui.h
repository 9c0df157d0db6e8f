#pragma once

#include <glm/vec2.hpp>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/fonts/text_anchor.h"
#include "engine/maths/colour.h"
#include "engine/maths/geometry.h"
#include "engine/pictures/texture.h"

namespace engine {

// What a control of the immediate GUI shows. Never changes, so that several controls can share it.
struct GuiContent {
  std::string text;
  Ref<Texture> image;
  std::string tooltip;

  static std::shared_ptr<const GuiContent> FromText(std::string text);
  // Empty content, for controls without text or image.
  static const std::shared_ptr<const GuiContent>& GetNone();
};

// The look of one kind of control. CalculateSize treats all letters as equally large.
struct GuiStyle {
  std::string name;
  glm::vec2 letterSize{8, 16};
  // The space around the content: `x` at the left and right, `y` above and below.
  glm::vec2 margin{4, 2};
  TextAnchor alignment = TextAnchor::UpperLeft;
  Colour textColour = white;

  glm::vec2 CalculateSize(const GuiContent& content) const;
};

using GuiStyleReference = std::shared_ptr<const GuiStyle>;

struct GuiSkin {
  GuiStyleReference box = std::make_shared<GuiStyle>(GuiStyle{"box"});
  GuiStyleReference button = std::make_shared<GuiStyle>(GuiStyle{"button"});
  GuiStyleReference label = std::make_shared<GuiStyle>(GuiStyle{"label"});
  GuiStyleReference toggle = std::make_shared<GuiStyle>(GuiStyle{"toggle"});
};

// A size constraint for the automatic layout of the immediate GUI.
struct GuiLayoutOption {
  enum class Kind { Width, Height, MinWidth, MinHeight, MaxWidth, MaxHeight };

  Kind kind;
  float value;
};

// Controls for debug screens, without scene objects. Call Button, Label and so on again in each
// frame. A press also reaches whatever is below the control. Positions are in pixels from the upper
// left corner.
//
// Get the GUI with GetService<ImmediateGui>().
class ImmediateGui {
 public:
  struct Control {
    enum class Kind { Box, Label, Button, Toggle };

    Kind kind;
    Rectangle position;
    std::shared_ptr<const GuiContent> content;
    GuiStyleReference style;
    bool enabled;
    // Whether a toggle is on. If it was pressed in this frame, this is the new state.
    bool isOn = false;
  };

  ImmediateGui();

  // Called in each frame before code adds controls. Removes the controls of the last frame. `press`
  // is the position of a touch that has just begun, if there is one.
  void BeginPass(const std::optional<glm::vec2>& press);
  // Returns the controls in drawing order.
  const std::vector<Control>& GetControls() const { return controls_; }

  void Box(const Rectangle& position, const std::shared_ptr<const GuiContent>& content,
           const GuiStyleReference& style);
  void Label(const Rectangle& position, const std::shared_ptr<const GuiContent>& content,
             const GuiStyleReference& style);
  // Returns whether the button was pressed.
  bool Button(const Rectangle& position, const std::shared_ptr<const GuiContent>& content,
              const GuiStyleReference& style);
  // Returns the new value if the toggle was pressed, otherwise `value`.
  bool Toggle(const Rectangle& position, bool value,
              const std::shared_ptr<const GuiContent>& content, const GuiStyleReference& style);

  // Whether the GUI is drawn. Set by a command-line option for developers.
  bool visible = false;
  // Whether the controls that are added from now on react to presses.
  bool enabled = true;
  GuiSkin skin;

 private:
  // Returns whether the player has pressed this area. If controls overlap, only the first one that
  // calls this gets the press.
  bool ConsumePress(const Rectangle& position);

  std::vector<Control> controls_;
  std::optional<glm::vec2> press_;
};

}  // namespace engine
