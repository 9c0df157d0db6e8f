#include "framework/ui/binding/texts/ui_data_storage_node_timer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

namespace {

constexpr int secondsPerMinute = 60;
constexpr int secondsPerHour = 3600;
constexpr int secondsPerDay = 86400;

double GetCurrentTime() {
  return engine::GetService<engine::Clock>().GetUtcNow().ToUnixSeconds();
}

void AppendUnit(std::string& text, bool isShown, int value, const char* unit) {
  if (isShown) {
    text += std::to_string(value);
    text += unit;
  }
}

}  // namespace

void UiDataStorageNodeTimer::Describe(engine::TypeBuilder<UiDataStorageNodeTimer>& type) {
  type.Base<UiDataStorageNodeRawText>();
  ENGINE_MEMBERS(UiDataStorageNodeTimer, unitLimit, disableAtZero);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeTimer);

void UiDataStorageNodeTimer::SetTimerMode(Mode mode) {
  if (mode == mode_) {
    return;
  }
  if (mode_ == Mode::Epoch) {
    UnregisterForUpdate(Execution::UpdateType::Update);
  } else if (mode == Mode::Epoch) {
    RegisterForUpdate(Execution::UpdateType::Update);
  }
  mode_ = mode;
}

void UiDataStorageNodeTimer::Set(double endTime, Mode mode) {
  endTime_ = endTime;
  SetTimerMode(mode);
}

void UiDataStorageNodeTimer::SetEndTime(double epochSeconds) {
  Set(epochSeconds, Mode::Epoch);
}

void UiDataStorageNodeTimer::SetDuration(int seconds) {
  Set(seconds, Mode::Duration);
}

void UiDataStorageNodeTimer::SetTimeRemaining(int seconds) {
  Set(seconds, Mode::Relative);
}

int UiDataStorageNodeTimer::GetTimeRemaining() const {
  switch (mode_) {
    case Mode::None:
      return 0;
    case Mode::Duration:
    case Mode::Relative:
      return engine::SaturatingCast<int>(endTime_);
    case Mode::Epoch:
      return std::max(engine::SaturatingCast<int>(std::ceil(endTime_ - GetCurrentTime())), 0);
  }
  throw engine::InvalidOperationError("Unsupported mode: " + engine::GetEnumerationName(mode_));
}

std::string UiDataStorageNodeTimer::GetTimerText() const {
  const int time = GetTimeRemaining();
  int days = time / secondsPerDay;
  int hours = time % secondsPerDay / secondsPerHour;
  int minutes = time % secondsPerHour / secondsPerMinute;
  int seconds = time % secondsPerMinute;
  // Show one day as "24h", one hour as "60m", and one minute as "60s".
  if (days == 1 && hours == 0) {
    days = 0;
    hours = 24;
  }
  if (days == 0 && hours == 1 && minutes == 0) {
    hours = 0;
    minutes = 60;
  }
  if (days == 0 && hours == 0 && minutes == 1 && seconds == 0) {
    minutes = 0;
    seconds = 60;
  }

  const bool showsDays = days > 0;
  bool showsHours = hours > 0;
  bool showsMinutes = minutes > 0;
  bool showsSeconds = seconds > 0 || time == 0;
  if (mode_ == Mode::Duration) {
    // Only show a unit with the value 0 if it is between two other units, as in "2h 0m 5s".
    showsHours |= showsDays && (showsMinutes || showsSeconds);
    showsMinutes |= showsHours && showsSeconds;
  } else {
    showsHours |= showsDays;
    showsMinutes |= showsHours;
    showsSeconds |= showsMinutes;
  }

  switch (unitLimit) {
    case 1:
      showsSeconds &= !showsDays && !showsHours && !showsMinutes;
      showsMinutes &= !showsDays && !showsHours;
      showsHours &= !showsDays;
      break;
    case 2:
      showsSeconds &= !showsDays && !showsHours;
      showsMinutes &= !showsDays;
      break;
    case 3:
      showsSeconds &= !showsDays;
      break;
    default:
      break;
  }

  std::string text;
  AppendUnit(text, showsDays, days, "d ");
  AppendUnit(text, showsHours, hours, "h ");
  AppendUnit(text, showsMinutes, minutes, "m ");
  AppendUnit(text, showsSeconds, seconds, "s");
  return text;
}

std::string UiDataStorageNodeTimer::FormatText(std::string originalText) const {
  return UiDataStorageNodeRawText::FormatText(
      disableAtZero && GetTimeRemaining() == 0 ? std::move(originalText) : GetTimerText());
}

Execution::UpdateState UiDataStorageNodeTimer::OnUpdate() {
  if (endTime_ <= 0) {
    return Execution::UpdateState::Updating;
  }
  if (const int remaining = GetTimeRemaining(); remaining != previousTimeRemaining_) {
    previousTimeRemaining_ = remaining;
    onChanged_.Raise();
  }
  // Check mode_ again, because a handler of onChanged_ may have set another time, which can change
  // the mode.
  if (mode_ == Mode::Epoch && GetCurrentTime() >= endTime_) {
    ClearEndTime();
    onEndTimeReached_.Raise();
  }
  return Execution::UpdateState::Updating;
}

void UiDataStorageNodeTimer::OnShutdown() {
  SetTimerMode(Mode::None);
  UiDataStorageNodeRawText::OnShutdown();
}

}  // namespace Brumbold::Ui
