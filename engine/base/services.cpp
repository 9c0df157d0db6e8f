#include "engine/base/services.h"

#include "engine/base/errors.h"

namespace engine {

namespace {
Services* currentServices = nullptr;
}

Services::~Services() {
  const ServicesScope scope(*this);
  // Check for the last service anew each time, because a destructor may create further services.
  while (!owned_.empty()) {
    const Owned last = owned_.back();
    owned_.pop_back();
    last.destroy(last.implementation);
    // An instance that was replaced is no longer in its slot.
    if (slots_[last.index] == last.service) {
      slots_[last.index] = nullptr;
    }
  }
}

Services& Services::Current() {
  if (currentServices == nullptr) {
    throw InvalidOperationError("No application is running.");
  }
  return *currentServices;
}

std::size_t Services::NextIndex() {
  static std::atomic<std::size_t> next = 0;
  return next++;
}

ServicesScope::ServicesScope(Services& services) : previous_(currentServices) {
  currentServices = &services;
}

ServicesScope::~ServicesScope() {
  currentServices = previous_;
}

}  // namespace engine
