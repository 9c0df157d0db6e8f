#pragma once

#include <memory>
#include <string_view>
#include <utility>

#include "framework/persistence/save/preferences_helper.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/stored_value.h"

// Implements the functions of SaveGameManager for dictionaries and hash sets. Include this file
// where you call them.
namespace Brumbold {

template <typename Container>
void SaveGameManager::SetContainer(std::string_view key, const std::shared_ptr<Container>& value) {
  if (savingEnabled_ && !TryStoreValue(key, value)) {
    PreferencesHelper::SetContainer(key, value != nullptr ? *value : Container());
  }
}

template <typename Container>
std::shared_ptr<Container> SaveGameManager::GetContainer(std::string_view key,
                                                         std::shared_ptr<Container> defaultValue) {
  StoredValue* const storedValue = FindStoredValue(key, engine::ValueTypeOf<Container>());
  if (storedValue != nullptr) {
    if (std::shared_ptr<Container> container = storedValue->FindContainer<Container>()) {
      return container;
    }
  }
  // Values that TryStoreValue didn't accept are in the preference store.
  if (defaultValue != nullptr && !engine::GetService<engine::PreferenceStore>().HasKey(key)) {
    return defaultValue;
  }
  return std::make_shared<Container>(PreferencesHelper::GetContainer<Container>(key, {}));
}

}  // namespace Brumbold
