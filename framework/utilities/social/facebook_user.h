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

// Somebody at Facebook, as far as the answers have told. Held by shared pointer.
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

  // A not-implemented error.
  void Invite() override;

  // Takes over "id" and "name" of an answer.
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
  // A not-implemented error.
  bool IsUnderage() const override;
  void Authenticate(std::function<void(bool)> callback) override;
  // The text is always empty.
  void Authenticate(std::function<void(bool, const std::string& errorText)> callback) override;

  void LoadFriends(std::function<void(bool)> callback) override;
  const std::optional<Friends>& GetFriends() const override { return cachedFriends_; }

  // Asks for the player's id and name.
  void RequestDetails();

 private:
  // Returns whether the answer held a list.
  bool RebuildFriends(const engine::Json& answer);

  std::optional<Friends> cachedFriends_;
};

}  // namespace Brumbold
