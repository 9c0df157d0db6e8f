#include "template/analytics/debug_report.h"

#include <utility>

#include "engine/pictures/sprite.h"
#include "engine/type/type_builder.h"

namespace Template {

void ReportEntry::Describe(engine::TypeBuilder<ReportEntry>& type) {
  type.Base<engine::Component>();
  type.Member("background", &ReportEntry::background_);
  type.Member("icon", &ReportEntry::icon_);
  type.Member("label", &ReportEntry::label_);
}
ENGINE_REGISTER_TYPE(ReportEntry);

void DebugConsoleStreamer::Describe(engine::TypeBuilder<DebugConsoleStreamer>& type) {
  type.Base<engine::Component>();
  type.Member("consoleWindow", &DebugConsoleStreamer::consoleWindow);
  type.Member("iconSprites", &DebugConsoleStreamer::iconSprites);
  type.Member("scrollContent", &DebugConsoleStreamer::scrollContent);
  type.Member("listSpacer", &DebugConsoleStreamer::listSpacer);
  type.Member("entryTemplate", &DebugConsoleStreamer::entryTemplate);
  type.Member("entryBackgroundColour", &DebugConsoleStreamer::entryBackgroundColour);
  type.Member("popupDialog", &DebugConsoleStreamer::popupDialog);
  type.Member("popupText", &DebugConsoleStreamer::popupText);
  type.Member("sizeFitter", &DebugConsoleStreamer::sizeFitter);
  type.Member("layoutElement", &DebugConsoleStreamer::layoutElement);
  type.Member("toggleLabelFormat", &DebugConsoleStreamer::toggleLabelFormat);
  type.Member("logToggle", &DebugConsoleStreamer::logToggle);
  type.Member("logToggleLabel", &DebugConsoleStreamer::logToggleLabel);
  type.Member("warningToggle", &DebugConsoleStreamer::warningToggle);
  type.Member("warningToggleLabel", &DebugConsoleStreamer::warningToggleLabel);
  type.Member("errorToggle", &DebugConsoleStreamer::errorToggle);
  type.Member("errorToggleLabel", &DebugConsoleStreamer::errorToggleLabel);
  type.Member("clearButton", &DebugConsoleStreamer::clearButton);
}
ENGINE_REGISTER_TYPE(DebugConsoleStreamer);

void DebugProfileReport::Describe(engine::TypeBuilder<DebugProfileReport>& type) {
  type.Base<engine::Component>();
  type.Member("busyMarker", &DebugProfileReport::busyMarker);
  type.Member("entryBackgroundColour", &DebugProfileReport::entryBackgroundColour);
  type.Member("reportList", &DebugProfileReport::reportList);
  type.Member("listSpacer", &DebugProfileReport::listSpacer);
  type.Member("entryTemplate", &DebugProfileReport::entryTemplate);
  type.Member("tabTitles", &DebugProfileReport::tabTitles);
  type.Member("tabImages", &DebugProfileReport::tabImages);
  type.Member("tabGroup", &DebugProfileReport::tabGroup);
  type.Member("scrollView", &DebugProfileReport::scrollView);
  type.Member("informationText", &DebugProfileReport::informationText);
}
ENGINE_REGISTER_TYPE(DebugProfileReport);

void ReportEntry::Init(engine::LogType logType, const engine::Ref<engine::Texture>& texture,
                       const std::string& label, const engine::Colour& backgroundColour,
                       Callback callback) {
  engine::Ref<engine::Sprite> sprite;
  if (texture) {
    sprite = engine::CreateDataAsset<engine::Sprite>();
    sprite->SetTexture(texture);
  }
  Init(logType, sprite, spriteIndex_, label, backgroundColour, std::move(callback));
}

void ReportEntry::Init(engine::LogType logType, const engine::Ref<engine::Sprite>& sprite,
                       int spriteIndex, const std::string& label,
                       const engine::Colour& backgroundColour, Callback callback) {
  logType_ = logType;
  spriteIndex_ = spriteIndex;
  if (background_) {
    background_->SetColour(backgroundColour);
  }
  icon_->SetSprite(sprite);
  icon_->GetSceneObject()->SetActive(static_cast<bool>(sprite));
  label_->SetText(label);
  callback_ = std::move(callback);
}

void ReportEntry::OnPointerClick(engine::PointerEventData& /*data*/) {
  if (callback_) {
    callback_(engine::Ref<ReportEntry>(this));
  }
}

}  // namespace Template
