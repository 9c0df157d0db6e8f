#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/accounts/social_network.h"
#include "engine/type/json.h"
#include "framework/utilities/social/social_platform.h"

namespace Brumbold {

// A Facebook user, with the details that have been loaded so far. Must be held by a shared pointer.
class FacebookUserProfile : public BrumboldUserProfile,
                            public std::enable_shared_from_this<FacebookUserProfile> {
 public:
  using BrumboldUserProfile::BrumboldUserProfile;

  static constexpr std::string_view logCategory = "Social/Facebook";

  const std::string& GetId() const override { return cachedId_; }
  void SetId(std::string id) { cachedId_ = std::move(id); }
  const std::string& GetUserName() const override { return cachedUserName_; }
  void SetUserName(std::string name) { cachedUserName_ = std::move(name); }
  bool IsFriend() const override { return cachedIsFriend_; }
  void SetAsFriend() { cachedIsFriend_ = true; }
  UserState GetState() const override { return UserState::Offline; }

  engine::Ref<engine::Texture> GetImage() const override { return cachedImage_; }
  bool HasImage() const override { return static_cast<bool>(cachedImage_); }
  void FetchImage(std::function<void(bool)> complete) override;

  // Throws NotImplementedError.
  void Invite() override;

  // Copies "id" and "name" from a response of Facebook.
  void SetDetails(const engine::Json& details);

 private:
  std::string cachedId_;
  engine::Ref<engine::Texture> cachedImage_;
  bool cachedIsFriend_ = false;
  std::string cachedUserName_;
};

class FacebookLocalUser final : public FacebookUserProfile, public IBrumboldLocalUser {
 public:
  using FacebookUserProfile::FacebookUserProfile;

  bool IsAuthenticated() const override;
  // Throws NotImplementedError.
  bool IsUnderage() const override;
  void Authenticate(std::function<void(bool)> callback) override;
  // The error text is always empty.
  void Authenticate(std::function<void(bool, const std::string& errorText)> callback) override;

  void LoadFriends(std::function<void(bool)> callback) override;
  const std::optional<Friends>& GetFriends() const override { return cachedFriends_; }

  // Requests the player's ID and name.
  void RequestDetails();

 private:
  // Returns false if the response has no list of friends.
  bool RebuildFriends(const engine::Json& response);

  std::optional<Friends> cachedFriends_;
};

}  // namespace Brumbold
