/*
 * Defines how common C++ types are written as JSON, read back, copied, named and shown as text.
 * The compiler picks a ValueTraits specialisation by type or by concept. Containers, optionals and
 * pointers to values then call WriteValue, ReadValue, CopyValue and ValueToText for what they
 * hold, so nested types work to any depth. The JsonContext or CopyContext is handed down unchanged
 * on the way. Described objects, references and pointers to objects leave the main work to that
 * context, which also keeps track of shared copies.
 */
#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <glm/gtc/quaternion.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <vector>

#include "engine/base/ref.h"
#include "engine/maths/colour.h"
#include "engine/maths/geometry.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "engine/type/enumeration.h"
#include "engine/type/type.h"
#include "engine/type/value_type.h"

namespace engine {

// Functions that the ValueTraits below share. The Read functions throw FormatError if the JSON
// value has the wrong type, or if a number is out of range. Only call ReadColourText with a JSON
// string.
std::int64_t ReadSigned(const Json& json, std::int64_t smallest, std::int64_t largest);
// The lower limit is 0, so only the upper one is passed.
std::uint64_t ReadUnsigned(const Json& json, std::uint64_t largest);
// Writes the shortest decimal that reads back as the same value. NaN and infinities become text.
Json WriteReal(float value);
Json WriteReal(double value);
// Reads what WriteReal writes, including the texts for NaN and infinities. The float version
// refuses finite numbers that are beyond the range of a float.
void ReadReal(float& value, const Json& json);
void ReadReal(double& value, const Json& json);
std::string RealToText(float value);
std::string RealToText(double value);
// An unsigned enumeration passes its value as int64_t, so its largest values arrive here as
// negative numbers. `table` knows whether to turn them back.
Json WriteEnumeration(const EnumerationTable& table, std::int64_t value, EnumerationForm form);
// Returns the value in the same form that WriteEnumeration takes. The caller casts it to the
// enumeration.
std::int64_t ReadEnumeration(const EnumerationTable& table, const Json& json);
ByteColour ReadColourText(const Json& text);
// Returns the array in `json`: either `json` itself, or the "$values" of an array that was stored
// with a type tag. With `length`, throws FormatError if the array has another length.
const Json& GetArray(const Json& json);
const Json& GetArray(const Json& json, std::size_t length);
// Calls `read` for each element of a JSON array. Null counts as an empty array.
void ReadElements(const Json& json, JsonContext& context, FunctionRef<void(const Json&)> read);
// Calls `read` for each entry of a JSON object that holds a map. Skips "$type" if its value is the
// name from `getName`, because it is then the map's type tag. Otherwise, "$type" is a normal key.
void ReadEntries(const Json& json, JsonContext& context, std::string (*getName)(),
                 FunctionRef<void(const std::string&, const Json&)> read);
[[noreturn]] void ThrowInvalidKey(std::string_view text);
[[noreturn]] void ThrowWrongClass(const Type& type, const Type& wanted);
// Throws InvalidOperationError if the object's run-time class has no Type, because storing or
// copying the object as its base class would lose data.
void ThrowIfNotDescribed(const Type& found, const std::type_info& runTimeClass);

// bool has traits of its own. The character types have none, so storing a char fails to compile
// with the message in ValueTraits. signed char and unsigned char are not excluded, so std::int8_t
// and std::uint8_t are stored as numbers.
template <typename Value>
concept StoredInteger =
    std::integral<Value> && !std::same_as<Value, bool> && !std::same_as<Value, char> &&
    !std::same_as<Value, wchar_t> && !std::same_as<Value, char8_t> &&
    !std::same_as<Value, char16_t> && !std::same_as<Value, char32_t>;

template <>
struct ValueTraits<bool> {
  static constexpr ValueKind kind = ValueKind::Boolean;
  // The names from GetName are written to stored data as type tags. If the name of a map type
  // changes, for example, ReadEntries takes the old tag for an ordinary key.
  static std::string GetName() { return "boolean"; }
  static Json Write(bool value, JsonContext& /*context*/) { return value; }
  static void Read(bool& value, const Json& json, JsonContext& context);
  static std::string ToText(bool value) { return value ? "True" : "False"; }
};

template <StoredInteger Value>
struct ValueTraits<Value> {
  static constexpr ValueKind kind = ValueKind::Integer;
  // The name comes from the sign and the size, and not from the C++ keyword. A four-byte int is
  // "int32", and an unsigned char is "uint8".
  static std::string GetName() {
    const std::string name = std::is_signed_v<Value> ? "int" : "uint";
    const std::string bits = std::to_string(8 * sizeof(Value));
    // C++ has two different 64-bit types, long and long long. Each needs its own name.
    constexpr bool isLongLong =
        std::same_as<Value, long long> || std::same_as<Value, unsigned long long>;
    // Where long has 64 bits, long is "int64" and long long is "long-int64".
    return isLongLong ? "long-" + name + bits : name + bits;
  }
  static Json Write(Value value, JsonContext& /*context*/) { return value; }
  static void Read(Value& value, const Json& json, JsonContext& /*context*/) {
    using Limits = std::numeric_limits<Value>;
    if constexpr (std::is_signed_v<Value>) {
      // The cast can't lose anything, because ReadSigned has checked the limits of Value. For a
      // std::int8_t, 200 throws instead of becoming -56.
      value = static_cast<Value>(ReadSigned(json, Limits::min(), Limits::max()));
    } else {
      value = static_cast<Value>(ReadUnsigned(json, Limits::max()));
    }
  }
  // std::to_string turns small types into int first, so a std::uint8_t of 65 gives "65" and not
  // "A".
  static std::string ToText(Value value) { return std::to_string(value); }
};

template <typename Value>
requires(std::same_as<Value, float> || std::same_as<Value, double>) struct ValueTraits<Value> {
  static constexpr ValueKind kind = ValueKind::Real;
  static std::string GetName() { return std::same_as<Value, float> ? "float" : "double"; }
  // The overload for float or double is chosen by the type of `value`. A float must not be widened
  // before this call, or it would be written with the extra digits of a double.
  static Json Write(Value value, JsonContext& /*context*/) { return WriteReal(value); }
  static void Read(Value& value, const Json& json, JsonContext& /*context*/) {
    ReadReal(value, json);
  }
  static std::string ToText(Value value) { return RealToText(value); }
};

template <>
struct ValueTraits<std::string> {
  static constexpr ValueKind kind = ValueKind::Text;
  static std::string GetName() { return "text"; }
  static Json Write(const std::string& value, JsonContext& /*context*/) { return value; }
  // Null is read as an empty text.
  static void Read(std::string& value, const Json& json, JsonContext& context);
  static std::string ToText(const std::string& value) { return value; }
};

template <typename Value>
requires std::is_enum_v<Value>
struct ValueTraits<Value> {
  static constexpr ValueKind kind = ValueKind::Enumeration;
  // Returns the name without namespaces. It is saved as the enumeration's type tag, which must stay
  // valid if the enumeration moves to another namespace.
  static std::string GetName() { return GetLastNamePart(GetCppTypeName(typeid(Value))); }
  // The cast to int64_t makes the largest values of an unsigned 64-bit enumeration negative.
  // WriteEnumeration reverses this, and Read gets such values back through the opposite cast.
  static Json Write(Value value, JsonContext& context) {
    return WriteEnumeration(GetEnumerationTable<Value>(), static_cast<std::int64_t>(value),
                            context.enumerations);
  }
  static void Read(Value& value, const Json& json, JsonContext& /*context*/) {
    value = static_cast<Value>(ReadEnumeration(GetEnumerationTable<Value>(), json));
  }
  static std::string ToText(Value value) { return GetEnumerationName(value); }
};

// Stores a Json value unchanged, whatever it contains.
template <>
struct ValueTraits<Json> {
  // Without a `kind`, this type counts as ValueKind::Other.
  static std::string GetName() { return "json"; }
  static Json Write(const Json& value, JsonContext& /*context*/) { return value; }
  static void Read(Json& value, const Json& json, JsonContext& /*context*/) { value = json; }
  static std::string ToText(const Json& value) { return FormatJson(value); }
};

template <typename Value>
struct ValueTraits<std::optional<Value>> {
  static constexpr ValueKind kind = ValueKind::Optional;
  using Element = Value;
  static std::string GetName() { return "optional<" + GetValueName<Value>() + ">"; }
  // Null stands for an empty optional. A value that is present is written without any wrapper, so
  // optional<int> gives 5 and not [5].
  static Json Write(const std::optional<Value>& value, JsonContext& context) {
    return value ? WriteValue(*value, context) : Json(nullptr);
  }
  static void Read(std::optional<Value>& value, const Json& json, JsonContext& context) {
    if (json.is_null()) {
      value.reset();
    } else {
      // ReadValue finishes before the assignment, so `value` keeps its old content if it throws.
      value = ReadValue<Value>(json, context);
    }
  }
  // Only exists if the value inside needs a deep copy. The same condition guards Copy in the
  // containers below.
  static void Copy(std::optional<Value>& target, const std::optional<Value>& source,
                   CopyContext& context) requires NeedsDeepCopy<Value> {
    target.reset();
    if (source) {
      // Creates a default value inside `target` first and then copies into it, so Value needs a
      // default constructor.
      CopyValue(target.emplace(), *source, context);
    }
  }
  static std::string ToText(const std::optional<Value>& value) {
    return value ? ValueToText(*value) : std::string();
  }
};

// Adds the container's type tag ("$type") if `context.typeTags` is On.
template <typename Container>
Json AddContainerTag(Json json, const JsonContext& context) {
  // An array has no place for a "$type", so a tagged one is stored as an object with "$values".
  // GetArray unwraps it again when it is read.
  return context.typeTags == TypeTags::On ? AddTypeTag(std::move(json), GetValueName<Container>())
                                          : std::move(json);
}

template <typename Range>
std::string ElementsToText(const Range& range) {
  // An int vector of 1, 2 and 3 becomes "[1, 2, 3]". Sets and fixed arrays look the same.
  std::vector<std::string> texts;
  for (const typename Range::value_type& element : range) {
    texts.push_back(ValueToText(element));
  }
  return "[" + Join(texts, ", ") + "]";
}

// To store another kind of sequence, derive its traits from these: ValueTraits<Mine<T>> :
// SequenceTraits<Mine<T>>.
template <typename Sequence>
struct SequenceTraits {
  // Sets also use these traits, so the code below only relies on what vectors and sets have in
  // common, such as insert with a position.
  static constexpr ValueKind kind = ValueKind::Sequence;
  using Element = typename Sequence::value_type;

