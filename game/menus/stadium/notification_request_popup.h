#pragma once

#include "engine/ui/image.h"
#include "framework/ui/widgets/brumbold_button.h"
#include "game/menus/base/game_menu.h"

namespace Game {

// Asks the player whether the game may send notifications. Closing the popup means no.
class NotificationRequestPopUp final : public GameMenu, public INotificationRequest {
 public:
  static void Describe(engine::TypeBuilder<NotificationRequestPopUp>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  // Selects the translated texts by their keys in a sheet of the translation table. If a key is
  // empty, its text doesn't change.
  void SetText(const std::string& titleKey, const std::string& bodyKey, const std::string& buyKey,
               const std::string& sheet) override;
  void Refresh() override;
  void GoBack() override;
  bool BuyPressed(UpgradeCell* cell, const glm::vec2& position, IdleUpgrade idleUpgrade) override;
  // Does nothing, because the popup stays until the player has answered.
  void Hide() {}

 private:
  enum class Answer { Yes, No };
  void SaveAnswer(Answer answer);

  engine::Ref<engine::Image> icon_;
  engine::Ref<engine::TextGraphic> buyText_;
  engine::Ref<engine::TextGraphic> descriptionText_;
  engine::Ref<Brumbold::Ui::BrumboldButton> buyButton_;

  // The keys of the translated texts, and the sheet of the translation table that contains them.
  std::string sheet_;
  std::string titleKey_;
  std::string bodyKey_;
  std::string buyKey_;
  engine::Subscription acceptClicks_;
  engine::Subscription declineClicks_;
};

}  // namespace Game
