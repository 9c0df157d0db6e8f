#pragma once

#include <optional>
#include <string>

#include "engine/animation/animator.h"
#include "engine/ui/text_graphic.h"
#include "framework/ui/widgets/brumbold_button.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/menus/base/ui_area_popup_dependency.h"

namespace Game {

class IdleGame;
class MetaDataStorageIdleWorld;

// The card of one world (stadium): either the current one, or the next one with its price.
class PrestigeCell final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<PrestigeCell>& type);

  // An instant change skips the animations.
  enum class Change { Animated, Instant };

  // Returns the world's earnings bonus as a whole percentage.
  static std::string FormatBonus(const MetaDataStorageIdleWorld& world);

  static engine::Ref<engine::Sprite> LoadPicture(const MetaDataStorageIdleWorld& world);

  // Shows this world. Hides the card if the world doesn't exist.
  void Setup(const engine::Ref<IdleGame>& game, int worldIndex, Change change);
  void Refresh(Change change);
  int GetWorldIndex() const { return worldIndex_; }
  void SetCurrent();
  void SlideOut();

  // The buy button calls OnButtonPressed. The slide-out animation calls OnSlideOutDone at its end.
  void OnButtonPressed();
  void OnSlideOutDone();

  void OnEnabled() override;

 private:
  void ShowTexts() const;
  std::string Localise(const std::string& localeId) const;
  void EndQuestion();
  engine::Ref<engine::Animator> GetButtonAnimator() const;

  engine::Ref<engine::TextGraphic> currentTitle_;
  engine::Ref<engine::TextGraphic> nextTitle_;
  engine::Ref<engine::TextGraphic> baseName_;
  engine::Ref<engine::TextGraphic> earnings_;
  engine::Ref<engine::TextGraphic> startingMoney_;
  engine::Ref<UiAreaPopupDependency> dependency_;
  // This button's parent has an animator that shows whether the player can buy the world.
  engine::Ref<Brumbold::Ui::BrumboldButton> buyButton_;
  engine::Ref<engine::TextGraphic> buyButtonLabel_;
  engine::Ref<engine::TextGraphic> buyButtonCaption_;
  engine::Ref<Brumbold::Ui::BrumboldImage> picture_;

  engine::Ref<engine::Animator> animator_;
  engine::Ref<IdleGame> game_;
  int worldIndex_ = 0;
  // Null if the player is already in the last world, so that there is no next one.
  engine::Ref<MetaDataStorageIdleWorld> world_;
  // Whether the player is in this world. Otherwise, it is the next one.
  bool current_ = false;
  // When the player first pressed the buy button. This press only changes the button's text to "Are
  // you sure?", because the player can't return to the old world. Empty if the button isn't asking.
  std::optional<double> askedAt_;
};

}  // namespace Game
