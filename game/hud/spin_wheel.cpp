#include "game/hud/spin_wheel.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "framework/persistence/tables/localisation_helper.h"
#include "framework/ui/binding/animation/ui_data_storage_node_animator.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/layout/ui_data_storage_node_transform.h"
#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_timer.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "framework/ui/data/selector_nodes.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "game/hud/main_menu_panel.h"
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

SpinWheel::SpinWheel(MainMenuPanel& panel)
    : panel_(panel),
      data_(*panel.GetSpinData()),
      game_(panel.GetGameManager()),
      segments_(game_.GetSpinList()) {
  for (const Spin& segment : segments_) {
    probabilitySum_ += std::max(segment->probability, 0);
  }
  data_.enabled->enabledSelf.SetValue(probabilitySum_ > 0);
  CreateSegments();
  data_.rewardedMultiplier->SetNumber(game_.GetGlobals()->spinRewardMultiplier);

  data_.menuButton->PressedAction().Add([this] { Open(); });
  data_.button->PressedAction().Add([this] { OnSpinPressed(); });
  data_.collectButton->PressedAction().Add([this] { Collect(); });
  data_.rewardedButton->PressedAction().Add([this] { Multiply(); });
  availability_ =
      game_.VideoRewardAvailabilityHasChanged().Subscribe([this](bool) { RefreshButtons(); });
  RefreshButtons();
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
    cell->FindNode(data_.background)->colour.SetValue(segment->backgroundColour);
  }
  ShowAmounts();
}

void SpinWheel::ShowAmounts() const {
  for (std::size_t index = 0; index < cells_.size(); ++index) {
    cells_[index]->FindNode(data_.reward)->SetNumber(GetAmount(*segments_[index]));
  }
}

double SpinWheel::GetAmount(const MetaDataStorageIdleSpin& spin) const {
  switch (spin.type) {
    case SpinType::Reward:
      return game_.GetEstimatedEarnings(spin.value);
    case SpinType::HardCurrency:
    case SpinType::RecruitsCargo:
      return spin.value;
    default:
      return 0;
  }
}

void SpinWheel::RefreshButtons() {
  const int count = game_.GetDailySpinCount();
  const bool noAdverts = game_.IsNoAdsMode();
  const bool isFree = count > 0 || noAdverts;
  data_.count->SetNumber(count);
  data_.infoText->text.SetValue(GetKey(std::string("spin_info_") + (noAdverts    ? "noads"
                                                                    : count >= 2 ? "multiple"
                                                                    : count == 1 ? "single"
                                                                                 : "zero")));
  data_.badgeEnabled->enabledSelf.SetValue(count > 0);
  data_.buttonSelector->SetCurrentBooleanState(isFree);
  data_.button->pressEnabled.SetValue(
      !spinning_ && (isFree || game_.CanShowVideoReward(IdleTemplateGameManager::spinPlacement)));
  data_.rewardedButton->pressEnabled.SetValue(
      game_.CanShowVideoReward(IdleTemplateGameManager::spinMultiplierPlacement));
  panel_.GetData()->closeMenuButton->pressEnabled.SetValue(!spinning_);
  if (!isFree) {
    game_.RegisterVideoRewardButton(IdleTemplateGameManager::spinPlacement);
  }
}

void SpinWheel::Open() {
  // The estimate grows with the stadium, and the count is new each day.
  ShowAmounts();
  RefreshButtons();
  panel_.SetCurrentMenuState(MenuState::Spin1);
  data_.transform->rotation.SetValue(0);
}

void SpinWheel::OnSpinPressed() {
  if (spinning_ || probabilitySum_ <= 0) {
    return;
  }
  if (game_.IsNoAdsMode()) {
    StartSpin();
  } else if (const int count = game_.GetDailySpinCount(); count > 0) {
    game_.SetDailySpinCount(count - 1);
    StartSpin();
  } else {
    game_.SpinAdvert(
        [this, open = std::weak_ptr(panel_.weak_from_this())] {
          if (!open.expired() && !spinning_) {
            StartSpin();
          }
        },
        nullptr, IdleTemplateGameManager::SpinReward::ExtraSpin);
  }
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
  std::vector<int> probabilities;
  for (const Spin& segment : segments_) {
    probabilities.push_back(segment->probability);
  }
  const int segment =
      FindSegment(probabilities, engine::GetService<engine::Random>().Range(0, probabilitySum_));
  turn_ = game_.GetUiManager()->StartRoutine(Turn(segment));
}

