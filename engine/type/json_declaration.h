#pragma once

#include <nlohmann/json_fwd.hpp>

namespace engine {

// A JSON value whose objects keep the order of their members. The functions for it are in
// engine/type/json.h.
using Json = nlohmann::ordered_json;

class JsonContext;
class CopyContext;

}  // namespace engine