  static std::string GetName() { return "list<" + GetValueName<Element>() + ">"; }
  static Json Write(const Sequence& value, JsonContext& context) {
    Json array = Json::array();
    for (const Element& element : value) {
      array.push_back(WriteValue(element, context));
    }
    // The tag is looked up for the whole container type and not taken from GetName above. A set,
    // which has a GetName of its own, is therefore not tagged as a list.
    return AddContainerTag<Sequence>(std::move(array), context);
  }
  static void Read(Sequence& value, const Json& json, JsonContext& context) {
    // Fills a new container and moves it into `value` at the end. If an element can't be read,
    // `value` keeps its old elements. Null gives an empty container.
    Sequence read;
    ReadElements(json, context, [&](const Json& element) {
      // For a set, the position is only a hint, and an element that is already there is dropped.
      // Reading [1, 1, 2] into a set gives two elements.
      read.insert(read.end(), ReadValue<Element>(element, context));
    });
    value = std::move(read);
  }
  static void Copy(Sequence& target, const Sequence& source,
                   CopyContext& context) requires NeedsDeepCopy<Element> {
    Sequence copy;
    for (const Element& element : source) {
      // Finish the copy before inserting it, because an element of a set can't be changed once it
      // is inside. Element needs a default constructor for this.
      Element elementCopy{};
      CopyValue(elementCopy, element, context);
      copy.insert(copy.end(), std::move(elementCopy));
    }
    target = std::move(copy);
  }
  static std::string ToText(const Sequence& value) { return ElementsToText(value); }
};

template <typename Value>
struct ValueTraits<std::vector<Value>> : SequenceTraits<std::vector<Value>> {};

template <typename Set>
struct SetTraits : SequenceTraits<Set> {
  // Hides the `kind` of SequenceTraits. Writing, reading and copying stay the same.
  static constexpr ValueKind kind = ValueKind::Set;
};

template <typename Value>
struct ValueTraits<std::unordered_set<Value>> : SetTraits<std::unordered_set<Value>> {
  // Has its own name, so that a type tag tells it from a list. The elements are written in the
  // order of the hash table, which is not defined, so equal sets can give different JSON.
  static std::string GetName() { return "set<" + GetValueName<Value>() + ">"; }
};
template <typename Value>
struct ValueTraits<std::set<Value>> : SetTraits<std::set<Value>> {
  // The elements are written in sorted order, so equal sets give the same JSON.
  static std::string GetName() { return "sorted-set<" + GetValueName<Value>() + ">"; }
};

// The keys of a JSON object are texts, so an integer key 7 becomes "7". Enumeration keys are
// written by name, whatever `context.enumerations` says about values.
template <typename Key>
std::string WriteKey(const Key& key) {
  if constexpr (std::is_enum_v<Key>) {
    return GetEnumerationName(key);
  } else if constexpr (StoredInteger<Key>) {
    return std::to_string(key);
  } else {
    static_assert(std::same_as<Key, std::string>, "Keys are texts, integers or enumerations.");
    return key;
  }
}

// The reverse of WriteKey. Both must support the same key types.
template <typename Key>
Key ReadKey(const std::string& text) {
  if constexpr (std::same_as<Key, std::string>) {
    return text;
  } else {
    std::optional<Key> key;
    if constexpr (std::is_enum_v<Key>) {
      key = ParseEnumeration<Key>(text);
    } else {
      key = TryParseInteger<Key>(text);
    }
    // ThrowInvalidKey doesn't return, so `key` has a value after this check.
    if (!key) {
      ThrowInvalidKey(text);
    }
    return *key;
  }
}

template <typename Map>
struct MapTraits {
  // Keys go through WriteKey and ReadKey, and elements through their own traits. Only the elements
  // can therefore be of any stored type.
  static constexpr ValueKind kind = ValueKind::Map;
  using Key = typename Map::key_type;
  using Element = typename Map::mapped_type;

