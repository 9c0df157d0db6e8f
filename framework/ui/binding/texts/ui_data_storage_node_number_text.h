#pragma once

#include <string>

#include "engine/type/enumeration.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"

namespace engine {
class Culture;
}

namespace Brumbold::Ui {

// A number as text. With bypassFormatting it shows its slot instead.
class UiDataStorageNodeNumberText : public UiDataStorageNodeRawText {
 public:
  // Halves go to the even neighbour.
  enum class ValueRoundingOption {
    None = 0,
    Floor = 1,
    Ceiling = 2,
    Round = 3,
    RoundToNearest10 = 4
  };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeNumberText>& type);

  // Always rounded.
  virtual double GetNumber() const { return number_; }
  void SetNumber(double value) { number_ = Round(value); }
  // Counts there from the number that is shown, in countDuration.
  void SetTargetNumber(double value);

  double Round(double value) const;
  static bool SameNumber(double left, double right);

  bool IsAssigned() const override { return true; }
  std::string GetAssignedText() const override;

  void OnShutdown() override;
  Execution::UpdateState OnUpdate() override;

  // Seconds.
  float countDuration = 0;
  ValueRoundingOption valueRoundingOption = ValueRoundingOption::Floor;
  // One of engine::Culture; the number's plain digits without it.
  std::string stringFormat;
  // "12.3K", whatever the format says.
  bool displayShortText = false;
  bool emptyWhenZero = false;

 protected:
  std::string FormatText(std::string originalText) const override;

 private:
  double number_ = 0;
  float countTimer_ = 0;
  double targetNumber_ = 0;
  double startingNumber_ = 0;

  // The number as it was last written out, which takes far longer than to see that it is the same.
  struct Written {
    const engine::Culture* culture = nullptr;
    double number = 0;
    bool isShort = false;
    std::string format;
    std::string text;
  };
  mutable Written written_;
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
