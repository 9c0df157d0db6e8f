#include "framework/ui/binding/texts/ui_data_storage_node_timer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>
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

// A part of a time, such as the "5m " in "2h 5m 10s".
struct TimeUnit {
  int value;
  const char* suffix;
};

// Splits a time into days, hours, minutes and seconds.
std::array<TimeUnit, 4> SplitIntoUnits(int time) {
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
  return {TimeUnit{days, "d "}, TimeUnit{hours, "h "}, TimeUnit{minutes, "m "},
          TimeUnit{seconds, "s"}};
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
  // Only a countdown changes by itself, so no other mode needs updates.
  if (mode_ == Mode::Epoch) {
    UnregisterForUpdate(Execution::UpdateType::Update);
  } else if (mode == Mode::Epoch) {
    RegisterForUpdate(Execution::UpdateType::Update);
  }
  mode_ = mode;
}

void UiDataStorageNodeTimer::Set(double time, Mode mode) {
  time_ = time;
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
      // In these modes, time_ is the remaining time.
      return engine::SaturatingCast<int>(time_);
    case Mode::Epoch:
      // In this mode, time_ is the end time.
      return std::max(engine::SaturatingCast<int>(std::ceil(time_ - GetCurrentTime())), 0);
  }
  throw engine::InvalidOperationError("Unsupported mode: " + engine::GetEnumerationName(mode_));
}

std::string UiDataStorageNodeTimer::GetTimerText() const {
  const int time = GetTimeRemaining();
  if (time == 0) {
    return "0s";
  }
  const std::array<TimeUnit, 4> units = SplitIntoUnits(time);
  // Leave out zeros at the start and, if the text is that of a duration, also at the end.
  std::span<const TimeUnit> shownUnits = units;
  while (!shownUnits.empty() && shownUnits.front().value <= 0) {
    shownUnits = shownUnits.subspan(1);
  }
  if (mode_ == Mode::Duration) {
    while (!shownUnits.empty() && shownUnits.back().value <= 0) {
      shownUnits = shownUnits.first(shownUnits.size() - 1);
    }
  }
  if (unitLimit > 0) {
    const auto limit = static_cast<std::size_t>(unitLimit);
    shownUnits = shownUnits.first(std::min(limit, shownUnits.size()));
  }

  std::string text;
  for (const TimeUnit& unit : shownUnits) {
    text += std::to_string(unit.value);
    text += unit.suffix;
  }
  return text;
}

std::string UiDataStorageNodeTimer::FormatText(std::string originalText) const {
  if (disableAtZero && GetTimeRemaining() == 0) {
    return UiDataStorageNodeRawText::FormatText(std::move(originalText));
  }
  return UiDataStorageNodeRawText::FormatText(GetTimerText());
}

Execution::UpdateState UiDataStorageNodeTimer::OnUpdate() {
  if (time_ <= 0) {
    // Without an end time, there is nothing to count down.
    return Execution::UpdateState::Updating;
  }
  const int remaining = GetTimeRemaining();
  if (remaining != previousTimeRemaining_) {
    previousTimeRemaining_ = remaining;
    onChanged_.Raise();
  }
  // Check mode_ again, because a handler of onChanged_ may have set another time, which can change
  // the mode.
  if (mode_ == Mode::Epoch && GetCurrentTime() >= time_) {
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
