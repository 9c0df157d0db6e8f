/*
 * Counts the fans in a saved record. A missing key or a value that isn't a list counts as zero.
 */
#include "game/stadium/buildings/fan.h"

#include <vector>

namespace Game {

int CountSavedFans(Brumbold::StoredDictionary& record) {
  const auto found = record.find(savedFansKey);
  if (found == record.end()) {
    return 0;
  }
  const auto fans = found->second.FindContainer<std::vector<Brumbold::StoredValue>>();
  return fans != nullptr ? static_cast<int>(fans->size()) : 0;
}

}  // namespace Game
