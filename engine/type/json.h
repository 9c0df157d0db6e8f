#pragma once

#include <string>
#include <string_view>

#include "engine/type/json_declaration.h"
#include "engine/type/json_library.h"

namespace engine {

// How deep arrays and objects may nest, in text that is read and in objects that are written.
inline constexpr int maximumJsonDepth = 256;

enum class JsonLayout { Compact, Indented };

// Raises a format error that names the line and column when the text is not one valid JSON value in
// UTF-8, or nests too deep. Of members with the same name the last one counts.
Json ParseJson(std::string_view text);

// Real numbers keep a decimal point or an exponent; characters outside ASCII stay as they are.
// Raises a format error for text that is not UTF-8.
std::string FormatJson(const Json& json, JsonLayout layout = JsonLayout::Compact);

// Adds a member that the object does not have yet. Unlike the index operator it does not search, so
// a large object is built in linear time.
void AppendJsonMember(Json& object, std::string name, Json value);

}  // namespace engine
