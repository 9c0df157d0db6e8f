#include "framework/ui/binding/texts/ui_data_storage_node_number_text.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/errors.h"
#include "engine/text/culture.h"
#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"
#include "framework/base/locale.h"
#include "framework/ui/data/ui_manager_services.h"
#include "framework/ui/widgets/ui_text_format.h"

namespace Brumbold::Ui {

namespace {

std::string ToOrdinalString(int number) {
  const std::string digits = std::to_string(number);
  if (number <= 0) {
    return digits;
  }
  // Numbers such as 11 and 112 get "th" too, unlike 1 and 102.
  const bool isTeen = number / 10 % 10 == 1;
  if (isTeen) {
    return digits + "th";
  }
  switch (number % 10) {
    case 1:
      return digits + "st";
    case 2:
      return digits + "nd";
    case 3:
      return digits + "rd";
    default:
      return digits + "th";
  }
}

}  // namespace

void UiDataStorageNodeNumberText::Describe(engine::TypeBuilder<UiDataStorageNodeNumberText>& type) {
  type.Base<UiDataStorageNodeRawText>();
  ENGINE_MEMBERS(UiDataStorageNodeNumberText, countDuration, valueRoundingOption, stringFormat,
                 displayShortText, emptyWhenZero);
}

void UiDataStorageNodeOrdinalNumber::Describe(
    engine::TypeBuilder<UiDataStorageNodeOrdinalNumber>& type) {
  type.Base<UiDataStorageNodeNumberText>();
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeNumberText);
ENGINE_REGISTER_TYPE(UiDataStorageNodeOrdinalNumber);

double UiDataStorageNodeNumberText::Round(double value) const {
  switch (valueRoundingOption) {
    case ValueRoundingOption::None:
      return value;
    case ValueRoundingOption::Floor:
      return std::floor(value);
    case ValueRoundingOption::Ceiling:
      return std::ceil(value);
    case ValueRoundingOption::Round:
      return engine::RoundHalfToEven(value);
    case ValueRoundingOption::RoundToNearest10:
      return engine::RoundHalfToEven(value / 10) * 10;
  }
  throw engine::InvalidOperationError("Unsupported rounding option: " +
                                      engine::GetEnumerationName(valueRoundingOption));
}

bool UiDataStorageNodeNumberText::SameNumber(double left, double right) {
  // The first comparison is for infinite numbers, whose difference is NaN.
  return left == right || std::abs(left - right) <= std::numeric_limits<float>::denorm_min();
}

void UiDataStorageNodeNumberText::SetTargetNumber(double value) {
  const double target = Round(value);
  if (countDuration <= 0) {
    // Show the new number at once. If the number is still counting towards an earlier target, a
    // countTimer_ of 0 makes the next update end the animation.
    number_ = target;
    targetNumber_ = target;
    countTimer_ = 0;
    return;
  }
  const bool isCounting = IsRegisteredForUpdate(Execution::UpdateType::Update);
  // While nothing is counting, targetNumber_ is outdated if SetNumber has set another number.
  const double previousTarget = isCounting ? targetNumber_ : number_;
  if (SameNumber(target, previousTarget)) {
    return;
  }
  targetNumber_ = target;
  startingNumber_ = number_;
  countTimer_ = countDuration;
  if (!isCounting) {
    RegisterForUpdate(Execution::UpdateType::Update);
  }
}

Execution::UpdateState UiDataStorageNodeNumberText::OnUpdate() {
  countTimer_ -= GetManager()->GetDeltaTime();
  if (countTimer_ <= 0) {
    // Unlike the numbers on the way, the target has already been rounded.
    number_ = targetNumber_;
    return Execution::UpdateState::Finished;
  }
  const float remainingFraction = std::min(countTimer_ / countDuration, 1.0f);
  SetNumber(std::lerp(targetNumber_, startingNumber_, remainingFraction));
  return Execution::UpdateState::Updating;
}

void UiDataStorageNodeNumberText::OnShutdown() {
  if (IsRegisteredForUpdate(Execution::UpdateType::Update)) {
    UnregisterForUpdate(Execution::UpdateType::Update);
  }
  UiDataStorageNodeRawText::OnShutdown();
}

std::string UiDataStorageNodeNumberText::GetAssignedText() const {
  if (bypassFormatting) {
    return text.GetValue();
  }
  const double number = GetNumber();
  // Only a number with a format follows the language that the player has chosen. Short texts and
  // plain digits always use the application's culture.
  const engine::Culture& culture = displayShortText || stringFormat.empty()
                                       ? engine::Culture::GetCurrent()
                                       : Locale::GetCultureInfo();
  // Numbers with up to four digits are not shortened.
  constexpr int maxUnshortenedDigits = 4;
  const bool isCached = formatCache_.culture == &culture && formatCache_.number == number &&
                        formatCache_.isShort == displayShortText &&
                        formatCache_.format == stringFormat;
  if (!isCached) {
    formatCache_.text = displayShortText
                            ? UiTextFormat::ShortValue(number, "0", maxUnshortenedDigits)
                            : culture.FormatNumber(number, stringFormat);
    formatCache_.culture = &culture;
    formatCache_.number = number;
    formatCache_.isShort = displayShortText;
    formatCache_.format = stringFormat;
  }
  return formatCache_.text;
}

std::string UiDataStorageNodeNumberText::FormatText(std::string /*originalText*/) const {
  if (emptyWhenZero && GetNumber() == 0) {
    return {};
  }
  return UiDataStorageNodeRawText::FormatText(GetAssignedText());
}

std::string UiDataStorageNodeOrdinalNumber::GetAssignedText() const {
  return ToOrdinalString(engine::SaturatingCast<int>(GetNumber()));
}

}  // namespace Brumbold::Ui
