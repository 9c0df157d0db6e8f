/*
 * Declares a scene component that shows coins and messages and turns button clicks into calls on
 * the game manager. The manager arrives through Setup, and the click subscriptions stay with the
 * component.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/scene/component.h"

namespace engine {
class Button;
class TextGraphic;
}  // namespace engine

namespace Game::Sample {

class SampleGameManager;

// The sample's only screen.
class SampleHome final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SampleHome>& type);

  void Setup(const engine::Ref<SampleGameManager>& manager);

 private:
  void OnClick(const engine::Ref<engine::Button>& button, std::function<void()> action);
  void ShowCoins() const;
  void Say(const std::string& text) const;

  engine::Ref<engine::TextGraphic> coins_;
  engine::Ref<engine::TextGraphic> facts_;
  engine::Ref<engine::TextGraphic> message_;
  engine::Ref<engine::Button> rewardButton_;
  engine::Ref<engine::Button> breakButton_;
  engine::Ref<engine::Button> soundButton_;
  engine::Ref<engine::Button> privacyButton_;
  engine::Ref<engine::Button> restartButton_;

  // Empty until Setup; ShowCoins and the click actions use it without a check.
  engine::Ref<SampleGameManager> manager_;
  std::vector<engine::Subscription> clicks_;
};

}  // namespace Game::Sample
