#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/type/enumeration.h"
#include "engine/type/value_storage.h"

namespace Brumbold::Ui {

// A value of an enumeration whose type is only known at run time. Data files contain the value's
// name, as for any enumeration.
class SelectorState {
 public:
  explicit SelectorState(const engine::EnumerationTable& table) : table_(&table) {}

  const engine::EnumerationTable& GetTable() const { return *table_; }
  std::int64_t GetValue() const { return value_; }
  void SetValue(std::int64_t value) { value_ = value; }

  // Returns the names of all values of the enumeration, sorted by value. Negative values come last.
  std::vector<std::string> GetNames() const;

 private:
  const engine::EnumerationTable* table_;
  std::int64_t value_ = 0;
};

}  // namespace Brumbold::Ui

template <>
struct engine::ValueTraits<Brumbold::Ui::SelectorState> {
  using State = Brumbold::Ui::SelectorState;

  static std::string GetName() { return "selector-state"; }
  static Json Write(const State& value, JsonContext& context);
  static void Read(State& value, const Json& json, JsonContext& context);
  static std::string ToText(const State& value);
};
