#include "game/economy/saved_values.h"

#include <cmath>

#include "engine/base/errors.h"
#include "framework/persistence/save/save_game_manager.h"

namespace Game {

namespace {

template <typename Value, typename Read>
Value ReadOr(Value defaultValue, Read read) {
  try {
    return read();
  } catch (const engine::Error&) {
    return defaultValue;
  }
}

}  // namespace

int ReadSavedInt(Brumbold::SaveGameManager& save, std::string_view key, int defaultValue) {
  return ReadOr(defaultValue, [&] { return save.GetInt(key, defaultValue); });
}

double ReadSavedDouble(Brumbold::SaveGameManager& save, std::string_view key, double defaultValue) {
  const double value = ReadOr(defaultValue, [&] { return save.GetDouble(key, defaultValue); });
  return std::isfinite(value) ? value : defaultValue;
}

bool ReadSavedBoolean(Brumbold::SaveGameManager& save, std::string_view key, bool defaultValue) {
  return ReadOr(defaultValue, [&] { return save.GetBoolean(key, defaultValue); });
}

std::string ReadSavedString(Brumbold::SaveGameManager& save, std::string_view key) {
  return ReadOr(std::string(), [&] { return save.GetString(key, {}); });
}

}  // namespace Game