  // A std::unordered_map from std::string to float is called "dictionary<text,float>".
  static std::string GetName() {
    return "dictionary<" + GetValueName<Key>() + "," + GetValueName<Element>() + ">";
  }
  static Json Write(const Map& value, JsonContext& context) {
    Json object = Json::object();
    for (const auto& [key, element] : value) {
      AppendJsonMember(object, WriteKey(key), WriteValue(element, context));
    }
    return AddContainerTag<Map>(std::move(object), context);
  }
  static void Read(Map& value, const Json& json, JsonContext& context) {
    // As with sequences, `value` is only replaced once the whole map has been read.
    Map read;
    // Hands over the function and not the name itself, because the name is only needed if the JSON
    // has a type tag.
    ReadEntries(json, context, &GetValueName<Map>,
                [&](const std::string& key, const Json& element) {
                  // If two texts stand for the same key, the later entry wins.
                  read.insert_or_assign(ReadKey<Key>(key), ReadValue<Element>(element, context));
                });
    value = std::move(read);
  }
  static void Copy(Map& target, const Map& source,
                   CopyContext& context) requires NeedsDeepCopy<Element> {
    Map copy;
    for (const auto& [key, element] : source) {
      // copy[key] adds a default element, which CopyValue then fills in place. The key needs no
      // deep copy, because it is a text, an integer or an enumeration.
      CopyValue(copy[key], element, context);
    }
    target = std::move(copy);
  }
  static std::string ToText(const Map& value) {
    std::vector<std::string> texts;
    for (const auto& [key, element] : value) {
      // An entry looks like "key: element", so a whole map reads like "[a: 1, b: 2]".
      texts.push_back(ValueToText(key) + ": " + ValueToText(element));
    }
    return "[" + Join(texts, ", ") + "]";
  }
};

template <typename Key, typename Value>
struct ValueTraits<std::unordered_map<Key, Value>> : MapTraits<std::unordered_map<Key, Value>> {};
template <typename Key, typename Value>
struct ValueTraits<std::map<Key, Value>> : MapTraits<std::map<Key, Value>> {
  // The name in MapTraits must be called with its class, because this GetName hides it. The result
  // is, for example, "sorted-dictionary<text,float>".
  static std::string GetName() { return "sorted-" + MapTraits<std::map<Key, Value>>::GetName(); }
};

// Values with a fixed number of parts are stored as an array of exactly that length.
template <typename... Parts>
Json WriteParts(JsonContext& context, const Parts&... parts) {
  // Json::array is needed because the JSON library turns a plain list into an object if its parts
  // look like pairs of a text and a value. The braces make the parts use the context from left to
  // right.
  return Json::array({WriteValue(parts, context)...});
}
template <typename Part>
void ReadPartAt(std::size_t index, Part& part, const Json& array, JsonContext& context) {
  // The index is not checked here. ReadParts has compared the length of the array with the number
  // of parts before.
  context.ReadPart(index, [&] { ReadValue(part, array[index], context); });
}
template <typename... Parts>
void ReadParts(const Json& json, JsonContext& context, Parts&... parts) {
  // A wrong length throws before any part has changed. The parts are then read in place, so if the
  // third one fails, the first two already have their new values.
  const Json& array = GetArray(json, sizeof...(Parts));
  // The comma operator runs from left to right, so the parts get the indices 0, 1, 2 and so on in
  // the order of the arguments.
  std::size_t index = 0;
  (ReadPartAt(index++, parts, array, context), ...);
}

template <typename Value, std::size_t length>
struct ValueTraits<std::array<Value, length>> {
  static constexpr ValueKind kind = ValueKind::Sequence;
  using Element = Value;
  using Array = std::array<Value, length>;

