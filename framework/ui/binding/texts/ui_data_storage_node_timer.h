#pragma once

#include <string>

#include "engine/type/enumeration.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"

namespace Brumbold::Ui {

// A remaining time as text, "2h 5m 10s".
class UiDataStorageNodeTimer final : public UiDataStorageNodeRawText {
 public:
  enum class Mode {
    None = 0,
    // Counts down to a moment.
    Epoch = 1,
    // A fixed time, without the zeros at its end: "2h".
    Duration = 2,
    // A fixed time, written like one that counts down: "2h 0m 0s".
    Relative = 3
  };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeTimer>& type);

  Mode GetTimerMode() const { return mode_; }
  void SetTimerMode(Mode mode);

  // Each switches to the mode that goes with it. Seconds, of an end time since 1970-01-01 UTC.
  void SetEndTime(double epochSeconds);
  void SetDuration(int seconds);
  void SetTimeRemaining(int seconds);
  void ClearEndTime() { SetTimeRemaining(0); }

  // Whole seconds, rounded up while it counts down.
  int GetTimeRemaining() const;
  // Ends with a blank unless it ends with seconds.
  std::string GetTimerText() const;

  bool IsAssigned() const override { return true; }
  std::string GetAssignedText() const override { return FormatText({}); }

  // While it counts down: at each new second, the last one included, and then at the end.
  engine::Event<>& OnChanged() { return onChanged_; }
  engine::Event<>& OnEndTimeReached() { return onEndTimeReached_; }

  void OnShutdown() override;
  Execution::UpdateState OnUpdate() override;

  // How many units are shown at most; any number but 1, 2 and 3 allows all of them.
  int unitLimit = 0;
  // Shows the raw text once no time remains.
  bool disableAtZero = false;

 protected:
  std::string FormatText(std::string originalText) const override;

 private:
  void Set(double endTime, Mode mode);

  Mode mode_ = Mode::None;
  // The end while it counts down, else the time that remains.
  double endTime_ = 0;
  int previousTimeRemaining_ = 0;
  engine::EventSource<> onChanged_;
  engine::EventSource<> onEndTimeReached_;
};
ENGINE_ENUMERATION(UiDataStorageNodeTimer::Mode, None, Epoch, Duration, Relative);

}  // namespace Brumbold::Ui
