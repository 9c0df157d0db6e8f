#pragma once

#include <string>
#include <string_view>

#include "engine/type/json_declaration.h"
#include "engine/type/json_library.h"

namespace engine {

// How deep arrays and objects may nest, both when reading text and when writing objects.
inline constexpr int maximumJsonDepth = 256;

enum class JsonLayout { Compact, Indented };

// Throws FormatError with the line and column if the text is invalid. If an object has several
// members with the same name, the last one counts.
Json ParseJson(std::string_view text);

// Real numbers always get a decimal point or an exponent, and non-ASCII characters are not escaped.
// Throws FormatError for text that is not UTF-8.
std::string FormatJson(const Json& json, JsonLayout layout = JsonLayout::Compact);

// Adds a member that the object does not have yet. This is faster than the index operator, which
// first searches the object for the name.
void AppendJsonMember(Json& object, std::string name, Json value);

}  // namespace engine