  // The length is part of the name, so that arrays of different lengths have different type tags,
  // such as "array<float,3>" and "array<float,4>".
  static std::string GetName() {
    return "array<" + GetValueName<Value>() + "," + std::to_string(length) + ">";
  }
  static Json Write(const Array& value, JsonContext& context) {
    Json array = Json::array();
    for (const Value& element : value) {
      array.push_back(WriteValue(element, context));
    }
    return AddContainerTag<Array>(std::move(array), context);
  }
  static void Read(Array& value, const Json& json, JsonContext& context) {
    std::size_t index = 0;
    // GetArray checks the length first, so `index` stays below `length`. It also refuses null,
    // which a vector would read as empty. The elements are read in place, so the ones before a
    // faulty element are already replaced.
    ReadElements(GetArray(json, length), context,
                 [&](const Json& element) { ReadValue(value[index++], element, context); });
  }
  static void Copy(Array& target, const Array& source,
                   CopyContext& context) requires NeedsDeepCopy<Value> {
    for (std::size_t index = 0; index < length; ++index) {
      // Copies in place, because the target already has all its elements.
      CopyValue(target[index], source[index], context);
    }
  }
  static std::string ToText(const Array& value) { return ElementsToText(value); }
};

template <typename First, typename Second>
struct ValueTraits<std::pair<First, Second>> {
  using Pair = std::pair<First, Second>;

