#pragma once

#include <string>

namespace Game {
class FieldManager;
}

namespace Game::Soak {

// What everyone on the field is doing, for reports of matches that have stopped.
std::string DescribeField(const FieldManager& field);

}  // namespace Game::Soak
