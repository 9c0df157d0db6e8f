/*
 * Turns the life of an advert, from request to loading, display, click and reward, into analytics
 * events. The steps log a "br_ad_" event with the common parameters, and interstitials and
 * rewarded videos add design, monetisation or debug events under a short name. The methods share
 * the requested set, the failed set and the request times, all keyed by advert type, from which
 * AddRequestDetails derives the time taken and the warnings. EndRequest clears the pending
 * request, so the details must be read before it runs. Display counts and revenue per currency
 * live in the save game and decide the milestone events.
 */
#include <algorithm>
#include <array>

#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "framework/persistence/save/saved_containers.h"
#include "framework/persistence/save/saved_values.h"
#include "template/analytics/event_data_reader.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/real_time.h"

namespace Template {

namespace {

using Brumbold::Analytics::AdvertType;
using Brumbold::Utilities::Adverts::AdType;

// AddRequestDetails writes this entry and LogAdvertLoaded reads it back as std::int32_t, so the
// key and the type must agree in both.
constexpr const char* timeTakenKey = "time_taken";
// The counts are stored in the save game under these names. With a changed name, the counts of
// existing players would no longer be found.
constexpr std::string_view interstitialCountKey = "Analytics_Interstitial_Count";
constexpr std::string_view videoRewardCountKey = "Analytics_VideoReward_Count";
constexpr int interstitialMilestone = 20;
constexpr std::array videoRewardMilestones = {1, 5, 10, 20, 25, 50, 100};
// How many seconds a button can wait for a rewarded video without being logged.
constexpr float longestIgnoredButtonDelay = 3;

std::string GetEventName(AdType type, const std::string& step) {
  switch (type) {
    case AdType::Interstitial:
      return "br_ad_interstitial_" + step;
    case AdType::OfferWall:
      return "br_ad_offerwall_" + step;
    case AdType::VideoReward:
      return "br_ad_rewarded_" + step;
    case AdType::Banner:
      return "br_ad_banner_" + step;
  }
  // A type without a case above throws instead of being logged under a wrong name.
  throw engine::NotImplementedError(engine::GetEnumerationName(type));
}

std::string GetAdvertStatusKey(AdvertServedStatus status,
                               AdvertUnavailableReason unavailableReason) {
  switch (status) {
    case AdvertServedStatus::Error:
      return "failed";
    case AdvertServedStatus::Cancelled:
      return "closed";
    // Default alone doesn't mean that the advert was shown, because the reason decides: None gives
    // "shown", Unavailable gives "not_loaded", and other reasons give their own name in lower
    // case. The other statuses ignore the reason.
    case AdvertServedStatus::Default:
      if (unavailableReason == AdvertUnavailableReason::None) {
        return "shown";
      }
      if (unavailableReason == AdvertUnavailableReason::Unavailable) {
        return "not_loaded";
      }
      return engine::ToLower(engine::GetEnumerationName(unavailableReason));
  }
  throw engine::NotImplementedError(engine::GetEnumerationName(status));
}

// Returns the short name of an advert type for design and monetisation events: "FS" for full-screen
// adverts, "RV" for rewarded videos. Returns an empty string for types that have no such events.
std::string GetVideoAdvertShortName(AdType type) {
  if (type == AdType::Interstitial) {
    return "FS";
  }
  if (type == AdType::VideoReward) {
    return "RV";
  }
  return "";
}

// Converts by name, because the numbers of the two enumerations differ.
AdvertType ToAdvertType(AdType type) {
  const std::string name = engine::GetEnumerationName(type);
  const std::optional<AdvertType> converted = engine::ParseEnumeration<AdvertType>(name);
  // Each AdType that gets here needs an enumerator of the same name in AdvertType, otherwise the
  // call throws.
  if (!converted) {
    throw engine::NotImplementedError(name);
  }
  return *converted;
}

void AddUnlessEmpty(Brumbold::Analytics::EventData& eventData, const char* key,
                    const std::string& value) {
  // For an empty value the event lacks the key, instead of carrying an empty text.
  if (!value.empty()) {
    eventData[key] = value;
  }
}

std::string GetRevenueKey(AdvertType advertType) {
  // The enumerator's name is part of the save key, so renaming one would cut it off from the
  // revenue saved so far.
  return "Analytics_AdvertRevenue_" + engine::GetEnumerationName(advertType);
}

}  // namespace

void TemplateAnalyticsManager::AddRequestDetails(AdType type, EventData& eventData) const {
  const auto requestTime = advertRequestTime_.find(type);
  if (requestTime != advertRequestTime_.end()) {
    // Times are in seconds, so a request at 12.5 that is answered at 14 gives 1500 milliseconds.
    // The cast limits a very long wait to the largest std::int32_t instead of overflowing.
    const double milliseconds = (GetRealTimeSinceStartup() - requestTime->second) * 1000;
    eventData[timeTakenKey] = engine::SaturatingCast<std::int32_t>(milliseconds);
  }
  const bool hasFailed = advertFailedSet_.contains(type);
  // There are three warnings and one silent case: a pending request without a failure adds
  // nothing. A failure stays in the set until LogAdvertLoaded removes it, so it can still show up
  // in the events of later steps.
  if (!advertRequestedSet_.contains(type)) {
    eventData["warning"] =
        hasFailed ? "Advert was not requested after failure" : "Advert was not requested";
  } else if (hasFailed) {
    eventData["warning"] = "Advert request failed";
  }
}

void TemplateAnalyticsManager::EndRequest(AdType type) {
  // The result of erase tells whether a request was pending. If none was, the start time is left
  // alone.
  const bool wasRequested = advertRequestedSet_.erase(type) != 0;
  // If the request has failed, keep its start time, so that the logged duration of the next request
  // includes the failed one.
  if (wasRequested && !advertFailedSet_.contains(type)) {
    advertRequestTime_.erase(type);
  }
}

void TemplateAnalyticsManager::LogAdvertRequested(AdType type) {
  LogWithCommonParameters(GetEventName(type, "requested"));
  advertRequestedSet_.insert(type);
  // After a failure, the first start time is kept. For example, a request at 10 seconds that
  // fails, a new request at 15 and a load at 18 are logged as 8000 milliseconds, not 3000.
  if (!advertFailedSet_.contains(type)) {
    advertRequestTime_[type] = GetRealTimeSinceStartup();
  }
}

void TemplateAnalyticsManager::LogAdvertLoaded(AdType type) {
  // Otherwise, AddRequestDetails would warn about an earlier failure.
  advertFailedSet_.erase(type);
  EventData eventData;
  AddRequestDetails(type, eventData);
  // Passes a copy, because the time is read from eventData again below.
  LogWithCommonParameters(GetEventName(type, "loaded"), eventData);
  const std::string shortName = GetVideoAdvertShortName(type);
  // AddRequestDetails only adds the time if it is known when the advert was requested.
  const auto* const timeTaken =
      Brumbold::Analytics::FindEventData<std::int32_t>(eventData, timeTakenKey);
  if (timeTaken != nullptr && !shortName.empty()) {
    // The time is passed as a text parameter, so the design event is logged without a numeric
    // value.
    LogDesignEvent({shortName + "_Loaded", std::to_string(*timeTaken)});
  }
}

void TemplateAnalyticsManager::LogAdvertRequestFailed(AdType type, const std::string& message) {
  EventData eventData;
  AddUnlessEmpty(eventData, "message", message);
  // Must come before AddRequestDetails, which reads this set to add the warning about the failure.
  advertFailedSet_.insert(type);
  AddRequestDetails(type, eventData);
  LogWithCommonParameters(GetEventName(type, "request_failed"), std::move(eventData));
  const std::string shortName = GetVideoAdvertShortName(type);
  if (!shortName.empty()) {
    LogDebugEvent(shortName + " request error: " + message);
  }
}

void TemplateAnalyticsManager::LogAdvertStarted(AdType type, AdvertServedReason /*reason*/,
                                                const std::string& placement) {
  EventData eventData;
  // This only reads the state of the request. It stays pending, because LogAdvertServed reports
  // the details again and then ends it.
  AddRequestDetails(type, eventData);
  AddUnlessEmpty(eventData, "placement", placement);
  LogWithCommonParameters(GetEventName(type, "started"), std::move(eventData));
}

void TemplateAnalyticsManager::LogAdvertServed(AdType type, AdvertServedReason reason,
                                               AdvertServedStatus status,
                                               AdvertUnavailableReason unavailableReason,
                                               const std::string& message,
                                               const std::string& placement) {
  // An unknown type or status throws here, before anything has been logged.
  const std::string eventName = GetEventName(type, GetAdvertStatusKey(status, unavailableReason));
  const bool isDefault = status == AdvertServedStatus::Default;
  const bool isShown = isDefault && unavailableReason == AdvertUnavailableReason::None;

  if (status == AdvertServedStatus::Error) {
    LogAdvertFailed(ToAdvertType(type), placement);
  } else {
    LogAdvert(ToAdvertType(type), placement);
  }

  // Log once that adverts are enabled for this player, even if no advert has been loaded in time.
  const bool couldBeShown =
      isShown || (isDefault && unavailableReason == AdvertUnavailableReason::Unavailable);
  if (couldBeShown && !loggedAdvertsEnabledVerbose_) {
    loggedAdvertsEnabledVerbose_ = true;
    LogWithCommonParameters("ads_enabled", {{"parameter", "1"}});
  }

  EventData eventData;
  AddRequestDetails(type, eventData);
  // Must follow AddRequestDetails, which needs the start time that EndRequest can erase. If the
  // advert was unavailable, the request stays pending and its time runs on, so a later display
  // logs the whole wait.
  if (unavailableReason == AdvertUnavailableReason::None) {
    EndRequest(type);
  }
  AddUnlessEmpty(eventData, "message", message);
  AddUnlessEmpty(eventData, "placement", placement);
  LogWithCommonParameters(eventName, std::move(eventData));
  // Banners don't cover the screen, so they are left out of this count.
  if (type != AdType::Banner) {
    LogWithCommonParameters("br_full_screen_ad_served");
  }

  const std::string shortName = GetVideoAdvertShortName(type);
  if (shortName.empty()) {
    return;
  }
  // Closed adverts, and those that weren't available, log neither a design nor a debug event.
  // Offer walls and banners have already returned above, because they have no short name.
  if (isShown) {
    // Gives for example "RV", the name of the reason and the placement. LogDesignEvent leaves out
    // an empty placement.
    LogDesignEvent({shortName, engine::GetEnumerationName(reason), placement});
    LogMonetisationAdvert(type, shortName);
  } else if (status == AdvertServedStatus::Error) {
    LogDebugEvent(shortName + " display error: " + message);
  }
}

void TemplateAnalyticsManager::LogMonetisationAdvert(AdType type, const std::string& shortName) {
  LogMonetisationEvent(shortName);
  const bool isVideo = type == AdType::VideoReward;
  const std::string_view countKey = isVideo ? videoRewardCountKey : interstitialCountKey;
  // The new count already includes this advert. It is kept in the save game, so the milestones
  // span several sessions.
  const int count = IncrementSavedCount(GetSaveGameManager(), countKey);
  // Milestones are matched exactly. The fifth rewarded video logs "RV_x5" and the sixth logs no
  // milestone, while interstitials have a single one, "FS_x20".
  const bool isVideoMilestone =
      std::ranges::find(videoRewardMilestones, count) != videoRewardMilestones.end();
  const bool isMilestone = isVideo ? isVideoMilestone : count == interstitialMilestone;
  if (isMilestone) {
    LogAdvertMilestone(ToAdvertType(type), shortName + "_x" + std::to_string(count));
  }
  const bool isWithinFirst24Hours = GetDaysSinceFirstLaunch() == 0;
  if (isWithinFirst24Hours) {
    // Logged in addition to the plain event above, so adverts of the first day appear under both
    // names, such as "FS" and "FS_24".
    LogMonetisationEvent(shortName + "_24");
  }
}

void TemplateAnalyticsManager::LogAdvertMilestone(AdvertType type, const std::string& name) {
  // The event can only contain one currency, so use the currency with the highest revenue.
  const RevenueMap revenue = GetAdvertRevenue(type);
  // With 0.8 for EUR and 1.2 for USD, the milestone carries 1.2 and "USD".
  const auto primary = std::max_element(
      revenue.begin(), revenue.end(),
      [](const auto& left, const auto& right) { return left.second < right.second; });
  // The check for the end must come first, because an empty map has no element to read. Without
  // any revenue, the milestone is logged without a value and a currency.
  if (primary != revenue.end() && primary->second > 0) {
    LogMonetisationEvent(static_cast<float>(primary->second), name, primary->first);
  } else {
    LogMonetisationEvent(name);
  }
}

void TemplateAnalyticsManager::LogAdvertClicked(AdType type, const std::string& placement) {
  // The converted type selects the overload for AdvertType, so this is not a recursive call.
  LogAdvertClicked(ToAdvertType(type), placement);
  LogWithCommonParameters(GetEventName(type, "clicked"));
  const std::string shortName = GetVideoAdvertShortName(type);
  if (shortName.empty()) {
    return;
  }
  LogDesignEvent({shortName + "_Clicked"});
  LogMonetisationEvent(shortName + "_Clicked");
  const bool isWithinFirst24Hours = GetDaysSinceFirstLaunch() == 0;
  if (isWithinFirst24Hours) {
    LogMonetisationEvent(shortName + "_24_Clicked");
  }
}

void TemplateAnalyticsManager::LogAdvertRewardGiven(AdType type, const std::string& reward,
                                                    double amount, const std::string& placement) {
  if (type == AdType::VideoReward) {
    // The analytics services have their own event for rewarded videos, which lacks the details.
    LogAdvertReward(placement);
  }
  EventData eventData = {{"amount", amount}};
  AddUnlessEmpty(eventData, "reward", reward);
  LogWithCommonParameters(GetEventName(type, "reward"), std::move(eventData));
}

void TemplateAnalyticsManager::LogRewardedAdvertButtonDelay(const std::string& placement,
                                                            float delay) {
  // The limit itself is still ignored: a delay of 3 seconds logs nothing, and 3.5 seconds logs the
  // value 3.5.
  if (delay > longestIgnoredButtonDelay) {
    LogDesignEvent(delay, {"RV_Delayed", placement});
  }
}

void TemplateAnalyticsManager::LogInterstitialBlocker(bool shown) {
  LogWithCommonParameters(shown ? "br_ad_interstitial_blocker_shown"
                                : "br_ad_interstitial_blocker_closed");
}

// Reads the counter that LogMonetisationAdvert increments, without changing it.
std::int32_t TemplateAnalyticsManager::GetMonetisationInterstitialCount() const {
  return ReadSavedInt(GetSaveGameManager(), interstitialCountKey);
}
std::int32_t TemplateAnalyticsManager::GetMonetisationVideoRewardCount() const {
  return ReadSavedInt(GetSaveGameManager(), videoRewardCountKey);
}

TemplateAnalyticsManager::RevenueMap TemplateAnalyticsManager::GetAdvertRevenue(
    AdvertType advertType) const {
  // Returns a copy of the saved dictionary, so AccumulateAdvertRevenue can change the result
  // before it stores it.
  return Brumbold::ReadOrDefault(RevenueMap(), [&] {
    return *GetSaveGameManager().GetDictionary<std::string, double>(GetRevenueKey(advertType));
  });
}

void TemplateAnalyticsManager::AccumulateAdvertRevenue(AdvertType advertType,
                                                       const std::string& currency, double amount) {
  // Reads the whole map, changes one entry and writes the map back. A currency that isn't in the
  // map yet starts at 0, so with 1.2 saved for USD, adding 0.5 stores 1.7, and a first amount in
  // EUR is stored as it is.
  const auto revenue = std::make_shared<RevenueMap>(GetAdvertRevenue(advertType));
  (*revenue)[currency] += amount;
  GetSaveGameManager().SetDictionary(GetRevenueKey(advertType), revenue);
}

}  // namespace Template
