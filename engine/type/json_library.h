#pragma once

// The JSON library, without its literal operator: that one function would compile the whole parser
// into every file that includes the library. It is declared, but its body becomes a template that
// nobody uses.
#define _json(...)           \
  _json(__VA_ARGS__);        \
  template <typename Unused> \
  nlohmann::json UnusedJsonLiteral(__VA_ARGS__)
#include <nlohmann/json.hpp>
#undef _json

// Compiled once for the program, in json.cpp.
extern template class nlohmann::basic_json<nlohmann::ordered_map>;