engine::Routine SpinWheel::Turn(int segment) {
  spinning_ = true;
  RefreshButtons();
  engine::Random& random = engine::GetService<engine::Random>();
  const auto count = static_cast<float>(segments_.size());
  constexpr float partOfSegment = 0.9f;
  const float spread = 0.5f / count * partOfSegment;
  const float turns =
      random.Range(-spread, spread) + turnLoops - static_cast<float>(segment) / count;
  const int curveCount = static_cast<int>(data_.curveList.size());
  const engine::AnimationCurve* const curve =
      curveCount > 0 ? &data_.curveList[static_cast<std::size_t>(random.Range(0, curveCount))]
                     : nullptr;

  for (float time = 0; time < turnDuration;) {
    time = std::min(time + game_.GetUiManager()->GetDeltaTime(), turnDuration);
    const float part = time / turnDuration;
    data_.transform->rotation.SetValue(
        engine::LerpUnclamped(0.0f, -turns * 360, curve != nullptr ? curve->Evaluate(part) : part));
    co_await engine::NextFrame();
  }
  const auto cell = cells_[static_cast<std::size_t>(segment)];
  if (const auto animator = cell->FindNode(data_.segmentAnimator)) {
    animator->stringBoolValue.SetValue({"Complete", true});
  }
  co_await engine::Seconds(prizeDelay);
  ShowPrize(segments_[static_cast<std::size_t>(segment)]);
  spinning_ = false;
  RefreshButtons();
}

void SpinWheel::ShowPrize(const Spin& spin) {
  rewardSpin_ = spin;
  multiplier_ = 1;
  const double amount = GetAmount(*spin);
  if (spin->type == SpinType::HardCurrency) {
    rewardChange_ = std::make_shared<DeferredHardCurrencyChange>(game_, amount);
  } else if (spin->type == SpinType::Reward) {
    rewardChange_ = std::make_shared<DeferredCurrencyChange>(game_, amount);
  }
  data_.rewardPrefab->prefab.SetValue(spin->rewardPrefab);
  data_.duration->SetDuration(spin->value);
  data_.value->SetNumber(spin->value);
  data_.reward->SetNumber(amount);
  panel_.SetCurrentMenuState(MenuState::Spin2);
  menuState_ = panel_.MenuStateHasChanged().Subscribe([this] { OnMenuStateChanged(); });
  game_.RegisterVideoRewardButton(IdleTemplateGameManager::spinPlacement);
}

void SpinWheel::Multiply() {
  if (!rewardSpin_ || multiplier_ != 1) {
    return;
  }
  const auto open = std::weak_ptr(panel_.weak_from_this());
  game_.SpinAdvert(
      [this, open] {
        if (open.expired() || !rewardSpin_) {
          return;
        }
        multiplier_ = game_.GetGlobals()->spinRewardMultiplier;
        data_.rewardPrefab->prefab.SetValue(rewardSpin_->rewardMultipliedPrefab);
        data_.duration->SetDuration(multiplier_ * rewardSpin_->value);
        data_.value->SetNumber(multiplier_ * rewardSpin_->value);
        data_.reward->SetNumber(GetAmount(*rewardSpin_) * multiplier_);
        panel_.SetCurrentMenuState(MenuState::Spin3);
      },
      [this, open] {
        if (!open.expired() && rewardSpin_) {
          panel_.SetCurrentMenuState(MenuState::Spin3);
        }
      },
      IdleTemplateGameManager::SpinReward::Multiplier);
}

void SpinWheel::Collect() {
  if (!rewardSpin_) {
    return;
  }
  menuState_.End();
  PayOut();
  panel_.DisplayEffect(data_.collectEffect, data_.collectEffectDelay, [this] { Open(); });
}

void SpinWheel::OnMenuStateChanged() {
  const MenuState state = panel_.GetCurrentMenuState();
  if (state != MenuState::Spin1 && state != MenuState::Spin2 && state != MenuState::Spin3) {
    menuState_.End();
    PayOut();
  }
}

void SpinWheel::PayOut() {
  const Spin spin = std::exchange(rewardSpin_, nullptr);
  const std::shared_ptr<DeferredChange> change = std::exchange(rewardChange_, nullptr);
  const int multiplier = std::exchange(multiplier_, 1);
  if (!spin) {
    return;
  }
  const std::string id = std::to_string(multiplier);
  const double amount = GetAmount(*spin);
  switch (spin->type) {
    case SpinType::FreeSpin:
      game_.SetDailySpinCount(game_.GetDailySpinCount() + spin->value * multiplier);
      RefreshButtons();
      break;
    case SpinType::Reward:
      game_.LogCurrencySource("DailySpin", id, amount * multiplier);
      game_.SetCurrency(game_.GetCurrency() + amount * (multiplier - 1));
      change->Release();
      break;
    case SpinType::HardCurrency:
      game_.LogHardCurrencySource("DailySpin", id, amount * multiplier);
      game_.SetHardCurrency(game_.GetHardCurrency() + amount * (multiplier - 1));
      change->Release();
      break;
    case SpinType::DeploymentSpeedup:
      break;
    case SpinType::RecruitsCargo:
    case SpinType::ActivitySpeedup:
    case SpinType::ExpressCheckIn:
      throw engine::NotImplementedError("The wheel cannot pay " +
                                        engine::GetEnumerationName(spin->type) + ".");
  }
}

}  // namespace Game