  static std::string GetName() {
    return "pair<" + GetValueName<First>() + "," + GetValueName<Second>() + ">";
  }
  // A pair is an array of two values. Unlike the containers above, it gets no type tag.
  static Json Write(const Pair& value, JsonContext& context) {
    return WriteParts(context, value.first, value.second);
  }
  static void Read(Pair& value, const Json& json, JsonContext& context) {
    ReadParts(json, context, value.first, value.second);
  }
  // One part that needs a deep copy is enough. CopyValue is then called for both parts.
  static void Copy(Pair& target, const Pair& source,
                   CopyContext& context) requires(NeedsDeepCopy<First> || NeedsDeepCopy<Second>) {
    CopyValue(target.first, source.first, context);
    CopyValue(target.second, source.second, context);
  }
  static std::string ToText(const Pair& value) {
    return "(" + ValueToText(value.first) + ", " + ValueToText(value.second) + ")";
  }
};

template <int length, typename Number, glm::qualifier qualifier>
struct ValueTraits<glm::vec<length, Number, qualifier>> {
  using Vector = glm::vec<length, Number, qualifier>;
  using Numbers = std::array<Number, length>;

  // A glm::vec3 is called "vector3<float>". The qualifier doesn't appear in the name.
  static std::string GetName() {
    return "vector" + std::to_string(length) + "<" + GetValueName<Number>() + ">";
  }
  static Json Write(const Vector& value, JsonContext& context) {
    Json array = Json::array();
    for (int index = 0; index < length; ++index) {
      array.push_back(WriteValue(value[index], context));
    }
    return array;
  }
  static void Read(Vector& value, const Json& json, JsonContext& context) {
    // Reads through a std::array, which checks the length and the numbers. `value` is only changed
    // afterwards, so it stays as it was if one of them is unsuitable.
    const Numbers numbers = ReadValue<Numbers>(json, context);
    for (int index = 0; index < length; ++index) {
      // glm counts with int and std::array with std::size_t, hence the cast.
      value[index] = numbers[static_cast<std::size_t>(index)];
    }
  }
  static std::string ToText(const Vector& value) {
    std::vector<std::string> texts;
    for (int index = 0; index < length; ++index) {
      texts.push_back(ValueToText(value[index]));
    }
    return "(" + Join(texts, ", ") + ")";
  }
};

// Stored as [x, y, z, w].
template <>
struct ValueTraits<glm::quat> {
  static std::string GetName() { return "rotation"; }
  static Json Write(const glm::quat& value, JsonContext& context) {
    // The parts are named one by one, so the stored order depends neither on the memory layout of
    // glm::quat nor on its constructor, which takes w first. Read must use the same order.
    return WriteParts(context, value.x, value.y, value.z, value.w);
  }
  static void Read(glm::quat& value, const Json& json, JsonContext& context) {
    ReadParts(json, context, value.x, value.y, value.z, value.w);
  }
  static std::string ToText(const glm::quat& value) {
    // Borrows the text of a vector, so the parts appear in the same order as in the JSON.
    return ValueToText(glm::vec4(value.x, value.y, value.z, value.w));
  }
};

// Stored as [red, green, blue, alpha]. "#rrggbb" and "#rrggbbaa" can also be read.
template <typename Value>
requires(std::same_as<Value, Colour> || std::same_as<Value, ByteColour>) struct ValueTraits<Value> {
  static std::string GetName() { return std::same_as<Value, Colour> ? "colour" : "byte-colour"; }
  static Json Write(const Value& value, JsonContext& context) {
    return WriteParts(context, value.red, value.green, value.blue, value.alpha);
  }
  static void Read(Value& value, const Json& json, JsonContext& context) {
    // Anything but a string must be an array of exactly four numbers. An array without alpha is
    // refused.
    if (!json.is_string()) {
      ReadParts(json, context, value.red, value.green, value.blue, value.alpha);
    } else if constexpr (std::same_as<Value, Colour>) {
      // The text gives bytes, which a Colour needs converted. The check runs at compile time, so
      // that a ByteColour takes the bytes as they are.
      value = FromBytes(ReadColourText(json));
    } else {
      value = ReadColourText(json);
    }
  }
};

// Stored as [x, y, width, height].
template <>
struct ValueTraits<Rectangle> {
  static std::string GetName() { return "rectangle"; }
  static Json Write(const Rectangle& value, JsonContext& context) {
    // The JSON contains no names, so the order here and in Read must stay the same. Changing it
    // would mix up the numbers in stored data.
    return WriteParts(context, value.x, value.y, value.width, value.height);
  }
  static void Read(Rectangle& value, const Json& json, JsonContext& context) {
    ReadParts(json, context, value.x, value.y, value.width, value.height);
  }
};

// Stored as [centre, extents].
template <>
struct ValueTraits<Bounds> {
  static std::string GetName() { return "bounds"; }
  static Json Write(const Bounds& value, JsonContext& context) {
    // The two parts are written by the traits of their own types, so the result is an array with
    // two nested values.
    return WriteParts(context, value.centre, value.extents);
  }
  static void Read(Bounds& value, const Json& json, JsonContext& context) {
    ReadParts(json, context, value.centre, value.extents);
  }
};

// How to store an object that is held by value. Its class must have a Describe function.
template <typename Value>
requires(DescribesItself<Value> && !std::derived_from<Value, Object>) struct ValueTraits<Value> {
  // Classes that derive from Object are not accepted here. Other objects refer to them with a Ref
  // instead.
  static constexpr ValueKind kind = ValueKind::Record;
  using Record = Value;

  static std::string GetName() { return TypeOf<Value>().GetFullName(); }
  static Json Write(const Value& value, JsonContext& context) {
    // The first type is the object's real class and the second the declared one. They are the same
    // here, because an object held by value can't be of a derived class. PointerTraits passes two
    // types that can differ.
    return context.WriteObject(&value, TypeOf<Value>(), TypeOf<Value>());
  }
  // Null leaves the value unchanged.
  static void Read(Value& value, const Json& json, JsonContext& context) {
    const Type& type = context.ReadTypeTag(json, TypeOf<Value>());
    // `value` only has room for a Value, so a type tag that names another class is refused, even
    // if that class derives from Value.
    if (&type != &TypeOf<Value>()) {
      ThrowWrongClass(type, TypeOf<Value>());
    }
    if (!json.is_null()) {
      // Reads into the existing object instead of replacing it.
      context.ReadObject(&value, type, json);
    }
  }
  static void Copy(Value& target, const Value& source, CopyContext& context) {
    context.CopyObject(&target, TypeOf<Value>(), &source, TypeOf<Value>());
  }
};

// An empty reference is stored as null, and so is one whose target was destroyed.
template <typename Target>
struct ValueTraits<Ref<Target>> {
  static constexpr ValueKind kind = ValueKind::Reference;
  using Record = Target;

