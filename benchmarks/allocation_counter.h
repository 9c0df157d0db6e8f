#pragma once

#include <cstddef>

// Returns how many heap allocations the program has made so far.
std::size_t GetAllocationCount();
