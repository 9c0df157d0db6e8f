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

// Owns the program's social platforms, always in the same order.
class SocialManager final : public Manager {
 public:
  using Platforms = std::vector<std::shared_ptr<SocialPlatform>>;
  using Predicate = std::function<bool(const SocialPlatform&)>;

  ENGINE_BASES(SocialManager, Manager);

  // Tell every platform of the player's choice.
  void UpdateGdpr(bool allowTracking);
  void UpdateCcpa(bool doNotSell);

  // Signs the platform's local user in, and notifies of the result.
  void AuthenticatePlatform(const std::shared_ptr<SocialPlatform>& socialPlatform);

  // Loads the friends at every platform where the player is signed in. The callback is told whether
  // all of that worked; it is never called when there is no platform.
  void LoadAllFriends(std::function<void(bool)> callback);
  bool AreAllFriendsLoaded() const { return allFriendsLoaded_; }
  // An invalid-operation error until they have been loaded once.
  IBrumboldLocalUser::Friends GetAllFriends() const;

  Platforms GetMatchingSocialPlatforms(const Predicate& predicate) const;
  // These two give nullptr when there is none. The class must be the platform's own, not a base.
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
