#include "game/economy/saved_values.h"

#include <algorithm>
#include <cmath>

#include "template/configuration/stored_values.h"

namespace Game {

int ReadSavedInt(Brumbold::SaveGameManager& save, std::string_view key, int defaultValue,
                 int lowest, int highest) {
  // Don't use std::clamp, which requires lowest <= highest. Limits that callers calculate may
  // violate this, and then `lowest` wins.
  return std::max(std::min(Template::StoredValues::GetInt(save, key, defaultValue), highest),
                  lowest);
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
