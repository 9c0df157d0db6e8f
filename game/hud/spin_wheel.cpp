#include "game/hud/spin_wheel.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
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

// In seconds.
constexpr float turnDuration = 4;
constexpr float prizeDelay = 1;
// How many times the wheel turns before it stops at the first segment.
constexpr int turnLoops = 3;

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

// Saves money that the player hasn't collected yet. Releasing the result also pays `earlier`, which
// may be null.
template <typename Change>
std::shared_ptr<DeferredChange> SaveMoney(Wallet& wallet,
                                          const std::shared_ptr<DeferredChange>& earlier,
                                          double amount) {
  if (earlier == nullptr) {
    return std::make_shared<Change>(wallet, amount);
  }
  // Link the new money to the earlier money, so that the player collects both at once.
  return std::make_shared<Change>(earlier, amount);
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
  UpdateAmounts();
}

void SpinWheel::UpdateAmounts() {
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
      // The other prizes are spins or durations, not amounts.
      return 0;
  }
}

int SpinWheel::GetShownSpinCount() const {
  int count = game_.sessions->GetDailySpinCount();
  if (prize_ && prize_->segment->type == SpinType::FreeSpin) {
    // The won spins are already saved. Don't count them yet, or the player would know the prize
    // before the wheel stops.
    count -= prize_->segment->value * prize_->multiplier;
  }
  // For players who see no adverts, the result would be negative, because their spins aren't
  // counted.
  return std::max(count, 0);
}

std::string SpinWheel::GetInfoText(int spinCount) const {
  if (game_.IsNoAdsMode()) {
    return GetKey("spin_info_noads");
  }
  if (spinCount > 0) {
    return GetKey(spinCount == 1 ? "spin_info_single" : "spin_info_multiple");
  }
  return GetKey("spin_info_zero");
}

void SpinWheel::Refresh() {
  const int count = GetShownSpinCount();
  const bool isFree = count > 0 || game_.IsNoAdsMode();
  data_.count->SetNumber(count);
  data_.infoText->text.SetValue(GetInfoText(count));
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
  UpdateAmounts();
  Refresh();
  const bool needsVideo = game_.sessions->GetDailySpinCount() == 0 && !game_.IsNoAdsMode();
  if (needsVideo) {
    // If no video is available, this measures how long the player has to wait for one.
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
    WatchVideoForSpin();
  }
}

void SpinWheel::WatchVideoForSpin() {
  const auto onWatched = [weakWheel = weak_from_this(), &game = game_] {
    // Add the spin first, so that the player keeps it if the wheel can't turn now.
    game.sessions->SetDailySpinCount(game.sessions->GetDailySpinCount() + 1);
    // The main screen may have been closed during the video, and this wheel with it.
    const std::shared_ptr<SpinWheel> wheel = weakWheel.lock();
    const bool canTurn = wheel != nullptr && !wheel->spinning_;
    if (canTurn) {
      wheel->UseSpin();
    } else {
      game.SaveProgress();
    }
  };
  const auto doNothing = [] {};
  game_.placements->SpinAdvert(onWatched, doNothing, RewardedPlacements::SpinReward::ExtraSpin);
}

void SpinWheel::UseSpin() {
  game_.sessions->SetDailySpinCount(game_.sessions->GetDailySpinCount() - 1);
  StartSpin();
}

int SpinWheel::FindSegment(const std::vector<int>& probabilities, int number) {
  // The first numbers stand for the first segment, the next ones for the second segment, and so on.
  // Each segment has as many numbers as its probability says.
  int numberInSegment = number;
  for (std::size_t index = 0; index < probabilities.size(); ++index) {
    const int numberCount = std::max(probabilities[index], 0);
    if (numberInSegment < numberCount) {
      return static_cast<int>(index);
    }
    numberInSegment -= numberCount;
  }
  throw engine::ArgumentOutOfRangeError("No segment of the wheel has this number.");
}

void SpinWheel::StartSpin() {
  // The player may not have collected the previous prize yet.
  PayOut();
  std::vector<int> probabilities;
  for (const Spin& segment : segments_) {
    probabilities.push_back(segment->probability);
  }
  const int segment =
      FindSegment(probabilities, engine::GetService<engine::Random>().Range(0, probabilitySum_));
  const auto index = static_cast<std::size_t>(segment);
  prize_ = Prize{.segment = segments_[index], .amount = amounts_[index]};
  SavePrize(prize_->multiplier);
  turn_ = game_.GetUiManager()->StartRoutine(RunSpin(segment));
}

void SpinWheel::SavePrize(int times) {
  const double amount = prize_->amount * times;
  if (prize_->segment->type == SpinType::FreeSpin) {
    game_.sessions->SetDailySpinCount(game_.sessions->GetDailySpinCount() +
                                      prize_->segment->value * times);
  } else if (prize_->segment->type == SpinType::Reward) {
    prize_->money = SaveMoney<DeferredCurrencyChange>(*game_.wallet, prize_->money, amount);
  } else if (prize_->segment->type == SpinType::HardCurrency) {
    prize_->money = SaveMoney<DeferredHardCurrencyChange>(*game_.wallet, prize_->money, amount);
  }
  game_.SaveProgress();
}

float SpinWheel::ChooseTurns(int segment) const {
  // Keep a distance from the segment's edges, so that the player can see which segment has won.
  constexpr float usedFraction = 0.9f;
  const auto count = static_cast<float>(segments_.size());
  // These distances are fractions of a full turn.
  const float maxDistance = 0.5f / count * usedFraction;
  const float distanceFromMiddle =
      engine::GetService<engine::Random>().Range(-maxDistance, maxDistance);
  const float distanceToSegment = static_cast<float>(segment) / count;
  return distanceFromMiddle + turnLoops - distanceToSegment;
}

