#pragma once

#include <cstdint>
#include <string>

#include "engine/text/date_time.h"
#include "engine/text/time_span.h"
#include "engine/type/enumeration.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"

namespace Brumbold::Ui {

// The minutes, seconds and milliseconds of a duration, such as "02:05:250". Whole hours are left
// out.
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
  void SetDuration(engine::TimeSpan duration);

  void ClearMask() { timeMask_ = TimeMask::None; }
  void AddMask(TimeMask mask);
  // Whether all flags in `mask` are set. For None, whether no flag is set.
  bool IsSet(TimeMask mask) const;

 protected:
  std::string FormatText(std::string originalText) const override;

 private:
  TimeMask timeMask_ = TimeMask::All;
  engine::TimeSpan duration_;
};
ENGINE_FLAGS(UiDataStorageNodeTimeSpanText::TimeMask, None, Milliseconds, Seconds, Minutes, All);

// A date in the short format of the current culture.
class UiDataStorageNodeShortDate final : public UiDataStorageNodeRawText {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeShortDate>& type);

  // In seconds since 1970-01-01 UTC.
  void SetDate(double epochSeconds);
  // The date is shown as it is, without converting it from UTC to local time.
  void SetDate(engine::DateTime date) { dateTime_ = date; }
  std::string GetDateText() const;

  bool IsAssigned() const override { return true; }
  std::string GetAssignedText() const override { return FormatText({}); }

 protected:
  std::string FormatText(std::string originalText) const override;

 private:
  engine::DateTime dateTime_;
};

// A date and time. If neither `time` nor relativeLocalTime is set, shows the value of `text`
// instead.
class UiDataStorageNodeDateTime final : public UiDataStorageNodeRawText {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeDateTime>& type);

  // In seconds since 1970-01-01. If relativeLocalTime is true, the number of seconds to add to the
  // current local time.
  IntegerValue time;
  BooleanValue relativeLocalTime;
  // A date format of engine::Culture.
  std::string format;

 protected:
  std::string FormatText(std::string originalText) const override;
};

}  // namespace Brumbold::Ui