  static std::string GetName() { return "reference<" + TypeOf<Target>().GetFullName() + ">"; }
  static Json Write(const Ref<Target>& value, JsonContext& context) {
    // The context works with Ref<Object>, so the class of the reference is passed along
    // separately.
    return value ? context.WriteReference(value.template As<Object>(), TypeOf<Target>())
                 : Json(nullptr);
  }
  static void Read(Ref<Target>& value, const Json& json, JsonContext& context) {
    if (json.is_null()) {
      value = nullptr;
      return;
    }
    const Ref<Object> object = context.ReadReference(json, TypeOf<Target>());
    value = object.As<Target>();
    // An empty `object` is accepted and leaves `value` empty. If there is an object but the
    // conversion gave nothing, it is of the wrong class.
    if (object && !value) {
      ThrowWrongClass(TypeOfObject(*object), TypeOf<Target>());
    }
  }
  static void Copy(Ref<Target>& target, const Ref<Target>& source, CopyContext& context) {
    // MapReference works with Ref<Object>, so convert the reference to that and back again.
    const Ref<Object> object = source.template As<Object>();
    const Ref<Object> mapped = context.MapReference(object);
    // Copy an unmapped reference directly, so that it stays the same even if its target was
    // destroyed.
    target = mapped == object ? source : mapped.template As<Target>();
  }
  static std::string ToText(const Ref<Target>& value) {
    return value ? value.template As<Object>()->GetName() : std::string();
  }
};

// For a class with virtual functions, typeid gives the run-time class of the object, even if Class
// is only its base. This is how an object of a class that is not described is noticed before it is
// written or copied.
template <typename Class>
TypedAddress GetExactTypedAddress(const Class& object) {
  const TypedAddress address = GetTypedAddress(object);
  ThrowIfNotDescribed(*address.type, typeid(object));
  return address;
}

// How to store a smart pointer that owns an object. The object's class can be the pointer's element
// type or derive from it.
template <typename Pointer>
struct PointerTraits {
  // Has no Copy, because a unique_ptr gets a copy of its own, while shared_ptrs to the same object
  // must share one. The specialisations below add it.
  static constexpr ValueKind kind = ValueKind::Pointer;
  using Record = typename Pointer::element_type;

