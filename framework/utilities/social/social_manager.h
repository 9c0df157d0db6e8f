#pragma once

#include <functional>
#include <memory>
#include <typeinfo>
#include <vector>

#include "framework/kernel/manager.h"
#include "framework/kernel/notification.h"
#include "framework/utilities/social/social_platform.h"

namespace Brumbold {

class NotificationAuthenticatedSocialPlatform final
    : public NotificationManagement::BaseNotification {
 public:
  NotificationAuthenticatedSocialPlatform(std::shared_ptr<SocialPlatform> platform, bool success)
      : socialPlatform(std::move(platform)), authenticationSuccess(success) {}

  const std::shared_ptr<SocialPlatform> socialPlatform;
  const bool authenticationSuccess;
};

// Creates and owns one object of each social platform class.
class SocialManager final : public Manager {
 public:
  using Platforms = std::vector<std::shared_ptr<SocialPlatform>>;
  using Predicate = std::function<bool(const SocialPlatform&)>;

  ENGINE_BASES(SocialManager, Manager);

  // Pass the player's privacy choice on to all platforms.
  void UpdateGdpr(bool allowTracking);
  void UpdateCcpa(bool doNotSell);

  // Signs the platform's local user in, then triggers NotificationAuthenticatedSocialPlatform.
  void AuthenticatePlatform(const std::shared_ptr<SocialPlatform>& socialPlatform);

  // Loads the player's friends from all platforms that the player is signed in to. The callback
  // receives whether all requests succeeded. If there are no social platforms at all, the callback
  // is never called.
  void LoadAllFriends(std::function<void(bool)> callback);
  bool AreAllFriendsLoaded() const { return allFriendsLoaded_; }
  // Throws InvalidOperationError until LoadAllFriends has finished once.
  IBrumboldLocalUser::Friends GetAllFriends() const;

  Platforms GetMatchingSocialPlatforms(const Predicate& predicate) const;
  // GetFirstMatchingSocialPlatform and GetMatchingSocialPlatform return nullptr if no platform
  // matches. TPlatform must be the platform's exact class, not a base class.
  std::shared_ptr<SocialPlatform> GetFirstMatchingSocialPlatform(const Predicate& predicate) const;
  template <typename TPlatform>
  std::shared_ptr<TPlatform> GetMatchingSocialPlatform() const {
    return std::static_pointer_cast<TPlatform>(GetFirstMatchingSocialPlatform(
        [](const SocialPlatform& platform) { return typeid(platform) == typeid(TPlatform); }));
  }

  void OnInitialise() override;

 private:
  Platforms socialPlatforms_;
  bool allFriendsLoaded_ = false;
};

}  // namespace Brumbold
