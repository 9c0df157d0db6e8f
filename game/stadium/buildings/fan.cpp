#include "game/stadium/buildings/fan.h"

#include <vector>

namespace Game {

int CountSavedFans(Brumbold::StoredDictionary& record) {
  const auto fans = record.find(savedFansKey);
  const auto list = fans != record.end()
                        ? fans->second.FindContainer<std::vector<Brumbold::StoredValue>>()
                        : nullptr;
  return list != nullptr ? static_cast<int>(list->size()) : 0;
}

}  // namespace Game
