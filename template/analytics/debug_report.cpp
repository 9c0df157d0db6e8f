/*
 * Tells the engine's type system which members of the developer panels can be set in data files,
 * and implements the rows of their lists. A row gets its content and callback from Init, and
 * passes itself to the callback when it is clicked. Init must run after the row's icon and label
 * have been set, because it writes to both of them.
 */
#include "template/analytics/debug_report.h"

#include <utility>

#include "engine/pictures/sprite.h"
#include "engine/type/type_builder.h"

namespace Template {

void ReportEntry::Describe(engine::TypeBuilder<ReportEntry>& type) {
  type.Base<engine::Component>();
  // The log type, the sprite index and the callback are not listed here, because they come from
  // Init.
  ENGINE_MEMBERS(ReportEntry, background_, icon_, label_, sizeFitter_, fitToMinimum_);
}
ENGINE_REGISTER_TYPE(ReportEntry);

void DebugConsoleStreamer::Describe(engine::TypeBuilder<DebugConsoleStreamer>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(DebugConsoleStreamer, consoleWindow, iconSprites, scrollContent, listSpacer,
                 entryTemplate, entryBackgroundColour, popupDialog, popupText, sizeFitter,
                 layoutElement, toggleLabelFormat, logToggle, logToggleLabel, warningToggle,
                 warningToggleLabel, errorToggle, errorToggleLabel, clearButton);
}
ENGINE_REGISTER_TYPE(DebugConsoleStreamer);

void DebugProfileReport::Describe(engine::TypeBuilder<DebugProfileReport>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(DebugProfileReport, busyMarker, entryBackgroundColour, reportList, listSpacer,
                 entryTemplate, tabTitles, tabImages, tabGroup, scrollView, informationText);
}
ENGINE_REGISTER_TYPE(DebugProfileReport);

void ReportEntry::Init(engine::LogType logType, const engine::Ref<engine::Texture>& texture,
                       const std::string& label, const engine::Colour& backgroundColour,
                       Callback callback) {
  engine::Ref<engine::Sprite> sprite;
  if (texture) {
    // Each call with a texture creates a new sprite, because the icon can only show sprites.
    sprite = engine::CreateDataAsset<engine::Sprite>();
    sprite->SetTexture(texture);
  }
  // The sprite index stays as it is, because it has no meaning for a texture.
  Init(logType, sprite, spriteIndex_, label, backgroundColour, std::move(callback));
}

void ReportEntry::Init(engine::LogType logType, const engine::Ref<engine::Sprite>& sprite,
                       int spriteIndex, const std::string& label,
                       const engine::Colour& backgroundColour, Callback callback) {
  logType_ = logType;
  spriteIndex_ = spriteIndex;
  // Only the background is optional. The icon and the label are used without a check.
  if (background_) {
    background_->SetColour(backgroundColour);
  }
  icon_->SetSprite(sprite);
  // Setting the state in both directions lets a row be initialised again: a null sprite hides the
  // icon, and a later sprite shows it again.
  icon_->GetSceneObject()->SetActive(static_cast<bool>(sprite));
  label_->SetText(label);
  // This replaces the callback of an earlier Init. With an empty one, clicks do nothing.
  callback_ = std::move(callback);
}

void ReportEntry::OnPointerClick(engine::PointerEventData& /*data*/) {
  if (callback_) {
    callback_(engine::Ref<ReportEntry>(this));
  }
}

}  // namespace Template
