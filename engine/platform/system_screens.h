#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/call_record.h"

namespace engine {

// Asks for one of the device's settings screens. The members are those of an Android intent.
struct SettingsRequest {
  std::string action;
  std::string data;
  std::string category;
  std::int32_t flags = 0;
};

struct ShareRequest {
  std::string subject;
  std::string body;
  // URLs of files to attach.
  std::vector<std::string> streams;
  // Whether the player chooses the application that gets the text and the files. `chooserTitle` is
  // the title of the dialog for this choice.
  bool chooser = false;
  std::string chooserTitle;
};

// Requests to open the device's settings, a web page or the share dialog. This class only records
// them. The main loop then opens the web pages; the other requests have no effect. Get it with
// GetService<SystemScreens>(), only on the main thread.
class SystemScreens {
 public:
  CallRecord<SettingsRequest> settings;
  CallRecord<std::string> addresses;
  CallRecord<ShareRequest> shares;

  // If this is false, OpenSettings and Share throw a NotSupportedError.
  bool available = true;

  void OpenSettings(SettingsRequest request);
  void OpenAddress(std::string address);
  void Share(ShareRequest request);
};

}  // namespace engine
