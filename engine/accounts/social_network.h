#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/ref.h"
#include "engine/pictures/texture.h"
#include "engine/type/json_library.h"

namespace engine {

struct SocialNetworkResult {
  nlohmann::ordered_json dictionary = nlohmann::ordered_json::object();
  std::string errorText;
  bool cancelled = false;
  // The requested picture; empty if the request was for other data.
  Ref<Texture> texture;
};

// Simulates the player's account at a social network. Requests return the results that are stored
// in the members below. Each callback runs once, in a later frame.
//
// Get it with GetService<SocialNetwork>(), only on the main thread.
class SocialNetwork {
 public:
  using Callback = std::function<void(const SocialNetworkResult&)>;

  struct DataProcessingOptions {
    std::vector<std::string> options;
    std::int32_t country = 0;
    std::int32_t state = 0;
  };

  // The prepared results of LogIn, Get and FetchDeferredAppLink. `answers` holds the result of Get
  // for each path. For a path that is not in it, Get fails.
  SocialNetworkResult loginResult;
  std::map<std::string, SocialNetworkResult, std::less<>> answers = {
      {"/me", {{{"id", "1"}, {"name", "Player"}}, {}, false, {}}},
      {"/me/friends", {{{"data", nlohmann::ordered_json::array()}}, {}, false, {}}}};
  SocialNetworkResult deferredAppLink;

  bool IsInitialised() const { return initialised_; }
  bool IsLoggedIn() const { return loggedIn_; }
  // Empty while nobody is logged in.
  std::string GetAccessToken() const { return loggedIn_ ? "local" : ""; }

  // Never calls `onShown`, which would report that a login screen covers the game, because this
  // class has no login screen.
  void Initialise(std::function<void()> onComplete, std::function<void(bool)> onShown);

  // Passes the prepared `loginResult` to `onResult`. The player is then logged in, unless that
  // result has an error or is cancelled.
  void LogIn(const std::vector<std::string>& readPermissions, Callback onResult);

  void Get(const std::string& path, Callback onResult);
  void FetchDeferredAppLink(Callback onResult);

  void SetAdvertiserTrackingEnabled(bool enabled) { advertiserTracking_ = enabled; }
  void SetDataProcessingOptions(DataProcessingOptions options) {
    dataProcessing_ = std::move(options);
  }

  // The latest values from SetAdvertiserTrackingEnabled and SetDataProcessingOptions. Empty if
  // there are none yet.
  const std::optional<bool>& GetAdvertiserTracking() const { return advertiserTracking_; }
  const std::optional<DataProcessingOptions>& GetDataProcessing() const { return dataProcessing_; }

 private:
  bool initialised_ = false;
  bool loggedIn_ = false;
  std::optional<bool> advertiserTracking_;
  std::optional<DataProcessingOptions> dataProcessing_;
};

}  // namespace engine
