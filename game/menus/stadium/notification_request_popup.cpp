#include "game/menus/stadium/notification_request_popup.h"

#include "engine/type/type_builder.h"

namespace Game {

void NotificationRequestPopUp::Describe(engine::TypeBuilder<NotificationRequestPopUp>& type) {
  using Class = NotificationRequestPopUp;
  type.Base<GameMenu>();
  ENGINE_MEMBERS(Class, buyText_, descriptionText_, buyButton_);
}
ENGINE_REGISTER_TYPE(NotificationRequestPopUp);

void NotificationRequestPopUp::Setup(const engine::Ref<IdleGameManager>& gameManager) {
  GameMenu::Setup(gameManager);
  acceptClicks_ = buyButton_->Clicked().Subscribe([this] {
    Answer(true);
    Close();
  });
  // The base has the popup close first.
  declineClicks_ = GetCloseButton()->Clicked().Subscribe([this] { Answer(false); });
}

void NotificationRequestPopUp::SetText(const std::string& titleKey, const std::string& bodyKey,
                                       const std::string& buyKey, const std::string& sheet) {
  id_ = titleKey;
  const auto show = [&](const engine::Ref<engine::TextGraphic>& text, const std::string& key) {
    if (!key.empty()) {
      text->SetText(Localise(key, sheet));
    }
  };
  show(titleText_, titleKey);
  show(descriptionText_, bodyKey);
  show(buyText_, buyKey);
}

void NotificationRequestPopUp::GoBack() {
  Close();
  Answer(false);
}

void NotificationRequestPopUp::Answer(bool enable) {
  GetGameManager()->SetNotificationsEnabled(enable);
  GetGameManager()->LogDesignEvent(
      {"Building Notifications", enable ? "Enabled" : "Disabled", "In PopUp"});
}

bool NotificationRequestPopUp::BuyPressed(UpgradeCell* cell, const glm::vec2& position,
                                          IdleUpgrade idleUpgrade) {
  GetGameManager()->LogDesignEvent({"EnableNotifications", id_});
  return GameMenu::BuyPressed(cell, position, idleUpgrade);
}

}  // namespace Game
