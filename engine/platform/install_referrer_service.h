#pragma once

#include <functional>
#include <string>
#include <vector>

namespace engine {

enum class InstallReferrerMessage { Setup, Get, Error, Disconnect };

// Asks the store where the installation came from. A service; main thread only. There is no store
// here: the messages that it would send are listed in advance.
class InstallReferrerService {
 public:
  struct Answer {
    InstallReferrerMessage message;
    // The set-up code as a decimal number, the referrer as JSON, or the reason of a failure.
    std::string text;
  };

  std::vector<Answer> answers = {
      {InstallReferrerMessage::Setup, "0"},
      {InstallReferrerMessage::Get,
       R"({"referrerUrl":"utm_source=local&utm_medium=organic","referrerClickTime":0,)"
       R"("appInstallTime":0,"instantExperienceLaunched":false})"}};

  using Listener = std::function<void(InstallReferrerMessage, const std::string&)>;

  // The listener gets all answers, in order, with the next frame.
  void Activate(Listener listener);

  int GetActivationCount() const { return activationCount_; }

 private:
  int activationCount_ = 0;
};

}  // namespace engine
