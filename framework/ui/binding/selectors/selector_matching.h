#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/text.h"

namespace Brumbold::Ui {

// Returns the first entry in `stateList` for the state with this name, or nullptr if there is none.
template <typename State>
State* FindState(std::vector<State>& stateList, const std::string& name) {
  const auto found = std::find_if(stateList.begin(), stateList.end(),
                                  [&name](const State& state) { return state.state == name; });
  return found != stateList.end() ? &*found : nullptr;
}

// Returns the names of all states, for tools that let the user choose one.
template <typename State>
std::vector<std::string> GetStateNames(const std::vector<State>& stateList) {
  std::vector<std::string> names;
  for (const State& state : stateList) {
    names.push_back(state.state);
  }
  return names;
}

// Splits the state string of a selector that is in several states at once: "First,Second".
inline std::vector<std::string_view> SplitStates(std::string_view stateString) {
  return engine::Split(stateString, ',');
}

}  // namespace Brumbold::Ui
