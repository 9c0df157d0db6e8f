/*
 * Does the parts of reading and writing JSON values that don't depend on a template parameter. The
 * templates in value_traits.h call these functions with a range, an EnumerationTable or a
 * callback, and then cast the result to their own type. JSON of the wrong kind or out of range
 * ends in a FormatError, while an object whose class is not described ends in an
 * InvalidOperationError. The list at the end compiles ValueTypeFor for some common types here, so
 * that other source files don't have to.
 */
#include "engine/type/value_traits.h"

#include <cmath>

#include "engine/base/errors.h"
#include "engine/text/text.h"

namespace engine {

namespace {

[[noreturn]] void ThrowWrongKind(std::string_view expected, const Json& found) {
  throw FormatError("expected " + std::string(expected) + ", found " + found.type_name());
}

[[noreturn]] void ThrowNumberOutOfRange(const Json& json) {
  throw FormatError("the number " + json.dump() + " does not fit");
}

// JSON has no NaN and no infinities, so WriteReal writes them as text. Returns nullopt for other
// texts.
std::optional<double> TryParseSpecialReal(const std::string& text) {
  using Limits = std::numeric_limits<double>;
  // Compares texts and not numbers, because NaN is not equal to itself. The spelling must
  // therefore be exactly the one that FormatShortest produces.
  for (const double special : {Limits::quiet_NaN(), Limits::infinity(), -Limits::infinity()}) {
    if (text == FormatShortest(special)) {
      return special;
    }
  }
  return std::nullopt;
}

}  // namespace

// `largest` must not be negative, because it is also compared as an unsigned number. A real number
// such as 1.0 is refused, even though its value is whole.
std::int64_t ReadSigned(const Json& json, std::int64_t smallest, std::int64_t largest) {
  if (!json.is_number_integer()) {
    ThrowWrongKind("an integer", json);
  }
  // Check large positive numbers first, because they become negative as int64_t.
  if (json.is_number_unsigned() &&
      json.get<std::uint64_t>() > static_cast<std::uint64_t>(largest)) {
    ThrowNumberOutOfRange(json);
  }
  // An unsigned number is at most `largest` by now, so this conversion can't change its value.
  const std::int64_t value = json.get<std::int64_t>();
  if (value < smallest || value > largest) {
    ThrowNumberOutOfRange(json);
  }
  return value;
}

std::uint64_t ReadUnsigned(const Json& json, std::uint64_t largest) {
  if (!json.is_number_integer()) {
    ThrowWrongKind("an integer", json);
  }
  // An integer that is not marked as unsigned can still be positive, so its sign has to be checked
  // too. Without this test, -1 would convert to 18446744073709551615 and pass as a std::uint64_t.
  const bool isNegative = !json.is_number_unsigned() && json.get<std::int64_t>() < 0;
  if (isNegative || json.get<std::uint64_t>() > largest) {
    ThrowNumberOutOfRange(json);
  }
  return json.get<std::uint64_t>();
}

// The JSON library would print NaN and infinities as null, which ReadReal refuses.
Json WriteReal(double value) {
  return std::isfinite(value) ? Json(value) : Json(FormatShortest(value));
}

Json WriteReal(float value) {
  const std::string text = FormatShortest(value);
  if (!std::isfinite(value)) {
    return text;
  }
  // Json stores real numbers as double. Convert the float through its shortest text, so that 0.1f
  // is written as 0.1 and not as 0.10000000149011612.
  return *TryParseReal(text);
}

// Integers are accepted too, so 3 is read as 3.0. If this throws, `value` keeps its old content.
void ReadReal(double& value, const Json& json) {
  if (json.is_number()) {
    value = json.get<double>();
    return;
  }
  std::optional<double> special;
  if (json.is_string()) {
    special = TryParseSpecialReal(json.get_ref<const std::string&>());
  }
  if (!special) {
    ThrowWrongKind("a number", json);
  }
  value = *special;
}

void ReadReal(float& value, const Json& json) {
  double exact = 0;
  ReadReal(exact, json);
  // A finite number such as 1e39 is too large for a float, and converting it would be undefined.
  // Infinities are let through, because a float can hold them.
  if (std::isfinite(exact) && std::abs(exact) > std::numeric_limits<float>::max()) {
    ThrowNumberOutOfRange(json);
  }
  value = static_cast<float>(exact);
}

std::string RealToText(float value) {
  return FormatShortest(value);
}

std::string RealToText(double value) {
  return FormatShortest(value);
}

// LowerCaseName can be read back because ReadEnumeration ignores the case of letters.
Json WriteEnumeration(const EnumerationTable& table, std::int64_t value, EnumerationForm form) {
  // The text is a decimal number if the value has no name. A name never starts like a number.
  const std::string text = table.Format(value);
  const bool hasName = text[0] != '-' && !IsDigit(text[0]);
  if (form == EnumerationForm::Number || !hasName) {
    // `value` holds the bits of an unsigned enumeration as int64_t. The cast restores the number,
    // so that -1 is written as 18446744073709551615.
    return table.IsSigned() ? Json(value) : Json(static_cast<std::uint64_t>(value));
  }
  return form == EnumerationForm::LowerCaseName ? ToLower(text) : text;
}

// Takes names as well as numbers, whichever EnumerationForm the data was written with.
std::int64_t ReadEnumeration(const EnumerationTable& table, const Json& json) {
  if (json.is_string()) {
    const std::string& text = json.get_ref<const std::string&>();
    const std::optional<std::int64_t> value = table.Parse(text, LetterCase::Ignored);
    if (!value) {
      throw FormatError("there is no value \"" + text + "\"");
    }
    return *value;
  }
  if (!json.is_number_integer()) {
    ThrowWrongKind("a name or an integer", json);
  }
  // Large unsigned values become negative here. Fits turns them back before it checks them.
  const std::int64_t value = table.IsSigned()
                                 ? ReadSigned(json, INT64_MIN, INT64_MAX)
                                 : static_cast<std::int64_t>(ReadUnsigned(json, UINT64_MAX));
  if (!table.Fits(value)) {
    ThrowNumberOutOfRange(json);
  }
  return value;
}

// For JSON that is not a string, get_ref throws the JSON library's own error and not a
// FormatError. Callers therefore check is_string first.
ByteColour ReadColourText(const Json& text) {
  const std::optional<ByteColour> colour = TryParseColour(text.get_ref<const std::string&>());
  if (!colour) {
    throw FormatError(text.dump() + " is not a colour such as \"#3DBE5B\"");
  }
  return *colour;
}

// The result refers to a part of `json`, so it is only valid as long as `json` is.
const Json& GetArray(const Json& json) {
  const Json& values = UnwrapTaggedArray(json);
  if (!values.is_array()) {
    ThrowWrongKind("an array", json);
  }
  return values;
}

// ReadParts relies on this check, because it then accesses the elements by index.
const Json& GetArray(const Json& json, std::size_t length) {
  const Json& array = GetArray(json);
  if (array.size() != length) {
    throw FormatError("expected " + std::to_string(length) + " elements, found " +
                      std::to_string(array.size()));
  }
  return array;
}

void ReadElements(const Json& json, JsonContext& context, FunctionRef<void(const Json&)> read) {
  if (json.is_null()) {
    return;  // The same as an empty array.
  }
  std::size_t index = 0;
  for (const Json& element : GetArray(json)) {
    context.ReadPart(index, [&] { read(element); });
    ++index;
  }
}

void ReadEntries(const Json& json, JsonContext& context, std::string (*getName)(),
                 FunctionRef<void(const std::string&, const Json&)> read) {
  if (json.is_null()) {
    return;  // The same as an empty object.
  }
  if (!json.is_object()) {
    ThrowWrongKind("an object", json);
  }
  // `tag` is nullptr if type tags are off, so "$type" is then read like the other keys. The name
  // from `getName` is only built if there is a tag to compare it with.
  const std::string* const tag = context.typeTags != TypeTags::Off ? FindTypeTag(json) : nullptr;
  // "$type" is only a type tag if it names this container. Otherwise, it is an ordinary key.
  const bool isTagged = tag != nullptr && IsSameTypeName(*tag, getName());
  // For a map of texts, {"$type": "hello", "a": "b"} gives two entries, because "hello" is not the
  // name of the map's type.
  for (const Json::object_t::value_type& entry : json.get_ref<const Json::object_t&>()) {
    const std::string& key = entry.first;
    const Json& element = entry.second;
    const bool isTag = isTagged && key == typeTagName;
    if (!isTag) {
      context.ReadPart(key, [&] { read(key, element); });
    }
  }
}

void ThrowInvalidKey(std::string_view text) {
  throw FormatError("\"" + std::string(text) + "\" is no key of this dictionary");
}

// `type` is the class that was found, and `wanted` the one that was expected. Both have the same
// C++ type, so the compiler can't notice if they are swapped.
void ThrowWrongClass(const Type& type, const Type& wanted) {
  throw FormatError("expected a " + wanted.GetFullName() + ", found a " + type.GetFullName());
}

// If a class without a Describe derives from a described one, `found` is the base class and
// `runTimeClass` the derived one. They differ, so this throws.
void ThrowIfNotDescribed(const Type& found, const std::type_info& runTimeClass) {
  if (found.GetCppType() != runTimeClass) {
    throw InvalidOperationError("The class " + GetCppTypeName(runTimeClass) +
                                " cannot be stored or copied: it is not described.");
  }
}

// Null and the numbers 0 and 1 are refused.
void ValueTraits<bool>::Read(bool& value, const Json& json, JsonContext& /*context*/) {
  if (!json.is_boolean()) {
    ThrowWrongKind("true or false", json);
  }
  value = json.get<bool>();
}

void ValueTraits<std::string>::Read(std::string& value, const Json& json,
                                    JsonContext& /*context*/) {
  if (json.is_null()) {
    value.clear();
  } else if (json.is_string()) {
    value = json.get_ref<const std::string&>();
  } else {
    ThrowWrongKind("text", json);
  }
}

// These lines must match the extern templates at the end of value_traits.h. A type that is only
// declared there would leave the linker without a definition.
template class ValueTypeFor<bool>;
template class ValueTypeFor<int>;
template class ValueTypeFor<std::int64_t>;
template class ValueTypeFor<float>;
template class ValueTypeFor<double>;
template class ValueTypeFor<std::string>;
template class ValueTypeFor<glm::vec2>;
template class ValueTypeFor<glm::vec3>;
template class ValueTypeFor<glm::quat>;
template class ValueTypeFor<Colour>;
template class ValueTypeFor<std::vector<int>>;
template class ValueTypeFor<std::vector<std::string>>;

}  // namespace engine