  static std::string GetName() { return "pointer<" + TypeOf<Record>().GetFullName() + ">"; }
  static Json Write(const Pointer& value, JsonContext& context) {
    if (value == nullptr) {
      return nullptr;
    }
    const TypedAddress target = GetExactTypedAddress(*value);
    // Passes the real class as well as the declared one, so that the context can tell when an
    // object is of a derived class.
    return context.WriteObject(target.address, *target.type, TypeOf<Record>());
  }
  static void Read(Pointer& value, const Json& json, JsonContext& context) {
    if (json.is_null()) {
      value = nullptr;
    } else {
      // Creates a new object and doesn't change the one that `value` points to. The old object is
      // only released once the new one has been read.
      value = context.ReadNewObject(json, TypeOf<Record>()).template Take<Record>();
    }
  }
  static std::string ToText(const Pointer& value) {
    if (value == nullptr) {
      return {};
    }
    // Decided at compile time from Record, and not from the class of the object. Without a
    // suitable ToString, the text is the full name of the object's class.
    if constexpr (requires {
                    { value->ToString() } -> std::convertible_to<std::string>;
                  }) {
      return value->ToString();
    } else {
      return TypeOfObject(*value).GetFullName();
    }
  }
};

// A class without a Describe that has ValueTraits instead, such as a string or a container.
template <typename Value>
concept HasOwnTraits = std::is_class_v<Value> && !DescribesItself<Value> && !requires {
  typename ValueTraits<Value>::None;
};

// For a pointer to a value such as a string or a container. The JSON is that of the value itself,
// or null if the pointer is empty.
template <typename Pointer>
struct ValuePointerTraits {
  // Counts as an optional and not as a pointer, because the JSON is either null or the plain
  // value, with nothing that describes an object.
  static constexpr ValueKind kind = ValueKind::Optional;
  using Element = typename Pointer::element_type;

