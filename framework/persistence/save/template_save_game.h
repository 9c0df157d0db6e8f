#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/text/date_time.h"
#include "framework/persistence/save/stored_value.h"
#include "framework/persistence/save/template_save_game_manager.h"
#include "framework/time/unix_time.h"

namespace Brumbold {

// One save game: a name for the player and the entries.
class TemplateSaveGameManager::Game {
 public:
  // Looked up by any text without a copy.
  struct KeyHash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  using Database = std::unordered_map<std::string, StoredValue, KeyHash, std::equal_to<>>;

  explicit Game(std::string gameName = GetDateName()) : name(std::move(gameName)) {}
  // Nullptr when the text is no document.
  static GameReference Read(std::string_view contents, std::string gameName = GetDateName());

  std::string name;
  Database database;
  // Made by a debug action: the cloud slot knows nothing of it.
  bool debug = false;

  // The document's text.
  std::string GetContents() const;

  bool Contains(std::string_view key) const { return database.contains(key); }
  // Replaces a value of any kind. An empty one is an invalid-operation error.
  void Set(std::string_view key, StoredValue value);
  void Remove(std::string_view key);

  // Nullptr when there is none. An entry that a read document has as null is an invalid-operation
  // error, which names the wanted kind.
  StoredValue* Find(std::string_view key, const engine::ValueType& wanted);
  // The value when it is of just that kind.
  template <typename Scalar>
  const Scalar* Find(std::string_view key) {
    const StoredValue* const value = Find(key, engine::ValueTypeOf<Scalar>());
    return value != nullptr ? value->Find<Scalar>() : nullptr;
  }
  // Whole numbers of any width, and real numbers of any precision.
  std::optional<std::int32_t> FindInt(std::string_view key) const;
  std::optional<float> FindFloat(std::string_view key) const;

  // The date and time as the player's culture writes them.
  static std::string GetDateName(engine::DateTime dateTime);
  // In local time.
  static std::string GetDateName(Timing::UnixTime unixTime);
  static std::string GetDateName();
};

}  // namespace Brumbold
