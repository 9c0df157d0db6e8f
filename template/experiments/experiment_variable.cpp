/*
 * Turns text from the remote configuration or a saved game into typed values and tells listeners
 * when a value changes. Text passes through the ParseVariable specialisation for the type, whether
 * it comes from storage in the constructor or from a caller of Set. Set saves the raw text instead
 * of the parsed value, so a later run parses the same text again. Set and Clear both end in
 * Change, which is the only place that assigns value_ after construction and raises the event.
 */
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

// Case is ignored, so "TRUE" and "On" work. Spaces are not removed here, so " true" gives no
// value.
template <>
std::optional<bool> ParseVariable(const std::string& text) {
  static constexpr std::array<std::string_view, 4> yes = {"true", "1", "yes", "on"};
  static constexpr std::array<std::string_view, 4> no = {"false", "0", "no", "off"};
  const std::string lower = engine::ToLower(text);
  if (std::find(yes.begin(), yes.end(), lower) != yes.end()) {
    return true;
  }
  if (std::find(no.begin(), no.end(), lower) != no.end()) {
    return false;
  }
  return std::nullopt;
}

template <>
std::optional<std::int32_t> ParseVariable(const std::string& text) {
  return engine::TryParseInteger<std::int32_t>(text);
}

template <>
std::optional<double> ParseVariable(const std::string& text) {
  return engine::TryParseReal(text);
}

// Parsing never fails here, so Set on a text variable always returns true.
template <>
std::optional<std::string> ParseVariable(const std::string& text) {
  return text;
}

template <>
std::optional<Brumbold::VersionNumber> ParseVariable(const std::string& text) {
  return Brumbold::VersionNumber::TryParse(text);
}

template <>
std::optional<glm::vec2> ParseVariable(const std::string& text) {
  // Parentheses are optional: "(1.5,2)" and "1.5,2" both split into "1.5" and "2". With "1,2,3"
  // there are three parts, which is rejected.
  const std::string plain = engine::Replace(engine::Replace(text, "(", ""), ")", "");
  const std::vector<std::string_view> parts = engine::Split(plain, ',');
  if (parts.size() != 2) {
    return std::nullopt;
  }
  const std::optional<double> x = engine::TryParseReal(parts[0]);
  const std::optional<double> y = engine::TryParseReal(parts[1]);
  return x && y ? std::optional(glm::vec2(*x, *y)) : std::nullopt;
}

// In the pattern, "*" matches any text, and "?" matches one character. Both texts are UTF-8.
bool MatchesWildcard(std::string_view pattern, std::string_view name) {
  // UTF-8 continuation bytes have the bits 10xxxxxx, so the mask leaves 0x80 for them alone.
  const auto isContinuationByte = [](char byte) { return (byte & 0xC0) == 0x80; };
  std::size_t patternIndex = 0;
  std::size_t nameIndex = 0;
  // Where to try again after a mismatch: behind the last "*" of the pattern, and behind the part of
  // the name that this "*" matches.
  std::optional<std::size_t> retryPatternIndex;
  std::size_t retryNameIndex = 0;
  // Example: "a*c" against "abcc". After "a", the "*" first matches nothing, but "b" is not "c",
  // so it takes "b". Then "c" matches and the pattern ends with one "c" left, so the "*" takes
  // "bc" and the last "c" completes the match.
  while (nameIndex < name.size()) {
    const bool hasPatternLeft = patternIndex < pattern.size();
    // Test for "*" before comparing bytes, or a literal "*" in the name would use up the wildcard.
    if (hasPatternLeft && pattern[patternIndex] == '*') {
      // Begin with the shortest match, which is no text at all.
      ++patternIndex;
      retryPatternIndex = patternIndex;
      retryNameIndex = nameIndex;
    } else if (hasPatternLeft && pattern[patternIndex] == '?') {
      ++patternIndex;
      // Skip all bytes of the character.
      do {
        ++nameIndex;
      } while (nameIndex < name.size() && isContinuationByte(name[nameIndex]));
    } else if (hasPatternLeft && pattern[patternIndex] == name[nameIndex]) {
      ++patternIndex;
      ++nameIndex;
    } else if (retryPatternIndex) {
      // Let the last "*" match one more byte. A longer match for an earlier "*" never helps.
      ++retryNameIndex;
      patternIndex = *retryPatternIndex;
      nameIndex = retryNameIndex;
    } else {
      return false;
    }
  }
  // At the end of the name, the rest of the pattern must match an empty text.
  return pattern.find_first_not_of('*', patternIndex) == std::string_view::npos;
}

}  // namespace

template <typename TVariable>
Variable<TVariable>::Variable(const engine::Ref<Brumbold::SaveGameManager>& saves, std::string id,
                              TVariable defaultValue, UseStoredValue useStoredValue)
    : saves_(saves), id_(std::move(id)), default_(defaultValue), value_(std::move(defaultValue)) {
  // The limit counts UTF-16 units, not the bytes of id_. Exactly 12 units are still allowed.
  if (engine::ToUtf16(id_).size() > maximumIdLength) {
    throw engine::InvalidOperationError("Experiment ID: " + id_ +
                                        ": is too long. Maximum id length is " +
                                        std::to_string(maximumIdLength));
  }
  if (useStoredValue == UseStoredValue::Yes) {
    // Empty text counts as nothing stored. Text that no longer parses, for example after a change
    // of type, gives the default.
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
  // Save only after parsing has succeeded, so that bad text cannot overwrite a good stored value.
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
  // Compare before the assignment, which replaces the old value, and raise the event after it, so
  // that listeners calling GetValue read the new one.
  const bool hasChanged = value_ != value;
  value_ = std::move(value);
  if (hasChanged) {
    valueHasChanged_.Raise();
  }
}

// The member definitions are in this file, so other files can only link against the types listed
// here. A new type needs a ParseVariable specialisation and a line here.
template class Variable<bool>;
template class Variable<std::int32_t>;
template class Variable<double>;
template class Variable<std::string>;
template class Variable<Brumbold::VersionNumber>;
template class Variable<glm::vec2>;

bool WildcardVariable::Compare(const std::string& value) const {
  // Without the check for an empty pattern, MatchesWildcard would let it match an empty value.
  return !GetValue().empty() && MatchesWildcard(GetValue(), value);
}

}  // namespace Template