engine::Routine SpinWheel::Turn(int segment) {
  const float turns = ChooseTurns(segment);
  // Without a curve, the wheel turns at a constant speed.
  const engine::AnimationCurve* curve = nullptr;
  if (!data_.curveList.empty()) {
    const int curveCount = static_cast<int>(data_.curveList.size());
    const int index = engine::GetService<engine::Random>().Range(0, curveCount);
    curve = &data_.curveList[static_cast<std::size_t>(index)];
  }

  float time = 0;
  while (time < turnDuration) {
    time = std::min(time + game_.GetUiManager()->GetDeltaTime(), turnDuration);
    const float progress = time / turnDuration;
    const float turnedFraction = curve != nullptr ? curve->Evaluate(progress) : progress;
    data_.transform->rotation.SetValue(engine::LerpUnclamped(0.0f, -turns * 360, turnedFraction));
    co_await engine::NextFrame();
  }
}

engine::Routine SpinWheel::RunSpin(int segment) {
  spinning_ = true;
  Refresh();
  co_await Turn(segment);

  // Flash the segment that has won.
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
  // The prize has already been paid if the player has moved to another stadium in the meantime.
  if (!prize_) {
    return;
  }
  const MetaDataStorageIdleSpin& spin = *prize_->segment;
  data_.rewardPrefab->prefab.SetValue(spin.rewardPrefab);
  // The prefab only shows the text that fits the type of the prize.
  data_.duration->SetDuration(spin.value);
  data_.value->SetNumber(spin.value);
  data_.reward->SetNumber(prize_->amount);
  panel_.SetCurrentMenuState(MenuState::Spin2);
  menuStateChanges_ = panel_.MenuStateHasChanged().Subscribe([this] { OnMenuStateChanged(); });
  // The statistics about video buttons count the wheel's two buttons as one.
  game_.RegisterVideoRewardButton(RewardedPlacements::spinPlacement);
}

void SpinWheel::Multiply() {
  // A prize can only be multiplied once.
  if (!prize_ || prize_->multiplier != 1) {
    return;
  }
  // The main screen may be closed during the video, and this wheel with it.
  const std::weak_ptr<SpinWheel> weakWheel = weak_from_this();
  const auto onWatched = [weakWheel] {
    const std::shared_ptr<SpinWheel> wheel = weakWheel.lock();
    if (wheel != nullptr && wheel->prize_) {
      wheel->OnMultiplied();
    }
  };
  const auto onFailed = [weakWheel] {
    const std::shared_ptr<SpinWheel> wheel = weakWheel.lock();
    if (wheel != nullptr && wheel->prize_) {
      // Show the prize without the button for the video.
      wheel->panel_.SetCurrentMenuState(MenuState::Spin3);
    }
  };
  game_.placements->SpinAdvert(onWatched, onFailed, RewardedPlacements::SpinReward::Multiplier);
}

void SpinWheel::OnMultiplied() {
  const int multiplier = game_.tuning->GetGlobals()->spinRewardMultiplier;
  prize_->multiplier = multiplier;
  // The prize itself is already saved.
  SavePrize(multiplier - 1);
  const MetaDataStorageIdleSpin& spin = *prize_->segment;
  data_.rewardPrefab->prefab.SetValue(spin.rewardMultipliedPrefab);
  data_.duration->SetDuration(multiplier * spin.value);
  data_.value->SetNumber(multiplier * spin.value);
  data_.reward->SetNumber(prize_->amount * multiplier);
  panel_.SetCurrentMenuState(MenuState::Spin3);
}

void SpinWheel::Collect() {
  if (!prize_) {
    return;
  }
  menuStateChanges_.End();
  PayOut();
  panel_.DisplayEffect(data_.collectEffect, data_.collectEffectDelay, [this] {
    // If the player left the app during the effect, the popup that welcomes them back may have
    // replaced the wheel's popup.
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
  // Pay the prize even if the player closes the popup without collecting it.
  if (!IsPopupOpen()) {
    menuStateChanges_.End();
    PayOut();
  }
}

void SpinWheel::PayOut() {
  if (!prize_) {
    return;
  }
  const Prize prize = *prize_;
  // Clear `prize_` first, because Refresh doesn't count free spins that it still contains.
  prize_.reset();
  const std::string multiplier = std::to_string(prize.multiplier);
  const double amount = prize.amount * prize.multiplier;
  switch (prize.segment->type) {
    case SpinType::FreeSpin:
      // The spins are already saved. Only show them.
      Refresh();
      break;
    case SpinType::Reward:
      game_.wallet->LogCurrencySource("DailySpin", multiplier, amount);
      prize.money->Release();
      break;
    case SpinType::HardCurrency:
      game_.wallet->LogHardCurrencySource("DailySpin", multiplier, amount);
      prize.money->Release();
      break;
    case SpinType::DeploymentSpeedup:
      // This prize has no effect in this game.
      break;
    case SpinType::RecruitsCargo:
    case SpinType::ActivitySpeedup:
    case SpinType::ExpressCheckIn:
      // The game's data has no such prizes.
      throw engine::NotImplementedError("The wheel cannot pay " +
                                        engine::GetEnumerationName(prize.segment->type) + ".");
  }
}

}  // namespace Game
