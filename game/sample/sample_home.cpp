/*
 * Drives a screen of three texts and five buttons. Setup takes the manager, fills the texts and
 * ties each button to a call on the manager, whose outcome comes back as a returned flag or
 * through a callback and mostly ends in the message text. The coins aren't kept here: ShowCoins
 * reads them from the manager each time.
 */
#include "game/sample/sample_home.h"

#include "engine/type/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_graphic.h"
#include "game/sample/sample_game_manager.h"
#include "template/game/base_template_initialiser.h"

namespace Game::Sample {

namespace {
constexpr int rewardCoins = 100;
}

// Each string ties a name to a private field. No code in this class assigns these references, so
// Setup relies on them being filled beforehand.
void SampleHome::Describe(engine::TypeBuilder<SampleHome>& type) {
  type.Base<engine::Component>();
  type.Member("coins", &SampleHome::coins_);
  type.Member("facts", &SampleHome::facts_);
  type.Member("message", &SampleHome::message_);
  type.Member("rewardButton", &SampleHome::rewardButton_);
  type.Member("breakButton", &SampleHome::breakButton_);
  type.Member("soundButton", &SampleHome::soundButton_);
  type.Member("privacyButton", &SampleHome::privacyButton_);
  type.Member("restartButton", &SampleHome::restartButton_);
}
ENGINE_REGISTER_TYPE(SampleHome);

// Meant for one call per object: clicks_ only grows, so a second call would give each button a
// second action.
void SampleHome::Setup(const engine::Ref<SampleGameManager>& manager) {
  manager_ = manager;
  const engine::Ref<Template::BaseTemplateInitialiser> initialiser =
      manager->GetTemplateInitialiser();
  facts_->SetText(initialiser->GetVersionText() + ", " +
                  (initialiser->IsFirstSession() ? "first" : "later") + " launch, segment " +
                  initialiser->GetSegment());

  ShowCoins();

  // The click actions below take copies of this, since they run long after Setup has returned.
  const auto sayFailure = [this](const std::string& message) { Say("No advert: " + message); };
  OnClick(rewardButton_, [this, sayFailure] {
    const bool shown = manager_->ShowVideoReward(
        Template::AdvertServedReason::Reward,
        [this] {
          // The coins are added here and not when ShowVideoReward returns, so an advert that is
          // broken off pays nothing. ShowCoins comes second because it reads the stored balance:
          // 50 coins become "150 coins".
          manager_->AddCoins(rewardCoins);
          ShowCoins();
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
    // Asks again after the change, so the message tells what was stored.
    Say(manager_->IsSoundEnabled() ? "The sound is on." : "The sound is off.");
  });
  OnClick(privacyButton_, [this] {
    // The second question is asked only if no settings were shown, and the message needs a no to
    // both.
    if (!manager_->ShowGdprSettings(nullptr) && !manager_->IsCcpaApplicable()) {
      Say("No privacy law holds here.");
    }
  });
  OnClick(restartButton_, [this] { manager_->RestartTemplate(); });
}

void SampleHome::OnClick(const engine::Ref<engine::Button>& button, std::function<void()> action) {
  clicks_.push_back(button->Clicked().Subscribe(std::move(action)));
}

void SampleHome::Say(const std::string& text) const {
  message_->SetText(text);
}

void SampleHome::ShowCoins() const {
  coins_->SetText(std::to_string(manager_->GetCoins()) + " coins");
}

}  // namespace Game::Sample
