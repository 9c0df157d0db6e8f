/*
 * Turns durations and dates into texts. Each FormatText builds its string from the stored fields
 * when it is called and then hands it to the base class for the remaining formatting. The time
 * span and the short date ignore the text they are given, while UiDataStorageNodeDateTime falls
 * back to it.
 */
#include "framework/ui/binding/texts/ui_data_storage_node_date_text.h"

#include <cstdlib>
#include <utility>

#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "engine/text/culture.h"
#include "engine/type/type_builder.h"
#include "framework/base/locale.h"

namespace Brumbold::Ui {

namespace {

// The sign is written first so that the padding goes between it and the digit: 5 gives "05", -5
// gives "-05" and 250 stays "250".
void AppendAtLeastTwoDigits(std::string& text, int value) {
  if (value < 0) {
    text += '-';
  }
  value = std::abs(value);
  if (value < 10) {
    text += '0';
  }
  text += std::to_string(value);
}

}  // namespace

void UiDataStorageNodeTimeSpanText::Describe(
    engine::TypeBuilder<UiDataStorageNodeTimeSpanText>& type) {
  type.Base<UiDataStorageNodeRawText>();
  type.Member("timeMask", &UiDataStorageNodeTimeSpanText::timeMask_).Private();
}

void UiDataStorageNodeShortDate::Describe(engine::TypeBuilder<UiDataStorageNodeShortDate>& type) {
  type.Base<UiDataStorageNodeRawText>();
}

void UiDataStorageNodeDateTime::Describe(engine::TypeBuilder<UiDataStorageNodeDateTime>& type) {
  type.Base<UiDataStorageNodeRawText>();
  ENGINE_MEMBERS(UiDataStorageNodeDateTime, time, relativeLocalTime, format);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeTimeSpanText);
ENGINE_REGISTER_TYPE(UiDataStorageNodeShortDate);
ENGINE_REGISTER_TYPE(UiDataStorageNodeDateTime);

void UiDataStorageNodeTimeSpanText::SetDuration(engine::TimeSpan duration) {
  duration_ = duration;
  // The events of `text` also report a new duration. Remove the text first, because setting the
  // same text again isn't a change.
  if (text.IsAssigned()) {
    // Copied before Unset, which discards the value.
    const std::string value = text.GetValue();
    text.Unset();
    text.SetValue(value);
  }
}

// Only adds flags. As the mask starts as All, call ClearMask first to show fewer parts: adding
// Minutes (4) and Seconds (2) then gives 6, which shows "02:05".
void UiDataStorageNodeTimeSpanText::AddMask(TimeMask mask) {
  timeMask_ = static_cast<TimeMask>(static_cast<std::uint32_t>(timeMask_) |
                                    static_cast<std::uint32_t>(mask));
}

bool UiDataStorageNodeTimeSpanText::IsSet(TimeMask mask) const {
  // None needs its own check, because the test below would be true for it with every mask.
  if (mask == TimeMask::None) {
    return timeMask_ == TimeMask::None;
  }
  const auto flags = static_cast<std::uint32_t>(mask);
  // Comparing with `flags` instead of 0 requires all of them: for All (7), a mask of 6 gives 6 & 7
  // = 6, so the result is false.
  return (static_cast<std::uint32_t>(timeMask_) & flags) == flags;
}

// A separator is added only when the part before it is shown, so seconds alone give "05" without a
// leading ":". With an empty mask, the base class gets an empty string.
std::string UiDataStorageNodeTimeSpanText::FormatText(std::string /*originalText*/) const {
  std::string time;
  if (IsSet(TimeMask::Minutes)) {
    AppendAtLeastTwoDigits(time, duration_.GetMinutes());
  }
  if (IsSet(TimeMask::Seconds)) {
    if (IsSet(TimeMask::Minutes)) {
      time += ":";
    }
    AppendAtLeastTwoDigits(time, duration_.GetSeconds());
  }
  if (IsSet(TimeMask::Milliseconds)) {
    // There is no ":" between minutes and milliseconds if the seconds are left out.
    if (IsSet(TimeMask::Seconds)) {
      time += ":";
    }
    AppendAtLeastTwoDigits(time, duration_.GetMilliseconds());
  }
  return UiDataStorageNodeRawText::FormatText(time);
}

void UiDataStorageNodeShortDate::SetDate(double epochSeconds) {
  dateTime_ = engine::DateTime::FromUnixSeconds(epochSeconds);
}

std::string UiDataStorageNodeShortDate::GetDateText() const {
  return engine::Culture::GetCurrent().FormatDate(dateTime_, "d");
}

std::string UiDataStorageNodeShortDate::FormatText(std::string /*originalText*/) const {
  return UiDataStorageNodeRawText::FormatText(GetDateText());
}

std::string UiDataStorageNodeDateTime::FormatText(std::string originalText) const {
  // A relativeLocalTime that is set to false counts as not relative, so `time` then decides
  // whether there is a date to show.
  const bool isRelative = relativeLocalTime.IsAssigned() && relativeLocalTime.GetValue();
  if (!isRelative && !time.IsAssigned()) {
    return UiDataStorageNodeRawText::FormatText(std::move(originalText));
  }
  const engine::DateTime base = isRelative ? engine::GetService<engine::Clock>().GetLocalNow()
                                           : engine::DateTime::UnixEpoch();
  // A `time` of 3600 means 01:00 on 1970-01-01, or one hour from now if relative. A relative date
  // without `time` shows the current local time.
  const int seconds = time.IsAssigned() ? time.GetValue() : 0;
  const engine::DateTime date = base + engine::TimeSpan::FromSeconds(seconds);
  return UiDataStorageNodeRawText::FormatText(Locale::GetCultureInfo().FormatDate(date, format));
}

}  // namespace Brumbold::Ui
