/*
 * Lists the names of an enumeration that is only known at run time, and converts its values to and
 * from JSON and text. Each conversion uses the table that the SelectorState itself carries.
 */
#include "framework/ui/data/selector_state.h"

#include <algorithm>
#include <utility>

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

std::vector<std::string> SelectorState::GetNames() const {
  // Convert the values to unsigned numbers, so that the negative ones are sorted to the end.
  std::vector<std::pair<std::uint64_t, std::string>> members;
  for (std::size_t index = 0; index < table_->GetValues().size(); ++index) {
    members.emplace_back(static_cast<std::uint64_t>(table_->GetValues()[index]),
                         table_->GetNames()[index]);
  }
  // As an unsigned number, -1 is the largest 64-bit value, so -1, 0, 2 is sorted as 0, 2, -1. The
  // stable sort keeps names that share a value in the order of the table.
  std::stable_sort(members.begin(), members.end(),
                   [](const auto& left, const auto& right) { return left.first < right.first; });
  std::vector<std::string> names;
  for (auto& [value, name] : members) {
    names.push_back(std::move(name));
  }
  return names;
}

}  // namespace Brumbold::Ui

namespace engine {

using Brumbold::Ui::SelectorState;

Json ValueTraits<SelectorState>::Write(const SelectorState& value, JsonContext& context) {
  return WriteEnumeration(value.GetTable(), value.GetValue(), context.enumerations);
}

void ValueTraits<SelectorState>::Read(SelectorState& value, const Json& json,
                                      JsonContext& /*context*/) {
  // The value must already have its table here, because the table gives the name in the JSON its
  // meaning.
  value.SetValue(ReadEnumeration(value.GetTable(), json));
}

std::string ValueTraits<SelectorState>::ToText(const SelectorState& value) {
  return value.GetTable().Format(value.GetValue());
}

}  // namespace engine
