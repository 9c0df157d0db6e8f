#pragma once

#include <functional>
#include <string>
#include <vector>

namespace engine {

enum class InstallReferrerMessage { Setup, Get, Error, Disconnect };

// Asks the app store how the player found the game. Get it with
// GetService<InstallReferrerService>(), only on the main thread. There is no app store on this
// platform, so `answers` holds the messages that it would send.
class InstallReferrerService {
 public:
  struct Answer {
    InstallReferrerMessage message;
    // The content depends on `message`. For Setup, it is the result code, where "0" means success.
    // For Get, it is the referrer as JSON. For Error and Disconnect, it is the reason.
    std::string text;
  };

  std::vector<Answer> answers = {
      {InstallReferrerMessage::Setup, "0"},
      {InstallReferrerMessage::Get,
       R"({"referrerUrl":"utm_source=local&utm_medium=organic","referrerClickTime":0,)"
       R"("appInstallTime":0,"instantExperienceLaunched":false})"}};

  using Listener = std::function<void(InstallReferrerMessage, const std::string&)>;

  // Calls the listener in the next frame, once for each message in the list `answers`.
  void Activate(Listener listener);

  int GetActivationCount() const { return activationCount_; }

 private:
  int activationCount_ = 0;
};

}  // namespace engine
