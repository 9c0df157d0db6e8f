/*
 * Appends each request to its own record; settings and share requests first pass an availability
 * check that throws, so a refused request leaves no entry.
 */
#include "engine/platform/system_screens.h"

#include <utility>

#include "engine/base/errors.h"

namespace engine {

namespace {

void CheckAvailable(bool available) {
  if (!available) {
    throw NotSupportedError("The device has no such screen.");
  }
}

}  // namespace

void SystemScreens::OpenSettings(SettingsRequest request) {
  CheckAvailable(available);
  settings.Add(std::move(request));
}

// Works even while `available` is false.
void SystemScreens::OpenAddress(std::string address) {
  addresses.Add(std::move(address));
}

void SystemScreens::Share(ShareRequest request) {
  CheckAvailable(available);
  shares.Add(std::move(request));
}

}  // namespace engine
