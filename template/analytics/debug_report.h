#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/logger.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/controls/toggle_group.h"
#include "engine/ui/image.h"
#include "engine/ui/layout/content_size_fitter.h"
#include "engine/ui/layout/layout_element.h"
#include "engine/ui/mesh_text.h"
#include "engine/ui/pointer/pointer_event.h"

namespace Template {

// A row in a list for developers. Calls its callback when it is clicked.
class ReportEntry final : public engine::Component, public engine::IPointerClickHandler {
 public:
  static void Describe(engine::TypeBuilder<ReportEntry>& type);

  using Callback = std::function<void(const engine::Ref<ReportEntry>&)>;
  // If `texture` or `sprite` is null, the row has no icon.
  void Init(engine::LogType logType, const engine::Ref<engine::Texture>& texture,
            const std::string& label, const engine::Colour& backgroundColour, Callback callback);
  void Init(engine::LogType logType, const engine::Ref<engine::Sprite>& sprite, int spriteIndex,
            const std::string& label, const engine::Colour& backgroundColour, Callback callback);

  engine::LogType GetLogType() const { return logType_; }
  int GetSpriteIndex() const { return spriteIndex_; }
  const std::string& GetText() const { return label_->GetText(); }

  void OnPointerClick(engine::PointerEventData& data) override;

 private:
  engine::Ref<engine::Image> background_;
  engine::Ref<engine::Image> icon_;
  engine::Ref<engine::MeshText> label_;
  // These two members can be set in data files, but have no effect, because all rows are as wide as
  // the list that contains them.
  engine::Ref<engine::ContentSizeFitter> sizeFitter_;
  bool fitToMinimum_ = false;

  engine::LogType logType_ = engine::LogType::Log;
  int spriteIndex_ = 0;
  Callback callback_;
};

// The parts of two panels for developers: a log, and a list of assets that use memory. No code
// fills these panels yet.
class DebugConsoleStreamer final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<DebugConsoleStreamer>& type);

  engine::Ref<engine::SceneObject> consoleWindow;
  std::vector<engine::Ref<engine::Sprite>> iconSprites;
  engine::Ref<engine::RectTransform> scrollContent;
  engine::Ref<engine::LayoutElement> listSpacer;
  engine::Ref<ReportEntry> entryTemplate;
  engine::Colour entryBackgroundColour = engine::Colour{0, 0, 1, 1};
  engine::Ref<engine::SceneObject> popupDialog;
  engine::Ref<engine::MeshText> popupText;
  engine::Ref<engine::ContentSizeFitter> sizeFitter;
  engine::Ref<engine::LayoutElement> layoutElement;
  std::string toggleLabelFormat = "<size=40><sprite index={0}></size>{1}";
  engine::Ref<engine::Toggle> logToggle;
  engine::Ref<engine::MeshText> logToggleLabel;
  engine::Ref<engine::Toggle> warningToggle;
  engine::Ref<engine::MeshText> warningToggleLabel;
  engine::Ref<engine::Toggle> errorToggle;
  engine::Ref<engine::MeshText> errorToggleLabel;
  engine::Ref<engine::Button> clearButton;
};

class DebugProfileReport final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<DebugProfileReport>& type);

  engine::Ref<engine::SceneObject> busyMarker;
  engine::Colour entryBackgroundColour = engine::transparent;
  engine::Ref<engine::RectTransform> reportList;
  engine::Ref<engine::LayoutElement> listSpacer;
  engine::Ref<ReportEntry> entryTemplate;
  std::vector<std::string> tabTitles = {"TEXTURES", "MATERIALS", "MESHES", "MISSING"};
  std::vector<engine::Ref<engine::Image>> tabImages;
  engine::Ref<engine::ToggleGroup> tabGroup;
  engine::Ref<engine::ScrollView> scrollView;
  engine::Ref<engine::MeshText> informationText;
};

}  // namespace Template
