#pragma once

#include <string>

#include "engine/type/enumeration.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"

namespace engine {
class Culture;
}

namespace Brumbold::Ui {

// Shows a number as text. If bypassFormatting is set, shows the value of `text` instead.
class UiDataStorageNodeNumberText : public UiDataStorageNodeRawText {
 public:
  // Round and RoundToNearest10 round half to even.
  enum class ValueRoundingOption {
    None = 0,
    Floor = 1,
    Ceiling = 2,
    Round = 3,
    RoundToNearest10 = 4
  };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeNumberText>& type);

  // The number, already rounded.
  virtual double GetNumber() const { return number_; }
  void SetNumber(double value) { number_ = Round(value); }
  // Counts from the current number to `value` within countDuration seconds.
  void SetTargetNumber(double value);

  double Round(double value) const;
  static bool SameNumber(double left, double right);

  bool IsAssigned() const override { return true; }
  std::string GetAssignedText() const override;

  void OnShutdown() override;
  Execution::UpdateState OnUpdate() override;

  // In seconds.
  float countDuration = 0;
  ValueRoundingOption valueRoundingOption = ValueRoundingOption::Floor;
  // A number format of engine::Culture. If empty, only the plain digits are shown.
  std::string stringFormat;
  // Shortens large numbers, such as "12.3K", and ignores stringFormat.
  bool displayShortText = false;
  bool emptyWhenZero = false;

 protected:
  std::string FormatText(std::string originalText) const override;

 private:
  double number_ = 0;
  // While the number counts, countTimer_ is the remaining time, and number_ is between
  // startingNumber_ and targetNumber_.
  float countTimer_ = 0;
  double targetNumber_ = 0;
  double startingNumber_ = 0;

  // A cache of the last formatted text, because formatting a number takes far longer than comparing
  // it.
  struct FormatCache {
    const engine::Culture* culture = nullptr;
    double number = 0;
    bool isShort = false;
    std::string format;
    std::string text;
  };
  mutable FormatCache formatCache_;
};
ENGINE_ENUMERATION(UiDataStorageNodeNumberText::ValueRoundingOption, None, Floor, Ceiling, Round,
                   RoundToNearest10);

// "1st", "2nd", ...
class UiDataStorageNodeOrdinalNumber final : public UiDataStorageNodeNumberText {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeOrdinalNumber>& type);

  std::string GetAssignedText() const override;
};

}  // namespace Brumbold::Ui