  static std::string GetName() { return "pointer<" + GetValueName<Element>() + ">"; }
  static Json Write(const Pointer& value, JsonContext& context) {
    return value != nullptr ? WriteValue(*value, context) : Json(nullptr);
  }
  static void Read(Pointer& value, const Json& json, JsonContext& context) {
    if (json.is_null()) {
      value = nullptr;
      return;
    }
    // A unique_ptr and a shared_ptr can both take over a std::unique_ptr, so this works for
    // either. `value` is left alone if reading fails.
    auto read = std::make_unique<Element>();
    ReadValue(*read, json, context);
    value = std::move(read);
  }
  static std::string ToText(const Pointer& value) {
    return value != nullptr ? ValueToText(*value) : std::string();
  }
};

template <HasOwnTraits Target>
struct ValueTraits<std::unique_ptr<Target>> : ValuePointerTraits<std::unique_ptr<Target>> {
  // Each copied pointer gets a value of its own, because a unique_ptr can't share it.
  static void Copy(std::unique_ptr<Target>& target, const std::unique_ptr<Target>& source,
                   CopyContext& context) {
    if (source == nullptr) {
      target = nullptr;
      return;
    }
    target = std::make_unique<Target>();
    CopyValue(*target, *source, context);
  }
};

template <HasOwnTraits Target>
struct ValueTraits<std::shared_ptr<Target>> : ValuePointerTraits<std::shared_ptr<Target>> {
  static void Copy(std::shared_ptr<Target>& target, const std::shared_ptr<Target>& source,
                   CopyContext& context) {
    if (source == nullptr) {
      target = nullptr;
      return;
    }
    // The context keeps one entry for each source address. Two pointers that share a value
    // therefore also share its copy, if they are copied with the same context. `copy` refers to
    // that entry and is used again after CopyValue, so the entry must not move while nested values
    // add others.
    std::shared_ptr<void>& copy = context.FindSharedCopy(source.get());
    if (copy == nullptr) {
      const auto newCopy = std::make_shared<Target>();
      // Store the copy before copying the value, because the value may refer back to it.
      copy = newCopy;
      CopyValue(*newCopy, *source, context);
    }
    // The entry holds a void pointer that was made from a shared_ptr<Target>, so casting it back
    // is valid.
    target = std::static_pointer_cast<Target>(copy);
  }
};

template <typename Target>
requires(std::is_class_v<Target> &&
         !HasOwnTraits<Target>) struct ValueTraits<std::unique_ptr<Target>>
    : PointerTraits<std::unique_ptr<Target>> {
  // Target is a class without ValueTraits of its own, so the object can be of a derived class and
  // is copied through its Type.
  static void Copy(std::unique_ptr<Target>& target, const std::unique_ptr<Target>& source,
                   CopyContext& context) {
    if (source == nullptr) {
      target = nullptr;
      return;
    }
    const TypedAddress original = GetExactTypedAddress(*source);
    // Creates an object of the run-time class and not of Target, so that the members of a derived
    // class are copied too.
    NewObject copy = original.type->Create();
    context.CopyObject(copy.GetAddress(), *original.type, original.address, *original.type);
    // Only now does `target` release its old object. If copying throws, it keeps it.
    target = copy.Take<Target>();
  }
};

template <typename Target>
requires(std::is_class_v<Target> &&
         !HasOwnTraits<Target>) struct ValueTraits<std::shared_ptr<Target>>
    : PointerTraits<std::shared_ptr<Target>> {
  static void Copy(std::shared_ptr<Target>& target, const std::shared_ptr<Target>& source,
                   CopyContext& context) {
    if (source == nullptr) {
      target = nullptr;
      return;
    }
    const TypedAddress original = GetExactTypedAddress(*source);
    // Goes through the context, because other shared_ptrs may own the same object.
    const std::shared_ptr<void> copy = context.CopyShared(original.address, *original.type);
    // Shares ownership with `copy` but points to the Target part of the object. CastTo finds that
    // part, because a base class can start at another address than the whole object.
    target = std::shared_ptr<Target>(
        copy, static_cast<Target*>(original.type->CastTo(TypeOf<Target>(), copy.get())));
  }
};

// Instantiated only once, in value_traits.cpp.
extern template class ValueTypeFor<bool>;
// A type that is added to this list also needs its line in value_traits.cpp, or the program won't
// link.
extern template class ValueTypeFor<int>;
extern template class ValueTypeFor<std::int64_t>;
extern template class ValueTypeFor<float>;
extern template class ValueTypeFor<double>;
extern template class ValueTypeFor<std::string>;
extern template class ValueTypeFor<glm::vec2>;
extern template class ValueTypeFor<glm::vec3>;
extern template class ValueTypeFor<glm::quat>;
extern template class ValueTypeFor<Colour>;
extern template class ValueTypeFor<std::vector<int>>;
extern template class ValueTypeFor<std::vector<std::string>>;

}  // namespace engine
