#pragma once

#include <string>

#include "engine/type/enumeration.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"

namespace Brumbold::Ui {

// A remaining time as text, such as "2h 5m 10s".
class UiDataStorageNodeTimer final : public UiDataStorageNodeRawText {
 public:
  enum class Mode {
    None = 0,
    // A countdown to a point in time.
    Epoch = 1,
    // A fixed duration. Zeros at the end are left out: "2h".
    Duration = 2,
    // A fixed duration, written like a countdown: "2h 0m 0s".
    Relative = 3
  };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeTimer>& type);

  Mode GetTimerMode() const { return mode_; }
  void SetTimerMode(Mode mode);

  // These functions also set the mode. An end time is in seconds since 1970-01-01 UTC.
  void SetEndTime(double epochSeconds);
  void SetDuration(int seconds);
  void SetTimeRemaining(int seconds);
  void ClearEndTime() { SetTimeRemaining(0); }

  // In seconds. During a countdown, fractions are rounded up.
  int GetTimeRemaining() const;
  // Returns a text such as "2h 5m 10s". If it has no seconds, it ends with a space: "2h ".
  std::string GetTimerText() const;

  bool IsAssigned() const override { return true; }
  std::string GetAssignedText() const override { return FormatText({}); }

  // During a countdown, OnChanged is raised for each second, including the last one.
  // OnEndTimeReached follows at the end.
  engine::Event<>& OnChanged() { return onChanged_; }
  engine::Event<>& OnEndTimeReached() { return onEndTimeReached_; }

  void OnShutdown() override;
  Execution::UpdateState OnUpdate() override;

  // How many units (days, hours, minutes, seconds) to show at most, from 1 to 3. Any other value
  // shows all of them.
  int unitLimit = 0;
  // Whether to show the value of `text` instead of the timer when no time remains.
  bool disableAtZero = false;

 protected:
  std::string FormatText(std::string originalText) const override;

 private:
  void Set(double time, Mode mode);

  Mode mode_ = Mode::None;
  // In Mode::Epoch, the end time. In the other modes, the remaining time.
  double time_ = 0;
  int previousTimeRemaining_ = 0;
  engine::EventSource<> onChanged_;
  engine::EventSource<> onEndTimeReached_;
};
ENGINE_ENUMERATION(UiDataStorageNodeTimer::Mode, None, Epoch, Duration, Relative);

}  // namespace Brumbold::Ui
