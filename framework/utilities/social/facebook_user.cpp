/*
 * Requests profiles, pictures and friends from the social network and caches them in user objects.
 * Each request's callback holds a shared pointer to its user, so the user lives until the response
 * arrives and must itself be owned by a shared pointer. SetDetails reads the JSON for the local
 * user and for friends alike.
 */
#include "framework/utilities/social/facebook_user.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/base/services.h"

namespace Brumbold {

namespace {

// Returns an empty string if the member is missing or is not a text.
std::string GetText(const engine::Json& json, const char* name) {
  const auto found = json.find(name);
  return found != json.end() && found->is_string() ? found->get<std::string>() : std::string();
}

}  // namespace

// Needs the ID from SetDetails, since an ID of 42 gives the path "/42/picture". On failure, the
// earlier image stays cached and `complete` receives false.
void FacebookUserProfile::FetchImage(std::function<void(bool)> complete) {
  engine::GetService<engine::SocialNetwork>().Get(
      "/" + cachedId_ + "/picture", [self = shared_from_this(), complete = std::move(complete)](
                                        const engine::SocialNetworkResult& result) {
        if (result.texture) {
          self->cachedImage_ = result.texture;
        }
        complete(static_cast<bool>(result.texture));
      });
}

void FacebookUserProfile::Invite() {
  throw engine::NotImplementedError("Facebook users cannot be invited.");
}

// A missing member replaces the earlier value with an empty string.
void FacebookUserProfile::SetDetails(const engine::Json& details) {
  cachedId_ = GetText(details, "id");
  cachedUserName_ = GetText(details, "name");
}

bool FacebookLocalUser::IsAuthenticated() const {
  return engine::GetService<engine::SocialNetwork>().IsLoggedIn();
}

bool FacebookLocalUser::IsUnderage() const {
  throw engine::NotImplementedError("Facebook does not tell the player's age.");
}

void FacebookLocalUser::Authenticate(std::function<void(bool)> callback) {
  if (const auto platform = GetSocialPlatform()) {
    platform->Authenticate(*this, std::move(callback));
  }
}

void FacebookLocalUser::Authenticate(
    std::function<void(bool, const std::string& errorText)> callback) {
  // The lambda takes a single bool, which selects the other overload, so this doesn't call itself.
  // The error text is empty even on failure.
  Authenticate([callback = std::move(callback)](bool success) { callback(success, {}); });
}

void FacebookLocalUser::LoadFriends(std::function<void(bool)> callback) {
  engine::GetService<engine::SocialNetwork>().Get(
      "/me/friends", [this, self = shared_from_this(),
                      callback = std::move(callback)](const engine::SocialNetworkResult& result) {
        // After an error, RebuildFriends isn't called, and the cached friends stay as they were.
        const bool success = result.errorText.empty() && RebuildFriends(result.dictionary);
        callback(success);
      });
}

void FacebookLocalUser::RequestDetails() {
  engine::GetService<engine::SocialNetwork>().Get(
      "/me", [self = shared_from_this()](const engine::SocialNetworkResult& result) {
        if (result.errorText.empty() && !result.cancelled) {
          self->SetDetails(result.dictionary);
        }
      });
}

bool FacebookLocalUser::RebuildFriends(const engine::Json& response) {
  const auto data = response.find("data");
  if (data == response.end() || !data->is_array()) {
    return false;
  }
  // Filled separately and moved into the cache only when complete. An empty "data" array is a
  // valid answer: it clears the cached friends and returns true.
  Friends friends;
  for (const engine::Json& details : *data) {
    const auto profile = std::make_shared<FacebookUserProfile>(GetSocialPlatform());
    profile->SetAsFriend();
    profile->SetDetails(details);
    friends.push_back(profile);
  }
  cachedFriends_ = std::move(friends);
  return true;
}

}  // namespace Brumbold
