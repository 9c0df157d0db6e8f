/*
 * Puts up a placeholder screen and reports once when it closes. Show builds the object, keeps it
 * across scene changes and hands the content to Open, which fills in the texts and connects the
 * button. The button, the countdown in OnFrame and outside callers all end in Close. `onClosed_`
 * is the shared state: while it is set, the screen still owes its caller a call.
 */
#include "template/adverts/stand_in_screen.h"

#include <utility>

#include "engine/assets/instantiate.h"
#include "engine/assets/resource_library.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_graphic.h"
#include "template/configuration/template_data_manager.h"

namespace Template {

namespace {

constexpr std::string_view standInTemplate = "ui/stand_in_screen";

// Only `text` is looked up, and only if it starts with "loc_"; without a data manager the key
// itself is shown. `detail` goes on a new line as it is, so "Visit" with detail "example" becomes
// two lines.
void ShowText(const engine::Ref<engine::TextGraphic>& shown, const std::string& text,
              const std::string& detail = {}) {
  if (!shown) {
    return;
  }
  std::string fullText = text;
  const auto data = engine::GetService<engine::Scenes>().FindComponent<TemplateDataManager>();
  if (data && text.starts_with("loc_")) {
    fullText = data->ConvertLocalisationText(text);
  }
  if (!detail.empty()) {
    fullText += "\n" + detail;
  }
  shown->SetText(fullText);
}

}  // namespace

void StandInScreen::Describe(engine::TypeBuilder<StandInScreen>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(StandInScreen, title_, text_, closeText_, closeButton_);
}
ENGINE_REGISTER_TYPE(StandInScreen);

void StandInScreen::Open(const StandInContent& content, std::function<void()> onClosed) {
  content_ = content;
  onClosed_ = std::move(onClosed);
  secondsLeft_ = content.secondsOpen;
  ShowText(title_, content.title);
  ShowText(text_, content.text, content.detail);
  ShowText(closeText_, content.closeText);
  if (closeButton_) {
    closeButton_->Clicked().Add(this, &StandInScreen::Close);
  }
}

void StandInScreen::Close() {
  engine::Destroy(GetSceneObject());
  // Clear the callback, so that a second call of Close does not call it again.
  const std::function<void()> onClosed = std::exchange(onClosed_, nullptr);
  // By now `onClosed_` is empty, so a callback that calls Close again finds nothing to run.
  if (onClosed) {
    onClosed();
  }
}

void StandInScreen::OnFrame() {
  // There is no callback if the screen has already been closed, or if nobody waits for it.
  if (onClosed_ && content_.secondsOpen > 0) {
    // Counts in unscaled time, so slowing the game down does not prolong the screen. With
    // `secondsOpen` 2 and frames of 0.5 seconds, the fourth frame reaches 0 and closes it.
    secondsLeft_ -= engine::GetService<engine::FrameTime>().unscaledDeltaTime;
    if (secondsLeft_ <= 0) {
      Close();
    }
  }
}

engine::Ref<StandInScreen> StandInScreen::Show(const StandInContent& content,
                                               std::function<void()> onClosed) {
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  const auto source =
      engine::GetService<engine::ResourceLibrary>().Load<engine::SceneObject>(standInTemplate);
  // If the game has no such prefab, the screen is invisible, but it still closes after secondsOpen.
  const engine::Ref<engine::SceneObject> object =
      source ? engine::Instantiate(source) : scenes.CreateObject("StandInScreen");
  scenes.KeepAcrossScenes(object);
  engine::Ref<StandInScreen> screen = object->GetComponent<StandInScreen>();
  // A component added here has no UI elements assigned, which is why ShowText and Open check
  // theirs for null.
  if (!screen) {
    screen = object->AddComponent<StandInScreen>();
  }
  screen->Open(content, std::move(onClosed));
  return screen;
}

}  // namespace Template
