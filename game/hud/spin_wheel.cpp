#include "game/hud/spin_wheel.h"

#include <algorithm>
#include <string>
#include <type_traits>
#include <utility>

#include "engine/assets/resource_library.h"
#include "engine/base/errors.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/text/text.h"
#include "framework/persistence/tables/localisation_helper.h"
#include "framework/ui/binding/animation/ui_data_storage_node_animator.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/effects/particle_nodes.h"
#include "framework/ui/binding/layout/ui_data_storage_node_transform.h"
#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_timer.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "framework/ui/data/selector_nodes.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "game/economy/earning_rates.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/hud/main_menu_panel.h"
#include "game/idle/idle_game.h"
#include "game/idle/rewarded_placements.h"
#include "game/idle/sessions.h"
#include "game/nodes/main_menu_nodes.h"
#include "template/panels/template_ui_manager.h"

namespace Game {

namespace {

using SpinType = MetaDataStorageIdleSpin::Type;

constexpr float turnDuration = 4;
constexpr int turnLoops = 3;
constexpr float prizeDelay = 1;

std::string GetKey(const std::string& id) {
  return Brumbold::Localisation::LocalisationHelper::FormatLocalisationKey("idle", id);
}

const char* GetSegmentKey(SpinType type) {
  switch (type) {
    case SpinType::FreeSpin:
      return "spin_free";
    case SpinType::Reward:
      return "spin_reward";
    case SpinType::HardCurrency:
      return "spin_hardcurrency";
    case SpinType::RecruitsCargo:
      return "spin_addition";
    default:
      return "spin_duration";
  }
}

}  // namespace

SpinWheel::SpinWheel(MainMenuPanel& panel, IdleGame& game)
    : panel_(panel),
      data_(*panel.GetSpinData()),
      game_(game),
      segments_(game_.sessions->GetSpinList()) {
  for (const Spin& segment : segments_) {
    probabilitySum_ += std::max(segment->probability, 0);
  }
  data_.enabled->enabledSelf.SetValue(probabilitySum_ > 0);
  CreateSegments();
  data_.rewardedMultiplier->SetNumber(game_.tuning->GetGlobals()->spinRewardMultiplier);

  data_.menuButton->PressedAction().Add([this] { Open(); });
  data_.button->PressedAction().Add([this] { OnSpinPressed(); });
  data_.collectButton->PressedAction().Add([this] { Collect(); });
  data_.rewardedButton->PressedAction().Add([this] { Multiply(); });
  Refresh();
}

SpinWheel::~SpinWheel() {
  if (turn_ != nullptr) {
    turn_->Stop();
  }
}

void SpinWheel::CreateSegments() {
  for (const Spin& segment : segments_) {
    const auto cell = game_.GetUiManager()->CloneListElement<Brumbold::Ui::UiDataStorageNodeCell>(
        panel_, *data_.list);
    cells_.push_back(cell);
    cell->FindNode(data_.text)->text.SetValue(GetKey(GetSegmentKey(segment->type)));
    cell->FindNode(data_.duration)->SetDuration(segment->value);
    cell->FindNode(data_.value)->SetNumber(segment->value);
    cell->FindNode(data_.typeSelector)->SetCurrentState(segment->type);
    cell->FindNode(data_.icon)->sprite.SetValue(segment->icon);
    cell->FindNode(data_.iconEnable)->enabledSelf.SetValue(static_cast<bool>(segment->icon));
    const auto background = cell->FindNode(data_.background);
    background->colour.SetValue(segment->backgroundColour);
    // fillAmount is only half the size of a segment, because a segment consists of two mirrored
    // images.
    background->fillAmount.SetValue(0.5f / static_cast<float>(segments_.size()));
  }
  ShowAmounts();
}

void SpinWheel::ShowAmounts() {
  amounts_.clear();
  for (std::size_t index = 0; index < cells_.size(); ++index) {
    amounts_.push_back(GetAmount(*segments_[index]));
    cells_[index]->FindNode(data_.reward)->SetNumber(amounts_.back());
  }
}

double SpinWheel::GetAmount(const MetaDataStorageIdleSpin& spin) const {
  switch (spin.type) {
    case SpinType::Reward:
      return game_.earningRates->GetEstimatedEarnings(spin.value);
    case SpinType::HardCurrency:
    case SpinType::RecruitsCargo:
      return spin.value;
    default:
      return 0;
  }
}

void SpinWheel::Refresh() {
  // If the wheel has drawn free spins as the prize, they are already saved. Don't count them yet,
  // or the player would know the prize before the wheel stops.
  const bool hasWonSpins = prize_ && prize_->segment->type == SpinType::FreeSpin;
  const int won = hasWonSpins ? prize_->segment->value * prize_->multiplier : 0;
  const int count = std::max(game_.sessions->GetDailySpinCount() - won, 0);
  const bool noAdverts = game_.IsNoAdsMode();
  const bool isFree = count > 0 || noAdverts;
  data_.count->SetNumber(count);
  const int wait =
      isFree ? 0 : game_.placements->GetMinutesToVideo(RewardedPlacements::spinPlacement);
  data_.infoText->text.SetValue(
      wait > 0
          ? engine::Replace(game_.Localise("spin_info_wait", "idle"), "{0}", std::to_string(wait))
          : GetKey(std::string("spin_info_") + (noAdverts    ? "noads"
                                                : count >= 2 ? "multiple"
                                                : count == 1 ? "single"
                                                             : "zero")));
  data_.badgeEnabled->enabledSelf.SetValue(count > 0);
  data_.buttonSelector->SetCurrentBooleanState(isFree);
  data_.button->pressEnabled.SetValue(
      !spinning_ && (isFree || game_.CanShowVideoReward(RewardedPlacements::spinPlacement)));
  data_.rewardedButton->pressEnabled.SetValue(
      game_.CanShowVideoReward(RewardedPlacements::spinMultiplierPlacement));
  panel_.GetData()->closeMenuButton->pressEnabled.SetValue(!spinning_);
}

void SpinWheel::Open() {
  // Update the amounts, because they depend on the stadium's earnings, which may have grown.
  ShowAmounts();
  Refresh();
  if (game_.sessions->GetDailySpinCount() == 0 && !game_.IsNoAdsMode()) {
    game_.RegisterVideoRewardButton(RewardedPlacements::spinPlacement);
  }
  panel_.SetCurrentMenuState(MenuState::Spin1);
  data_.transform->rotation.SetValue(0);
}

void SpinWheel::OnSpinPressed() {
  if (spinning_ || probabilitySum_ <= 0) {
    return;
  }
  if (game_.IsNoAdsMode()) {
    StartSpin();
  } else if (game_.sessions->GetDailySpinCount() > 0) {
    UseSpin();
  } else {
    game_.placements->SpinAdvert(
        [this, &game = game_, open = std::weak_ptr(panel_.weak_from_this())] {
          // Add the spin first, so that the player keeps it if the wheel can't turn now.
          game.sessions->SetDailySpinCount(game.sessions->GetDailySpinCount() + 1);
          if (!open.expired() && !spinning_) {
            UseSpin();
          } else {
            game.SaveProgress();
          }
        },
        nullptr, RewardedPlacements::SpinReward::ExtraSpin);
  }
}

void SpinWheel::UseSpin() {
  game_.sessions->SetDailySpinCount(game_.sessions->GetDailySpinCount() - 1);
  StartSpin();
}

int SpinWheel::FindSegment(const std::vector<int>& probabilities, int number) {
  for (std::size_t index = 0; index < probabilities.size(); ++index) {
    const int probability = std::max(probabilities[index], 0);
    if (number < probability) {
      return static_cast<int>(index);
    }
    number -= probability;
  }
  throw engine::ArgumentOutOfRangeError("No segment of the wheel has this number.");
}

void SpinWheel::StartSpin() {
  PayOut();
  std::vector<int> probabilities;
  for (const Spin& segment : segments_) {
    probabilities.push_back(segment->probability);
  }
  const int segment =
      FindSegment(probabilities, engine::GetService<engine::Random>().Range(0, probabilitySum_));
  const auto index = static_cast<std::size_t>(segment);
  prize_ = Prize{.segment = segments_[index], .amount = amounts_[index]};
  SavePrize(1);
  turn_ = game_.GetUiManager()->StartRoutine(Turn(segment));
}

void SpinWheel::SavePrize(int times) {
  const double amount = prize_->amount * times;
  const auto defer = [&]<typename Change>(std::type_identity<Change>) {
    prize_->money = prize_->money != nullptr ? std::make_shared<Change>(prize_->money, amount)
                                             : std::make_shared<Change>(*game_.wallet, amount);
  };
  if (prize_->segment->type == SpinType::FreeSpin) {
    game_.sessions->SetDailySpinCount(game_.sessions->GetDailySpinCount() +
                                      prize_->segment->value * times);
  } else if (prize_->segment->type == SpinType::Reward) {
    defer(std::type_identity<DeferredCurrencyChange>());
  } else if (prize_->segment->type == SpinType::HardCurrency) {
    defer(std::type_identity<DeferredHardCurrencyChange>());
  }
  game_.SaveProgress();
}

engine::Routine SpinWheel::Turn(int segment) {
  spinning_ = true;
  Refresh();
  engine::Random& random = engine::GetService<engine::Random>();
  const auto count = static_cast<float>(segments_.size());
  constexpr float segmentFraction = 0.9f;
  const float spread = 0.5f / count * segmentFraction;
  const float turns =
      random.Range(-spread, spread) + turnLoops - static_cast<float>(segment) / count;
  const int curveCount = static_cast<int>(data_.curveList.size());
  const engine::AnimationCurve* const curve =
      curveCount > 0 ? &data_.curveList[static_cast<std::size_t>(random.Range(0, curveCount))]
                     : nullptr;

  for (float time = 0; time < turnDuration;) {
    time = std::min(time + game_.GetUiManager()->GetDeltaTime(), turnDuration);
    const float progress = time / turnDuration;
    data_.transform->rotation.SetValue(engine::LerpUnclamped(
        0.0f, -turns * 360, curve != nullptr ? curve->Evaluate(progress) : progress));
    co_await engine::NextFrame();
  }
  const auto cell = cells_[static_cast<std::size_t>(segment)];
  if (const auto animator = cell->FindNode(data_.segmentAnimator)) {
    animator->stringBoolValue.SetValue({"Complete", true});
  }
  co_await engine::Seconds(prizeDelay);
  spinning_ = false;
  Refresh();
  // If the player left the app while the wheel turned, the popup that welcomes them back may have
  // replaced the wheel's popup. Wait until they have closed it.
  while (!IsPopupOpen() && panel_.GetCurrentMenuState() != MenuState::None) {
    co_await engine::NextFrame();
  }
  ShowPrize();
}

void SpinWheel::ShowPrize() {
  if (!prize_) {
    return;
  }
  const MetaDataStorageIdleSpin& spin = *prize_->segment;
  data_.rewardPrefab->prefab.SetValue(spin.rewardPrefab);
  if (data_.collectEffect) {
    data_.collectEffect->prefab.SetValue(
        engine::GetService<engine::ResourceLibrary>().Load<engine::SceneObject>(
            "ui/hud/collect_" + engine::GetEnumerationName(spin.type)));
  }
  data_.duration->SetDuration(spin.value);
  data_.value->SetNumber(spin.value);
  data_.reward->SetNumber(prize_->amount);
  panel_.SetCurrentMenuState(MenuState::Spin2);
  menuState_ = panel_.MenuStateHasChanged().Subscribe([this] { OnMenuStateChanged(); });
  game_.RegisterVideoRewardButton(RewardedPlacements::spinPlacement);
}

void SpinWheel::Multiply() {
  if (!prize_ || prize_->multiplier != 1) {
    return;
  }
  const auto open = std::weak_ptr(panel_.weak_from_this());
  game_.placements->SpinAdvert(
      [this, open] {
        if (open.expired() || !prize_) {
          return;
        }
        const int multiplier = game_.tuning->GetGlobals()->spinRewardMultiplier;
        prize_->multiplier = multiplier;
        SavePrize(multiplier - 1);
        const MetaDataStorageIdleSpin& spin = *prize_->segment;
        data_.rewardPrefab->prefab.SetValue(spin.rewardMultipliedPrefab);
        data_.duration->SetDuration(multiplier * spin.value);
        data_.value->SetNumber(multiplier * spin.value);
        data_.reward->SetNumber(prize_->amount * multiplier);
        panel_.SetCurrentMenuState(MenuState::Spin3);
      },
      [this, open] {
        if (!open.expired() && prize_) {
          panel_.SetCurrentMenuState(MenuState::Spin3);
        }
      },
      RewardedPlacements::SpinReward::Multiplier);
}

void SpinWheel::Collect() {
  if (!prize_) {
    return;
  }
  menuState_.End();
  PayOut();
  panel_.DisplayEffect(data_.collectEffect, data_.collectEffectDelay, [this] {
    if (IsPopupOpen()) {
      Open();
    }
  });
}

bool SpinWheel::IsPopupOpen() const {
  const MenuState state = panel_.GetCurrentMenuState();
  return state == MenuState::Spin1 || state == MenuState::Spin2 || state == MenuState::Spin3;
}

void SpinWheel::OnMenuStateChanged() {
  if (!IsPopupOpen()) {
    menuState_.End();
    PayOut();
  }
}

void SpinWheel::PayOut() {
  const std::optional<Prize> prize = std::exchange(prize_, std::nullopt);
  if (!prize) {
    return;
  }
  const std::string id = std::to_string(prize->multiplier);
  const double amount = prize->amount * prize->multiplier;
  switch (prize->segment->type) {
    case SpinType::FreeSpin:
      Refresh();
      break;
    case SpinType::Reward:
      game_.wallet->LogCurrencySource("DailySpin", id, amount);
      prize->money->Release();
      break;
    case SpinType::HardCurrency:
      game_.wallet->LogHardCurrencySource("DailySpin", id, amount);
      prize->money->Release();
      break;
    case SpinType::DeploymentSpeedup:
      break;
    case SpinType::RecruitsCargo:
    case SpinType::ActivitySpeedup:
    case SpinType::ExpressCheckIn:
      throw engine::NotImplementedError("The wheel cannot pay " +
                                        engine::GetEnumerationName(prize->segment->type) + ".");
  }
}

}  // namespace Game
