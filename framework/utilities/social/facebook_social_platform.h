#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/kernel/debug_log_type.h"
#include "framework/utilities/social/facebook_user.h"
#include "framework/utilities/social/social_platform.h"

namespace Brumbold {

// Connects the social manager to Facebook. Stores the player's choice about tracking in the
// preferences, and passes it on to Facebook at each start.
class FacebookSocialPlatform final : public SocialPlatform, public IDebugLogType {
 public:
  ENGINE_BASES(FacebookSocialPlatform, SocialPlatform, IDebugLogType);

  FacebookLocalUser* GetLocalUser() const override { return localUser_.get(); }
  // Returns an empty string if nobody is logged in.
  std::string GetAccessToken() const;

  // Returns the player's choice. Before the player has chosen, returns true outside the countries
  // where the GDPR applies.
  bool IsAdvertiserTrackingEnabled() const;
  // Only passes the setting on to Facebook. Doesn't change the player's stored choice.
  void SetAdvertiserTrackingEnabled(bool enabled);

  bool HasScoreImplementation() const override { return false; }
  bool CanPubliclyPost() const override { return true; }

  void InitialiseSocialPlatform() override;
  void Authenticate(IBrumboldLocalUser& user, std::function<void(bool)> callback) override;
  void LoadFriends(IBrumboldLocalUser& user, std::function<void(bool)> callback) override;
  void UpdateGdpr(bool allowTracking) override;
  void UpdateCcpa(bool doNotSell) override;

  // Tells Facebook that an advert may have opened the application. Ignores the response.
  void FetchDeferredAppLinkData();

 private:
  void OnNetworkInitialised();

  std::shared_ptr<FacebookLocalUser> localUser_;
};

}  // namespace Brumbold
