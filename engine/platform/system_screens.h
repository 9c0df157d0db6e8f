#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/call_record.h"

namespace engine {

// One of the device's settings screens, in the device's own terms.
struct SettingsRequest {
  std::string action;
  std::string data;
  std::string category;
  std::int32_t flags = 0;
};

struct ShareRequest {
  std::string subject;
  std::string body;
  // Addresses of what is shared along.
  std::vector<std::string> streams;
  // Lets the player choose the application, under this title.
  bool chooser = false;
  std::string chooserTitle;
};

// Opens what belongs to the device and covers the game: settings, web addresses, the share sheet. A
// service; main thread only. Requests are kept: the window opens the addresses, and nobody the
// rest.
class SystemScreens {
 public:
  CallRecord<SettingsRequest> settings;
  CallRecord<std::string> addresses;
  CallRecord<ShareRequest> shares;

  // Without it, settings and sharing raise a NotSupportedError.
  bool available = true;

  void OpenSettings(SettingsRequest request);
  void OpenAddress(std::string address);
  void Share(ShareRequest request);
};

}  // namespace engine
