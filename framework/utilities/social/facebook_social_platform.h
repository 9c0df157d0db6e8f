#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/kernel/debug_log_type.h"
#include "framework/utilities/social/facebook_user.h"
#include "framework/utilities/social/social_platform.h"

namespace Brumbold {

// Connects the social manager with the social network. The player's choice about tracking is kept
// in the preference store and told to the network at each start.
class FacebookSocialPlatform final : public SocialPlatform, public IDebugLogType {
 public:
  ENGINE_BASES(FacebookSocialPlatform, SocialPlatform, IDebugLogType);

  FacebookLocalUser* GetLocalUser() const override { return localUser_.get(); }
  // Empty while nobody is logged in.
  std::string GetAccessToken() const;

  // Without a choice of the player's, only regions of the GDPR forbid it.
  bool IsAdvertiserTrackingEnabled() const;
  // For the network alone; the player's choice stays.
  void SetAdvertiserTrackingEnabled(bool enabled);

  bool HasScoreImplementation() const override { return false; }
  bool CanPubliclyPost() const override { return true; }

  void InitialiseSocialPlatform() override;
  void Authenticate(IBrumboldLocalUser& user, std::function<void(bool)> callback) override;
  void LoadFriends(IBrumboldLocalUser& user, std::function<void(bool)> callback) override;
  void UpdateGdpr(bool allowTracking) override;
  void UpdateCcpa(bool doNotSell) override;

  // The network notes that the application was opened from an advert; its answer is not used.
  void FetchDeferredAppLinkData();

 private:
  void OnNetworkInitialised();

  std::shared_ptr<FacebookLocalUser> localUser_;
};

}  // namespace Brumbold
