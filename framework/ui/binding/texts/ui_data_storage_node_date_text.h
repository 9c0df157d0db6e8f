#pragma once

#include <cstdint>
#include <string>

#include "engine/text/date_time.h"
#include "engine/text/time_span.h"
#include "engine/type/enumeration.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"

namespace Brumbold::Ui {

// "02:05:250": the minutes, seconds and milliseconds of a time. Whole hours are not shown.
class UiDataStorageNodeTimeSpanText final : public UiDataStorageNodeRawText {
 public:
  enum class TimeMask : std::uint32_t {
    None = 0,
    Milliseconds = 1,
    Seconds = 2,
    Minutes = 4,
    All = 7
  };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeTimeSpanText>& type);

  engine::TimeSpan GetDuration() const { return duration_; }
  // Writes the text slot anew if it has a value, for those who observe it.
  void SetDuration(engine::TimeSpan duration);

  void ClearMask() { timeMask_ = TimeMask::None; }
  void AddMask(TimeMask mask);
  // All of them; of None, whether there is no other.
  bool IsSet(TimeMask mask) const;

 protected:
  std::string FormatText(std::string originalText) const override;

 private:
  TimeMask timeMask_ = TimeMask::All;
  engine::TimeSpan duration_;
};
ENGINE_FLAGS(UiDataStorageNodeTimeSpanText::TimeMask, None, Milliseconds, Seconds, Minutes, All);

// A date as people write it in short.
class UiDataStorageNodeShortDate final : public UiDataStorageNodeRawText {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeShortDate>& type);

  // Since 1970-01-01 UTC.
  void SetDate(double epochSeconds);
  // Shown as it reads, whether it is local or UTC.
  void SetDate(engine::DateTime date) { dateTime_ = date; }
  std::string GetDateText() const;

  bool IsAssigned() const override { return true; }
  std::string GetAssignedText() const override { return FormatText({}); }

 protected:
  std::string FormatText(std::string originalText) const override;

 private:
  engine::DateTime dateTime_;
};

// A date and time. Without one it shows the raw text.
class UiDataStorageNodeDateTime final : public UiDataStorageNodeRawText {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeDateTime>& type);

  // Seconds since 1970-01-01, or from now on the device's clock.
  IntegerValue time;
  BooleanValue relativeLocalTime;
  // One of engine::Culture.
  std::string format;

 protected:
  std::string FormatText(std::string originalText) const override;
};

}  // namespace Brumbold::Ui
