#pragma once

// Includes the JSON library without its literal operator `_json`, because that operator would make
// every file that includes the library compile the whole parser. The macro keeps the operator's
// declaration, but turns its body into a template that is never used.
#define _json(...)           \
  _json(__VA_ARGS__);        \
  template <typename Unused> \
  nlohmann::json UnusedJsonLiteral(__VA_ARGS__)
#include <nlohmann/json.hpp>
#undef _json

// Instantiated only once, in json.cpp.
extern template class nlohmann::basic_json<nlohmann::ordered_map>;
