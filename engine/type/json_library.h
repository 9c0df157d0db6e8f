#pragma once

// Includes the JSON library without the body of its literal operator `_json`. Otherwise, every file
// that includes the library would compile the whole parser. The macro moves the body into a
// template that is never used.
#define _json(...)           \
  _json(__VA_ARGS__);        \
  template <typename Unused> \
  nlohmann::json UnusedJsonLiteral(__VA_ARGS__)
#include <nlohmann/json.hpp>
#undef _json

// Instantiated only once, in json.cpp.
extern template class nlohmann::basic_json<nlohmann::ordered_map>;
