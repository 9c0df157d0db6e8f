#pragma once

#include <algorithm>
#include <string>
#include <vector>

namespace Brumbold::Ui {

// The first entry for the state; none when there is no such entry.
template <typename State>
State* FindState(std::vector<State>& stateList, const std::string& name) {
  const auto found = std::find_if(stateList.begin(), stateList.end(),
                                  [&name](const State& state) { return state.state == name; });
  return found != stateList.end() ? &*found : nullptr;
}

}  // namespace Brumbold::Ui
