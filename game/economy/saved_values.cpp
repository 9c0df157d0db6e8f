#include "game/economy/saved_values.h"

#include <cmath>

#include "template/configuration/stored_values.h"

namespace Game {

int ReadSavedInt(Brumbold::SaveGameManager& save, std::string_view key, int defaultValue) {
  return Template::StoredValues::GetInt(save, key, defaultValue);
}

double ReadSavedDouble(Brumbold::SaveGameManager& save, std::string_view key, double defaultValue) {
  const double value = Template::StoredValues::GetDouble(save, key, defaultValue);
  return std::isfinite(value) ? value : defaultValue;
}

bool ReadSavedBoolean(Brumbold::SaveGameManager& save, std::string_view key, bool defaultValue) {
  return Template::StoredValues::GetBoolean(save, key, defaultValue);
}

std::string ReadSavedString(Brumbold::SaveGameManager& save, std::string_view key) {
  return Template::StoredValues::GetString(save, key);
}

}  // namespace Game
