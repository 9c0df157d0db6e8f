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

// A saved game: its entries, and a name that the player sees.
class TemplateSaveGameManager::Game {
 public:
  // Lets a Database look up a string_view without converting it to a string first.
  struct KeyHash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  using Database = std::unordered_map<std::string, StoredValue, KeyHash, std::equal_to<>>;

  explicit Game(std::string gameName = GetDateName()) : name(std::move(gameName)) {}
  // Returns nullptr if the contents aren't a JSON object.
  static GameReference Read(std::string_view contents, std::string gameName = GetDateName());

  std::string name;
  Database database;
  // Whether a debug action created this saved game, to test how the game offers the player a saved
  // game from the cloud.
  bool debug = false;

  // Returns all entries as JSON text.
  std::string GetContents() const;

  bool Contains(std::string_view key) const { return database.contains(key); }
  // Replaces any existing value, even of another type. Throws InvalidOperationError if the new
  // value is empty.
  void Set(std::string_view key, StoredValue value);
  void Remove(std::string_view key);

  // Returns nullptr if the key is missing. Throws InvalidOperationError if the saved value is null.
  // expectedType only appears in the error message.
  StoredValue* Find(std::string_view key, const engine::ValueType& expectedType);
  // Returns nullptr if the key is missing or has another type.
  template <typename Scalar>
  const Scalar* Find(std::string_view key) {
    const StoredValue* const value = Find(key, engine::ValueTypeOf<Scalar>());
    return value != nullptr ? value->Find<Scalar>() : nullptr;
  }
  // FindInt finds integers of any width. FindFloat finds floats and doubles.
  std::optional<std::int32_t> FindInt(std::string_view key) const;
  std::optional<float> FindFloat(std::string_view key) const;

  // Returns the date and time in the format of the player's language.
  static std::string GetDateName(engine::DateTime dateTime);
  // These overloads use local time.
  static std::string GetDateName(Timing::UnixTime unixTime);
  static std::string GetDateName();
};

}  // namespace Brumbold
