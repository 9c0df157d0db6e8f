#include "framework/persistence/save/template_save_game.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/errors.h"
#include "engine/platform/clock.h"
#include "engine/text/culture.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/values/json_dot_net_helper.h"

namespace Brumbold {

using Game = TemplateSaveGameManager::Game;

namespace {

// Returns the length of the JSON string at the beginning of the text, including its quotation
// marks.
std::size_t GetStringLength(std::string_view text) {
  for (std::size_t index = 1; index < text.size(); ++index) {
    if (text[index] == '"') {
      return index + 1;
    }
    if (text[index] == '\\') {
      // Skip the next character, too, because it may be an escaped quotation mark.
      ++index;
    }
  }
  return text.size();
}

// Puts quotation marks around numbers that are too large for a double. Otherwise, the JSON library
// would reject the whole document because of one such number.
std::string QuoteHugeNumbers(std::string_view contents) {
  std::string result;
  while (!contents.empty()) {
    const char first = contents.front();
    std::size_t length = 1;
    bool isHuge = false;
    if (first == '"') {
      length = GetStringLength(contents);
    } else if (first == '-' || engine::IsDigit(first)) {
      length = std::min(contents.find_first_not_of("0123456789+-.eE"), contents.size());
      isHuge = std::isinf(engine::TryParseReal(contents.substr(0, length)).value_or(0));
    }
    const std::string token(contents.substr(0, length));
    result += isHuge ? '"' + token + '"' : token;
    contents.remove_prefix(length);
  }
  return result;
}

// Appends the members of a JSON object to the text of another object, which has no "}" yet.
void AppendMembers(std::string& contents, const engine::Json& object) {
  if (object.empty()) {
    return;
  }
  const bool isFirst = contents == "{";
  if (!isFirst) {
    contents += ",";
  }
  constexpr int noLineBreaks = -1;
  constexpr bool escapeNonAscii = false;
  // Replace invalid characters, so that one damaged string doesn't prevent all others from being
  // saved.
  const std::string text =
      object.dump(noLineBreaks, ' ', escapeNonAscii, engine::Json::error_handler_t::replace);
  const std::size_t lengthWithoutBraces = text.size() - 2;
  contents.append(text, 1, lengthWithoutBraces);
}

engine::Json ParseDocument(std::string_view contents) {
  try {
    return JsonDotNetHelper::ParseText(contents);
  } catch (const engine::FormatError&) {
    return JsonDotNetHelper::ParseText(QuoteHugeNumbers(contents));
  }
}

}  // namespace

std::shared_ptr<Game> Game::Read(std::string_view contents, std::string gameName) {
  engine::Json json;
  try {
    json = ParseDocument(contents);
  } catch (const engine::FormatError&) {
    return nullptr;
  }
  if (!json.is_object()) {
    return nullptr;
  }
  JsonDotNetHelper::CustomContractResolver contractResolver(PrivateVariables::Include,
                                                            JsonTypeHandling::Auto);
  const auto game = std::make_shared<Game>(std::move(gameName));
  game->database.reserve(json.size());
  for (const auto& [key, value] : json.get_ref<const engine::Json::object_t&>()) {
    engine::ReadValue(game->database[key], value, contractResolver);
  }
  return game;
}

std::string Game::GetContents() const {
  JsonDotNetHelper::CustomContractResolver contractResolver(PrivateVariables::Include,
                                                            JsonTypeHandling::Auto);
  constexpr std::size_t typicalEntryLength = 128;
  std::string contents = "{";
  contents.reserve(database.size() * typicalEntryLength);
  // Convert only a few entries at a time, because the JSON tree of a large document would take
  // several times the memory of its text.
  constexpr std::size_t entriesInPart = 16;
  engine::Json part = engine::Json::object();
  for (const auto& [key, value] : database) {
    engine::AppendJsonMember(part, key, engine::WriteValue(value, contractResolver));
    if (part.size() == entriesInPart) {
      AppendMembers(contents, part);
      part.clear();
    }
  }
  AppendMembers(contents, part);
  contents += "}";
  return contents;
}

void Game::Set(std::string_view key, StoredValue value) {
  if (value.IsEmpty()) {
    throw engine::InvalidOperationError("Setting null values to this data type is not supported");
  }
  const auto entry = database.find(key);
  if (entry != database.end()) {
    entry->second = std::move(value);
  } else {
    database.emplace(key, std::move(value));
  }
}

void Game::Remove(std::string_view key) {
  const auto entry = database.find(key);
  if (entry != database.end()) {
    database.erase(entry);
  }
}

StoredValue* Game::Find(std::string_view key, const engine::ValueType& expectedType) {
  // The caller checks the type. Here, it's only needed for the error message.
  const auto entry = database.find(key);
  if (entry == database.end()) {
    return nullptr;
  }
  if (entry->second.IsEmpty()) {
    throw engine::InvalidOperationError("Get: " + std::string(key) +
                                        ": Type: " + expectedType.GetName() +
                                        ": is assigned to null which is not supported");
  }
  return &entry->second;
}

std::optional<std::int32_t> Game::FindInt(std::string_view key) const {
  const auto entry = database.find(key);
  if (entry == database.end()) {
    return std::nullopt;
  }
  const StoredValue& value = entry->second;
  if (const std::int32_t* const narrow = value.Find<std::int32_t>()) {
    return *narrow;
  }
  const std::int64_t* const wide = value.Find<std::int64_t>();
  if (wide != nullptr && std::in_range<std::int32_t>(*wide)) {
    return static_cast<std::int32_t>(*wide);
  }
  // Only numbers that are too large for an int64_t are read as a uint64_t.
  const bool isTooLarge = wide != nullptr || value.Find<std::uint64_t>() != nullptr;
  if (isTooLarge) {
    throw engine::OverflowError(std::string(key) + ": The number does not fit into 32 bits.");
  }
  return std::nullopt;
}

std::optional<float> Game::FindFloat(std::string_view key) const {
  const auto entry = database.find(key);
  if (entry == database.end()) {
    return std::nullopt;
  }
  if (const float* const real = entry->second.Find<float>()) {
    return *real;
  }
  // Make sure that converting a double that is too large for a float gives infinity.
  static_assert(std::numeric_limits<float>::is_iec559);
  if (const double* const real = entry->second.Find<double>()) {
    return static_cast<float>(*real);
  }
  return std::nullopt;
}

std::string Game::GetDateName(engine::DateTime dateTime) {
  const engine::Culture& culture = engine::Culture::GetCurrent();
  const std::string longDate = culture.FormatDate(dateTime, "D");
  const std::string shortTime = culture.FormatDate(dateTime, "t");
  return longDate + " " + shortTime;
}

std::string Game::GetDateName(Timing::UnixTime unixTime) {
  return GetDateName(engine::GetService<engine::Clock>().ToLocal(unixTime.GetDateTime()));
}

std::string Game::GetDateName() {
  return GetDateName(engine::GetService<engine::Clock>().GetLocalNow());
}

}  // namespace Brumbold
