/*
 * Asks a yes-or-no question, then passes the answer to the game and to the event log. SetText
 * keeps the keys and the sheet, and Refresh looks them up, so that later refreshes can show the
 * texts again. The two buttons connected in Setup and the GoBack function all end in SaveAnswer.
 */
#include "game/menus/stadium/notification_request_popup.h"

#include "engine/type/type_builder.h"
#include "game/idle/idle_game.h"

namespace Game {

void NotificationRequestPopUp::Describe(engine::TypeBuilder<NotificationRequestPopUp>& type) {
  using Class = NotificationRequestPopUp;
  type.Base<GameMenu>();
  ENGINE_MEMBERS(Class, icon_, buyText_, descriptionText_, buyButton_);
}
ENGINE_REGISTER_TYPE(NotificationRequestPopUp);

void NotificationRequestPopUp::Setup(const engine::Ref<IdleGame>& game) {
  GameMenu::Setup(game);
  acceptClicks_ = buyButton_->Clicked().Subscribe([this] {
    SaveAnswer(Answer::Yes);
    Close();
  });
  // GameMenu::Setup has already connected this button to Close, so only save the answer here.
  declineClicks_ = GetCloseButton()->Clicked().Subscribe([this] { SaveAnswer(Answer::No); });
}

void NotificationRequestPopUp::SetText(const std::string& titleKey, const std::string& bodyKey,
                                       const std::string& buyKey, const std::string& sheet) {
  // The sheet is replaced even if a key isn't, so a key that is kept is looked up in the new sheet
  // from now on.
  sheet_ = sheet;
  const auto replace = [](std::string& key, const std::string& newKey) {
    if (!newKey.empty()) {
      key = newKey;
    }
  };
  replace(titleKey_, titleKey);
  replace(bodyKey_, bodyKey);
  replace(buyKey_, buyKey);
  Refresh();
}

void NotificationRequestPopUp::Refresh() {
  GameMenu::Refresh();
  const auto show = [this](const engine::Ref<engine::TextGraphic>& text, const std::string& key) {
    // The keys are empty until the first call of SetText. Until then, this step leaves the texts
    // alone.
    if (!key.empty()) {
      text->SetText(Localise(key, sheet_));
    }
  };
  show(titleText_, titleKey_);
  show(descriptionText_, bodyKey_);
  show(buyText_, buyKey_);
}

void NotificationRequestPopUp::GoBack() {
  Close();
  SaveAnswer(Answer::No);
}

void NotificationRequestPopUp::SaveAnswer(Answer answer) {
  const bool enable = answer == Answer::Yes;
  GetGame()->SetNotificationsEnabled(enable);
  GetGame()->LogDesignEvent(
      {"Building Notifications", enable ? "Enabled" : "Disabled", "In PopUp"});
}

bool NotificationRequestPopUp::BuyPressed(UpgradeCell* cell, const glm::vec2& position,
                                          IdleUpgrade idleUpgrade) {
  // The title key in the event shows which request the popup was displaying when the button was
  // pressed.
  GetGame()->LogDesignEvent({"EnableNotifications", titleKey_});
  return GameMenu::BuyPressed(cell, position, idleUpgrade);
}

}  // namespace Game
