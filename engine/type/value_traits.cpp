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

}  // namespace

std::int64_t ReadSigned(const Json& json, std::int64_t smallest, std::int64_t largest) {
  if (!json.is_number_integer()) {
    ThrowWrongKind("an integer", json);
  }
  if (json.is_number_unsigned() &&
      json.get<std::uint64_t>() > static_cast<std::uint64_t>(largest)) {
    ThrowNumberOutOfRange(json);
  }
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
  if ((!json.is_number_unsigned() && json.get<std::int64_t>() < 0) ||
      json.get<std::uint64_t>() > largest) {
    ThrowNumberOutOfRange(json);
  }
  return json.get<std::uint64_t>();
}

Json WriteReal(double value) {
  return std::isfinite(value) ? Json(value) : Json(FormatShortest(value));
}

Json WriteReal(float value) {
  // Json stores real numbers as double. Convert the float through its shortest text, so that 0.1f
  // is written as 0.1 and not as 0.10000000149011612.
  return std::isfinite(value) ? Json(*TryParseReal(FormatShortest(value)))
                              : Json(FormatShortest(value));
}

void ReadReal(double& value, const Json& json) {
  if (json.is_number()) {
    value = json.get<double>();
    return;
  }
  if (const std::string* const text = json.get_ptr<const std::string*>()) {
    for (const double special :
         {std::numeric_limits<double>::quiet_NaN(), std::numeric_limits<double>::infinity(),
          -std::numeric_limits<double>::infinity()}) {
      if (*text == FormatShortest(special)) {
        value = special;
        return;
      }
    }
  }
  ThrowWrongKind("a number", json);
}

void ReadReal(float& value, const Json& json) {
  double exact = 0;
  ReadReal(exact, json);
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

Json WriteEnumeration(const EnumerationTable& table, std::int64_t value, EnumerationForm form) {
  const std::string text = table.Format(value);
  const bool hasName = !text.empty() && text[0] != '-' && (text[0] < '0' || text[0] > '9');
  if (form == EnumerationForm::Number || !hasName) {
    return table.IsSigned() ? Json(value) : Json(static_cast<std::uint64_t>(value));
  }
  return form == EnumerationForm::LowerCaseName ? ToLower(text) : text;
}

std::int64_t ReadEnumeration(const EnumerationTable& table, const Json& json) {
  if (const std::string* const text = json.get_ptr<const std::string*>()) {
    const std::optional<std::int64_t> value = table.Parse(*text, LetterCase::Ignored);
    if (!value) {
      throw FormatError("there is no value \"" + *text + "\"");
    }
    return *value;
  }
  if (!json.is_number_integer()) {
    ThrowWrongKind("a name or an integer", json);
  }
  const std::int64_t value = json.get<std::int64_t>();
  const bool isBeyondSigned =
      json.is_number_unsigned() && json.get<std::uint64_t>() > std::uint64_t{INT64_MAX};
  if (!table.Fits(value) || (table.IsSigned() && isBeyondSigned) ||
      (!table.IsSigned() && value < 0 && !isBeyondSigned)) {
    ThrowNumberOutOfRange(json);
  }
  return value;
}

ByteColour ReadColourText(const Json& text) {
  const std::optional<ByteColour> colour = TryParseColour(text.get_ref<const std::string&>());
  if (!colour) {
    throw FormatError(text.dump() + " is not a colour such as \"#3DBE5B\"");
  }
  return *colour;
}

const Json& GetArray(const Json& json) {
  const Json& values = UnwrapTaggedArray(json);
  if (!values.is_array()) {
    ThrowWrongKind("an array", json);
  }
  return values;
}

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
    return;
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
    return;
  }
  if (!json.is_object()) {
    ThrowWrongKind("an object", json);
  }
  const std::string* const tag = context.typeTags != TypeTags::Off ? FindTypeTag(json) : nullptr;
  const bool isTagged = tag != nullptr && IsSameTypeName(*tag, getName());
  for (const auto& [name, element] : json.get_ref<const Json::object_t&>()) {
    if (!isTagged || name != typeTagName) {
      context.ReadPart(name, [&, &key = name, &value = element] { read(key, value); });
    }
  }
}

void ThrowInvalidKey(std::string_view text) {
  throw FormatError("\"" + std::string(text) + "\" is no key of this dictionary");
}

void ThrowWrongClass(const Type& type, const Type& wanted) {
  throw FormatError("expected a " + wanted.GetFullName() + ", found a " + type.GetFullName());
}

void ThrowIfNotDescribed(const Type& found, const std::type_info& runTimeClass) {
  if (found.GetCppType() != runTimeClass) {
    throw InvalidOperationError("The class " + GetCppTypeName(runTimeClass) +
                                " cannot be stored or copied: it is not described.");
  }
}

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
