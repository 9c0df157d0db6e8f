#include "game/sample/sample_menu.h"

#include "engine/type/type_builder.h"
#include "engine/ui/button.h"
#include "engine/ui/text_graphic.h"
#include "game/sample/sample_game_manager.h"
#include "template/core/base_template_initialiser.h"

namespace Game::Sample {

namespace {
constexpr int rewardCoins = 100;
}

void SampleMenu::Describe(engine::TypeBuilder<SampleMenu>& type) {
  type.Base<engine::Component>();
  type.Member("coins", &SampleMenu::coins_);
  type.Member("facts", &SampleMenu::facts_);
  type.Member("message", &SampleMenu::message_);
  type.Member("rewardButton", &SampleMenu::rewardButton_);
  type.Member("breakButton", &SampleMenu::breakButton_);
  type.Member("soundButton", &SampleMenu::soundButton_);
  type.Member("privacyButton", &SampleMenu::privacyButton_);
  type.Member("restartButton", &SampleMenu::restartButton_);
}
ENGINE_REGISTER_TYPE(SampleMenu);

void SampleMenu::Setup(const engine::Ref<SampleGameManager>& manager) {
  manager_ = manager;
  const engine::Ref<Template::BaseTemplateInitialiser> initialiser =
      manager->GetTemplateInitialiser();
  facts_->SetText(initialiser->GetVersionText() + ", " +
                  (initialiser->IsFirstSession() ? "first" : "later") + " launch, segment " +
                  initialiser->GetSegment());

  const auto sayFailure = [this](const std::string& message) { Say("No advert: " + message); };
  OnClick(rewardButton_, [this, sayFailure] {
    const bool shown = manager_->ShowVideoReward(
        Template::AdvertServedReason::Reward,
        [this] {
          manager_->AddCoins(rewardCoins);
          Say("Thank you! " + std::to_string(rewardCoins) + " coins.");
        },
        [this] { Say("No coins without the whole advert."); }, sayFailure, "menu");
    if (!shown) {
      Say("There is no advert right now.");
    }
  });
  OnClick(breakButton_, [this, sayFailure] {
    const bool shown = manager_->ShowInterstitial(
        Template::AdvertServedReason::CloseMenu, [this] { Say("Play on!"); }, sayFailure);
    if (!shown) {
      Say("Not yet time for a break.");
    }
  });
  OnClick(soundButton_, [this] {
    manager_->SetSoundEnabled(!manager_->IsSoundEnabled());
    Say(manager_->IsSoundEnabled() ? "The sound is on." : "The sound is off.");
  });
  OnClick(privacyButton_, [this] {
    if (!manager_->ShowGdprSettings(nullptr) && !manager_->IsCcpaApplicable()) {
      Say("No privacy law holds here.");
    }
  });
  OnClick(restartButton_, [this] { manager_->RestartTemplate(); });
}

void SampleMenu::OnClick(const engine::Ref<engine::Button>& button, std::function<void()> action) {
  clicks_.push_back(button->Clicked().Subscribe(std::move(action)));
}

void SampleMenu::Say(const std::string& text) const {
  message_->SetText(text);
}

void SampleMenu::OnFrame() {
  if (manager_) {
    coins_->SetText(std::to_string(manager_->GetCoins()) + " coins");
  }
}

}  // namespace Game::Sample
