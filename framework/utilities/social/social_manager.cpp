/*
 * Creates one object for each concrete SocialPlatform class at start-up, then spreads requests
 * over that list. OnInitialise must run first, because the other methods that go through the
 * platforms use the list it fills. Loading friends starts a request on each signed-in platform and
 * joins the answers into one callback, after which the separate lists can be merged. Answers may
 * arrive late, so the callbacks hold a reference to the manager and test it before use.
 */
#include "framework/utilities/social/social_manager.h"

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <optional>
#include <utility>

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/base/type_helper.h"

namespace Brumbold {

void SocialManager::OnInitialise() {
  Manager::OnInitialise();
  for (const engine::Type* const type :
       TypeHelper::AcquireConcreteClassHandler<SocialPlatform>().GetAllTypes()) {
    // The list's shared pointer must own the platform before it is initialised, because
    // shared_from_this works only from then on, and user profiles are constructed with a shared
    // pointer to their platform.
    socialPlatforms_.push_back(TypeHelper::InvokeConstructor(*type).Take<SocialPlatform>());
    socialPlatforms_.back()->InitialiseSocialPlatform();
  }
}

void SocialManager::UpdateGdpr(bool allowTracking) {
  for (const auto& platform : socialPlatforms_) {
    platform->UpdateGdpr(allowTracking);
  }
}

void SocialManager::UpdateCcpa(bool doNotSell) {
  for (const auto& platform : socialPlatforms_) {
    platform->UpdateCcpa(doNotSell);
  }
}

// The platform must have been initialised, because its local user is dereferenced here. The
// callback keeps the platform alive until the answer arrives. A failed sign-in also triggers the
// notification, with `success` set to false.
void SocialManager::AuthenticatePlatform(const std::shared_ptr<SocialPlatform>& socialPlatform) {
  socialPlatform->Authenticate(
      *socialPlatform->GetLocalUser(),
      [self = engine::Ref<SocialManager>(this), socialPlatform](bool success) {
        if (self) {
          self->Trigger(NotificationAuthenticatedSocialPlatform(socialPlatform, success));
        }
      });
}

void SocialManager::LoadAllFriends(std::function<void(bool)> callback) {
  struct Progress {
    std::size_t waitingPlatforms;
    bool allSucceeded = true;
  };
  // All callbacks share this object, because the platforms answer at different times.
  const auto progress = std::make_shared<Progress>(Progress{socialPlatforms_.size()});
  // The count starts at the full number of platforms, so one that answers at once can't end the
  // load early. With three platforms, one of them signed out, it goes from 3 to 2 for that one,
  // and the two answers bring it to 0. If either answer is false, the callback receives false.
  const auto onLoaded = [self = engine::Ref<SocialManager>(this), callback = std::move(callback),
                         progress](bool success) {
    progress->allSucceeded = progress->allSucceeded && success;
    --progress->waitingPlatforms;
    if (progress->waitingPlatforms == 0 && self) {
      // Set even if a request failed, so GetAllFriends then returns what the platforms have
      // instead of throwing. It must precede the callback, which may call GetAllFriends.
      self->allFriendsLoaded_ = true;
      callback(progress->allSucceeded);
    }
  };
  // There is always at least one platform. Without any, `callback` would never be called.
  for (const auto& platform : socialPlatforms_) {
    IBrumboldLocalUser& user = *platform->GetLocalUser();
    if (user.IsAuthenticated()) {
      user.LoadFriends(onLoaded);
    } else {
      // There is nothing to load, which isn't an error.
      onLoaded(true);
    }
  }
}

IBrumboldLocalUser::Friends SocialManager::GetAllFriends() const {
  if (!allFriendsLoaded_) {
    throw engine::InvalidOperationError("You must LoadAllFriends before calling this");
  }
  IBrumboldLocalUser::Friends allFriends;
  for (const auto& platform : socialPlatforms_) {
    // A platform without a loaded list adds nothing. Lists are joined in platform order, and a
    // person who is on two platforms appears twice.
    if (const auto& friends = platform->GetLocalUser()->GetFriends()) {
      allFriends.insert(allFriends.end(), friends->begin(), friends->end());
    }
  }
  return allFriends;
}

SocialManager::Platforms SocialManager::GetMatchingSocialPlatforms(
    const Predicate& predicate) const {
  Platforms matching;
  std::copy_if(socialPlatforms_.begin(), socialPlatforms_.end(), std::back_inserter(matching),
               [&predicate](const auto& platform) { return predicate(*platform); });
  return matching;
}

std::shared_ptr<SocialPlatform> SocialManager::GetFirstMatchingSocialPlatform(
    const Predicate& predicate) const {
  const auto found =
      std::find_if(socialPlatforms_.begin(), socialPlatforms_.end(),
                   [&predicate](const auto& platform) { return predicate(*platform); });
  return found != socialPlatforms_.end() ? *found : nullptr;
}

}  // namespace Brumbold
