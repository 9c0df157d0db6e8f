#include "framework/utilities/social/facebook_social_platform.h"

#include <string_view>
#include <utility>

#include "engine/accounts/social_network.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "framework/base/locale.h"
#include "framework/persistence/save/preferences_helper.h"

namespace Brumbold {

namespace {

constexpr std::string_view advertiserTrackingEnabledKey =
    "FacebookSocialPlatform_AdvertiserTrackingEnabled";

engine::SocialNetwork& GetNetwork() {
  return engine::GetService<engine::SocialNetwork>();
}

}  // namespace

// Register the class, because the social manager creates an object of each registered platform
// class.
ENGINE_REGISTER_TYPE(FacebookSocialPlatform);

std::string FacebookSocialPlatform::GetAccessToken() const {
  return GetNetwork().GetAccessToken();
}

bool FacebookSocialPlatform::IsAdvertiserTrackingEnabled() const {
  return PreferencesHelper::GetBoolean(advertiserTrackingEnabledKey, !Locale::IsGdprRegion());
}

void FacebookSocialPlatform::SetAdvertiserTrackingEnabled(bool enabled) {
  GetNetwork().SetAdvertiserTrackingEnabled(enabled);
}

void FacebookSocialPlatform::InitialiseSocialPlatform() {
  if (localUser_ == nullptr) {
    localUser_ = std::make_shared<FacebookLocalUser>(shared_from_this());
    // The network may be ready already, because it outlives the social manager.
    if (GetNetwork().IsInitialised() && GetNetwork().IsLoggedIn()) {
      localUser_->RequestDetails();
    }
  }
  if (!GetNetwork().IsInitialised()) {
    // The platform may be destroyed before the network is ready.
    GetNetwork().Initialise(
        [this, self = weak_from_this()] {
          if (const auto alive = self.lock()) {
            OnNetworkInitialised();
          }
        },
        nullptr);
  }
}

void FacebookSocialPlatform::OnNetworkInitialised() {
  if (GetNetwork().IsLoggedIn()) {
    localUser_->RequestDetails();
  }
  FetchDeferredAppLinkData();
  SetAdvertiserTrackingEnabled(IsAdvertiserTrackingEnabled());
}

void FacebookSocialPlatform::Authenticate(IBrumboldLocalUser& /*user*/,
                                          std::function<void(bool)> callback) {
  if (!GetNetwork().IsInitialised()) {
    callback(false);
    return;
  }
  // Always signs in `localUser_`, because this platform has no other local user.
  GetNetwork().LogIn({"public_profile", "email", "user_friends"},
                     [user = localUser_,
                      callback = std::move(callback)](const engine::SocialNetworkResult& result) {
                       const bool success = result.errorText.empty() && !result.cancelled;
                       if (success) {
                         user->RequestDetails();
                       }
                       callback(success);
                     });
}

void FacebookSocialPlatform::LoadFriends(IBrumboldLocalUser& user,
                                         std::function<void(bool)> callback) {
  user.LoadFriends(std::move(callback));
}

void FacebookSocialPlatform::UpdateGdpr(bool allowTracking) {
  PreferencesHelper::SetBoolean(advertiserTrackingEnabledKey, allowTracking);
  SetAdvertiserTrackingEnabled(IsAdvertiserTrackingEnabled());
}

void FacebookSocialPlatform::UpdateCcpa(bool doNotSell) {
  if (doNotSell) {
    // "LDU" means limited data use. The zeros tell Facebook to find out the country and state
    // itself.
    GetNetwork().SetDataProcessingOptions({{"LDU"}, 0, 0});
  } else {
    GetNetwork().SetDataProcessingOptions({});
  }
}

void FacebookSocialPlatform::FetchDeferredAppLinkData() {
  GetNetwork().FetchDeferredAppLink(nullptr);
}

}  // namespace Brumbold
