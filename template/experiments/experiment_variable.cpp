#include "template/experiments/experiment_variable.h"

#include <algorithm>
#include <array>

#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/persistence/values/version_number.h"

namespace Template {

namespace {

template <typename Value>
std::optional<Value> ParseVariable(const std::string& text);

template <>
std::optional<bool> ParseVariable(const std::string& text) {
  static constexpr std::array<std::string_view, 4> yes = {"true", "1", "yes", "on"};
  static constexpr std::array<std::string_view, 4> no = {"false", "0", "no", "off"};
  const std::string lower = engine::ToLower(text);
  if (std::find(yes.begin(), yes.end(), lower) != yes.end()) {
    return true;
  }
  return std::find(no.begin(), no.end(), lower) != no.end() ? std::optional(false) : std::nullopt;
}

template <>
std::optional<std::int32_t> ParseVariable(const std::string& text) {
  return engine::TryParseInteger<std::int32_t>(text);
}

template <>
std::optional<double> ParseVariable(const std::string& text) {
  return engine::TryParseReal(text);
}

template <>
std::optional<std::string> ParseVariable(const std::string& text) {
  return text;
}

template <>
std::optional<Brumbold::VersionNumber> ParseVariable(const std::string& text) {
  return text.empty() ? std::nullopt : Brumbold::VersionNumber::TryParse(text);
}

template <>
std::optional<glm::vec2> ParseVariable(const std::string& text) {
  const std::string plain = engine::Replace(engine::Replace(text, "(", ""), ")", "");
  const std::vector<std::string_view> parts = engine::Split(plain, ',');
  if (parts.size() != 2) {
    return std::nullopt;
  }
  const std::optional<double> x = engine::TryParseReal(parts[0]);
  const std::optional<double> y = engine::TryParseReal(parts[1]);
  return x && y ? std::optional(glm::vec2(*x, *y)) : std::nullopt;
}

// When a character does not match, lets the last "*" match one more character. Going back to an
// earlier "*" never helps.
bool MatchesWildcard(std::string_view pattern, std::string_view name) {
  const auto isContinuation = [](char unit) { return (unit & 0xC0) == 0x80; };
  std::size_t inPattern = 0;
  std::size_t inName = 0;
  std::size_t afterStar = std::string_view::npos;
  std::size_t retryAt = 0;
  while (inName < name.size()) {
    if (inPattern < pattern.size() && pattern[inPattern] == '*') {
      afterStar = ++inPattern;
      retryAt = inName;
    } else if (inPattern < pattern.size() && pattern[inPattern] == '?') {
      ++inPattern;
      do {
        ++inName;
      } while (inName < name.size() && isContinuation(name[inName]));
    } else if (inPattern < pattern.size() && pattern[inPattern] == name[inName]) {
      ++inPattern;
      ++inName;
    } else if (afterStar != std::string_view::npos) {
      inPattern = afterStar;
      inName = ++retryAt;
    } else {
      return false;
    }
  }
  return pattern.find_first_not_of('*', inPattern) == std::string_view::npos;
}

}  // namespace

template <typename TVariable>
Variable<TVariable>::Variable(const engine::Ref<Brumbold::SaveGameManager>& saves, std::string id,
                              TVariable defaultValue, UseStoredValue useStoredValue)
    : saves_(saves), id_(std::move(id)), default_(defaultValue), value_(std::move(defaultValue)) {
  if (engine::ToUtf16(id_).size() > maximumIdLength) {
    throw engine::InvalidOperationError("Experiment ID: " + id_ +
                                        ": is too long. Maximum id length is " +
                                        std::to_string(maximumIdLength));
  }
  if (useStoredValue == UseStoredValue::Yes) {
    const std::string stored = ReadSavedString(*saves_, GetPlayerPreferencesKey());
    if (!stored.empty()) {
      value_ = ParseVariable<TVariable>(stored).value_or(default_);
    }
  }
}

template <typename TVariable>
bool Variable<TVariable>::Set(const std::string& stringValue) {
  std::optional<TVariable> value = ParseVariable<TVariable>(stringValue);
  if (!value) {
    return false;
  }
  saves_->SetString(GetPlayerPreferencesKey(), stringValue);
  Change(std::move(*value));
  return true;
}

template <typename TVariable>
std::string Variable<TVariable>::GetStringValue() const {
  return engine::ValueToText(value_);
}

template <typename TVariable>
void Variable<TVariable>::Clear() {
  saves_->DeleteKey(GetPlayerPreferencesKey());
  Change(default_);
}

template <typename TVariable>
void Variable<TVariable>::Change(TVariable value) {
  if (std::exchange(value_, value) != value) {
    valueHasChanged_.Raise();
  }
}

template class Variable<bool>;
template class Variable<std::int32_t>;
template class Variable<double>;
template class Variable<std::string>;
template class Variable<Brumbold::VersionNumber>;
template class Variable<glm::vec2>;

bool WildcardVariable::Compare(const std::string& value) const {
  return !GetValue().empty() && MatchesWildcard(GetValue(), value);
}

}  // namespace Template
