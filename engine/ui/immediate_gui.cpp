#include "engine/ui/immediate_gui.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/platform/input.h"
#include "engine/platform/screen.h"
#include "engine/scene/frame_steps.h"

namespace engine {

namespace {

// Returns the size of the text in characters: the length of its longest line, and the number of
// lines.
glm::vec2 CountColumnsAndLines(const std::string& text) {
  if (text.empty()) {
    return {0, 0};
  }
  float maxLength = 0;
  float length = 0;
  float lines = 1;
  for (const char byte : text) {
    // The second and later bytes of a UTF-8 character have this form.
    const bool continuesCharacter = (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
    if (byte == '\n') {
      length = 0;
      ++lines;
    } else if (!continuesCharacter) {
      ++length;
      maxLength = std::max(maxLength, length);
    }
  }
  return {maxLength, lines};
}

std::optional<glm::vec2> FindPress() {
  for (const Touch& touch : GetService<Input>().GetTouches()) {
    if (touch.phase == TouchPhase::Began) {
      // The y coordinate of a touch is measured from the bottom of the screen, and that of a
      // control from the top.
      const auto height = static_cast<float>(GetService<Screen>().height);
      return glm::vec2(touch.position.x, height - touch.position.y);
    }
  }
  return std::nullopt;
}

}  // namespace

ImmediateGui::ImmediateGui() {
  // Start a new pass early in each frame: the controls of the last frame have been drawn, and no
  // new ones have been added yet.
  GetService<FrameSteps>().Add(FrameStep::PointerEvents,
                               [this] { BeginPass(visible ? FindPress() : std::nullopt); });
}

std::shared_ptr<const GuiContent> GuiContent::FromText(std::string text) {
  return std::make_shared<GuiContent>(GuiContent{std::move(text), nullptr, ""});
}

const std::shared_ptr<const GuiContent>& GuiContent::GetNone() {
  static const std::shared_ptr<const GuiContent> none = std::make_shared<GuiContent>();
  return none;
}

glm::vec2 GuiStyle::CalculateSize(const GuiContent& content) const {
  glm::vec2 size = CountColumnsAndLines(content.text) * letterSize;
  if (content.image) {
    size.x += static_cast<float>(content.image->GetWidth());
    size.y = std::max(size.y, static_cast<float>(content.image->GetHeight()));
  }
  return size + margin * 2.0f;
}

void ImmediateGui::BeginPass(const std::optional<glm::vec2>& press) {
  controls_.clear();
  press_ = press;
}

void ImmediateGui::Box(const Rectangle& position, const std::shared_ptr<const GuiContent>& content,
                       const GuiStyleReference& style) {
  controls_.push_back({Control::Kind::Box, position, content, style, enabled});
}

void ImmediateGui::Label(const Rectangle& position,
                         const std::shared_ptr<const GuiContent>& content,
                         const GuiStyleReference& style) {
  controls_.push_back({Control::Kind::Label, position, content, style, enabled});
}

bool ImmediateGui::Button(const Rectangle& position,
                          const std::shared_ptr<const GuiContent>& content,
                          const GuiStyleReference& style) {
  controls_.push_back({Control::Kind::Button, position, content, style, enabled});
  return ConsumePress(position);
}

bool ImmediateGui::Toggle(const Rectangle& position, bool value,
                          const std::shared_ptr<const GuiContent>& content,
                          const GuiStyleReference& style) {
  const bool isOn = ConsumePress(position) ? !value : value;
  controls_.push_back({Control::Kind::Toggle, position, content, style, enabled, isOn});
  return isOn;
}

bool ImmediateGui::ConsumePress(const Rectangle& position) {
  if (!enabled || !press_ || !position.Contains(*press_)) {
    return false;
  }
  press_.reset();
  return true;
}

}  // namespace engine
