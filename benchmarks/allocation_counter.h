#pragma once

#include <cstddef>

// How often the whole program has asked for heap memory so far.
std::size_t GetAllocationCount();
