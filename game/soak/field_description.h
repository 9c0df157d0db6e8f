#pragma once

#include <string>

namespace Game {
class FieldManager;
}

namespace Game::Soak {

// Describes what everyone on the field is doing, for error reports about matches.
std::string DescribeField(const FieldManager& field);

}  // namespace Game::Soak
