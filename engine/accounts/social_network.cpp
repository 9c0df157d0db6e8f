/*
 * Answers requests from the prepared results by posting each callback to the PlatformQueue.
 * Initialise and LogIn set their flags inside the posted function, just before the callback, so a
 * Get that directly follows LogIn still fails if nobody was logged in before.
 */
#include "engine/accounts/social_network.h"

#include <utility>

#include "engine/base/platform_queue.h"
#include "engine/base/services.h"

namespace engine {

namespace {

// The posted function holds its own copy of `result`, so callers can pass a temporary, as Get does
// for its errors.
void Answer(SocialNetwork::Callback onResult, const SocialNetworkResult& result) {
  if (onResult) {
    GetService<PlatformQueue>().Post(
        [onResult = std::move(onResult), result] { onResult(result); });
  }
}

}  // namespace

void SocialNetwork::Initialise(std::function<void()> onComplete,
                               std::function<void(bool)> /*onShown*/) {
  GetService<PlatformQueue>().Post([this, onComplete = std::move(onComplete)] {
    initialised_ = true;
    if (onComplete) {
      onComplete();
    }
  });
}

void SocialNetwork::LogIn(const std::vector<std::string>& /*readPermissions*/, Callback onResult) {
  // Copies `loginResult` now, so later changes to it do not affect this login.
  GetService<PlatformQueue>().Post([this, onResult = std::move(onResult), result = loginResult] {
    // A failed login does not log out a player who is already logged in.
    if (result.errorText.empty() && !result.cancelled) {
      loggedIn_ = true;
    }
    if (onResult) {
      onResult(result);
    }
  });
}

void SocialNetwork::Get(const std::string& path, Callback onResult) {
  const auto answer = answers.find(path);
  if (!loggedIn_) {
    Answer(std::move(onResult), {.errorText = "Nobody is logged in."});
  } else if (answer == answers.end()) {
    Answer(std::move(onResult), {.errorText = "There is nothing at " + path + "."});
  } else {
    Answer(std::move(onResult), answer->second);
  }
}

void SocialNetwork::FetchDeferredAppLink(Callback onResult) {
  Answer(std::move(onResult), deferredAppLink);
}

}  // namespace engine
