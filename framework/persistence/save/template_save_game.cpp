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
#include "framework/base/locale.h"
#include "framework/persistence/values/json_dot_net_helper.h"

namespace Brumbold {

using Game = TemplateSaveGameManager::Game;

namespace {

constexpr std::size_t entriesInPart = 16;

// Puts quotation marks around numbers that are too large for a double. Otherwise, the JSON library
// would reject the whole document because of one such number.
std::string QuoteHugeNumbers(std::string_view contents) {
  std::string result;
  result.reserve(contents.size() + 2);
  bool isInString = false;
  for (std::size_t index = 0; index < contents.size(); ++index) {
    const char character = contents[index];
    if (!isInString && (character == '-' || engine::IsDigit(character))) {
      const std::size_t end =
          std::min(contents.find_first_not_of("0123456789+-.eE", index), contents.size());
      const std::string number(contents.substr(index, end - index));
      const bool isHuge = std::isinf(engine::TryParseReal(number).value_or(0));
      result += isHuge ? '"' + number + '"' : number;
      index = end - 1;
      continue;
    }
    result += character;
    if (isInString && character == '\\' && index + 1 < contents.size()) {
      result += contents[++index];
    } else if (character == '"') {
      isInString = !isInString;
    }
  }
  return result;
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
  std::string contents = "{";
  contents.reserve(database.size() * 128);
  // Convert only a few entries at a time, because the JSON tree of a large document would take
  // several times the memory of its text.
  engine::Json part = engine::Json::object();
  const auto appendPart = [&] {
    // Replace invalid characters, so that one damaged string doesn't prevent all others from being
    // saved.
    const std::string text = part.dump(-1, ' ', false, engine::Json::error_handler_t::replace);
    contents.append(contents.size() > 1 && !part.empty() ? "," : "")
        .append(text, 1, text.size() - 2);
    part.clear();
  };
  for (const auto& [key, value] : database) {
    engine::AppendJsonMember(part, key, engine::WriteValue(value, contractResolver));
    if (part.size() == entriesInPart) {
      appendPart();
    }
  }
  appendPart();
  return contents += "}";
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
  if (wide != nullptr || value.Find<std::uint64_t>() != nullptr) {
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
  const engine::Culture* const chosen = engine::Culture::Find(Locale::GetLanguageCode());
  const engine::Culture& culture = chosen != nullptr ? *chosen : engine::Culture::GetCurrent();
  return culture.FormatDate(dateTime, "D") + " " + culture.FormatDate(dateTime, "t");
}

std::string Game::GetDateName(Timing::UnixTime unixTime) {
  return GetDateName(engine::GetService<engine::Clock>().ToLocal(unixTime.GetDateTime()));
}

std::string Game::GetDateName() {
  return GetDateName(engine::GetService<engine::Clock>().GetLocalNow());
}

}  // namespace Brumbold
