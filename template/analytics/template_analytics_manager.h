#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/text/uri.h"
#include "framework/utilities/device/install_referrer.h"
#include "template/analytics/analytics_manager.h"
#include "template/configuration/ad_type.h"
#include "template/configuration/advert_served.h"

namespace Brumbold {
class SaveGameManager;
}

namespace Template {

class ITemplateInitialiser;

// Reports what happens in the game to analytics, and counts the player's sessions. A session ends
// when the game is in the background for more than a minute.
class TemplateAnalyticsManager : public Brumbold::Analytics::AnalyticsManager {
 public:
  ENGINE_BASES(TemplateAnalyticsManager, Brumbold::Analytics::AnalyticsManager);

  using AdType = Brumbold::Utilities::Adverts::AdType;
  using AdvertType = Brumbold::Analytics::AdvertType;
  using EventData = Brumbold::Analytics::EventData;

  void OnInitialise() override;
  void OnActivate(bool firstActivation) override;
  void OnDeactivate() override;
  void OnPause(bool paused) override;

  // How many seconds the game can be in the background without starting a new session.
  int GetSessionTimeout() const override;
  // Includes the current session.
  std::int32_t GetSessionCount() const;
  bool IsFirstSession() const { return GetSessionCount() == 1; }
  std::int32_t GetSecondsSinceFirstLaunch() const;
  std::int32_t GetDaysSinceFirstLaunch() const;
  // When the game last came to the foreground, and when it last went to the background, in seconds
  // since 1970. Return the current time if this has not happened yet.
  double GetSessionStartTime() const;
  double GetSessionEndTime() const;
  // The number of finished sessions that lasted longer than a second, and their total length in
  // seconds.
  std::int32_t GetMonetisationSessionCount() const;
  double GetSessionTotalDuration() const;
  // Raised when the player returns to the game after more than a minute. Only then does the
  // previous session count as ended.
  engine::Event<>& SessionEndedEvent() { return sessionEndedEvent_; }

  // The name of the chapter that the player has reached, for games with chapters. Can be any text.
  std::string GetCurrentChapter() const;
  void SetCurrentChapter(const std::string& chapter);

  // The basic kinds of events. A design event is a list of texts, which the analytics service shows
  // as a tree. Empty texts are left out. Monetisation events are used to evaluate advertising
  // campaigns.
  void LogDesignEvent(const std::vector<std::string>& parameters);
  void LogDesignEvent(float value, const std::vector<std::string>& parameters);
  void LogDesignEvent(EventData eventData, const std::vector<std::string>& parameters);
  void LogMonetisationEvent(std::string eventName);
  void LogMonetisationEvent(std::string eventName, std::string eventValue);
  void LogMonetisationEvent(float value, std::string eventName, std::string currency);
  void LogMonetisationEvent(float value, std::string eventName, std::string eventValue,
                            std::string currency);
  enum class Flow { Sink = 0, Source = 1 };
  void LogResourceEvent(Flow flow, std::string itemType, std::string itemId, float amount,
                        std::string currency);
  void LogDebugEvent(std::string message);
  void LogProgressionStartGame(int level);
  void LogProgressionStopGame(bool completed, int level, std::int32_t score,
                              const std::string& levelName);
  // Logs an event with any name. The analytics services don't receive such events yet.
  void LogGameEvent(std::string eventKey, EventData eventData);

  // Log which link or advert led the player to the game, and which experiments they take part in.
  void LogInstallReferrer(const Brumbold::InstallReferrer::Result& result);
  void LogExperiment(const std::string& experimentName, const std::string& experimentValue);
  void LogExperimentLegacy(const std::string& experimentName, const std::string& experimentValue);
  void LogDeepLink(const engine::Uri& uri, bool first);
  // Called when the attribution service has found a link.
  void OnDeepLink(std::string_view deepLink);

  // Log what the player does in the game.
  void LogStartMinigame(float timeInMenu, const std::string& environment);
  void LogPaused(std::optional<float> timeInMenu);
  void LogStreaksPage(std::int32_t promotionCount, std::int32_t gameCount, std::int32_t streakDays);
  void LogBonusOffered(std::string bonusDescription);
  void LogBonusAccepted(std::string bonusDescription);
  enum class ContinueState { Offered = 0, Claimed = 1 };
  enum class ContinueReason { Interval = 0, Score = 1, IntervalAndScore = 2 };
  void LogContinue(ContinueState state, ContinueReason reason);
  enum class PromotionState { Served = 0, Clicked = 1 };
  void LogPromotion(PromotionState state, std::string name, std::string assetId);
  // `productClass` is the name of a ProductClass.
  void LogPurchase(std::string productId, std::string productClass, std::int32_t currencyRemaining,
                   const std::map<std::string, std::int32_t>& remainingProductCountMap);
  void LogStoreOpened(std::string productClass);
  void LogOpportunityOffer(std::string placement);
  void LogOpportunityAccepted(std::string placement, std::int32_t time);
  void LogAchievementClaimed();
  std::int32_t GetMonetisationAchievementsClaimedCount() const;
  void LogIdleUpgrade(std::string type, std::string areaName, std::string upgradeName, int level,
                      float cost);
  // Levels and worlds start at 0.
  void LogIdleLevelUp(int level, float reward, float softCurrency, float hardCurrency);
  void LogIdleWorldAvailable(int world);
  void LogIdleSelectWorld(int world);

  // Log that the game has asked the player for something, and how they responded. `type` can be a
  // member of any enumeration that is registered with ENGINE_ENUMERATION.
  template <typename Request>
  void LogRequest(Request type) {
    LogDesignEvent({"Request", engine::GetEnumerationName(type)});
  }
  template <typename Request>
  void LogRequestIgnored(Request type) {
    LogDesignEvent({"RequestIgnored", engine::GetEnumerationName(type)});
  }
  template <typename Request>
  void LogRequestDenied(Request type) {
    LogDesignEvent({"RequestDenied", engine::GetEnumerationName(type)});
  }
  template <typename Request>
  void LogRequestDisabled(Request type) {
    LogDesignEvent({"RequestDisabled", engine::GetEnumerationName(type)});
  }
  template <typename Request>
  void LogRequestAccepted(Request type, std::optional<bool> enabled) {
    LogDesignEvent({"RequestAccepted", engine::GetEnumerationName(type),
                    !enabled   ? "unknown"
                    : *enabled ? "True"
                               : "False"});
  }

  // Log each step from the request of an advert to its reward. Most of these events include the
  // time since the request. Placements and messages may be empty.
  void LogAdvertRequested(AdType type);
  void LogAdvertLoaded(AdType type);
  void LogAdvertRequestFailed(AdType type, const std::string& message);
  void LogAdvertStarted(AdType type, AdvertServedReason reason, const std::string& placement);
  // Logs how an attempt to show an advert ended, even if nothing was shown.
  void LogAdvertServed(AdType type, AdvertServedReason reason, AdvertServedStatus status,
                       AdvertUnavailableReason unavailableReason, const std::string& message,
                       const std::string& placement);
  using AnalyticsManager::LogAdvertClicked;
  void LogAdvertClicked(AdType type, const std::string& placement);
  void LogAdvertRewardGiven(AdType type, const std::string& reward, double amount,
                            const std::string& placement);
  void LogRewardedAdvertButtonDelay(const std::string& placement, float delay);
  void LogInterstitialBlocker(bool shown);

  // The number of adverts that the player has watched to the end.
  std::int32_t GetMonetisationInterstitialCount() const;
  std::int32_t GetMonetisationVideoRewardCount() const;

  // The revenue until now, by currency.
  using RevenueMap = std::unordered_map<std::string, double>;
  RevenueMap GetAdvertRevenue(AdvertType advertType) const;

  // Return a duration or a number in a short form for event names, such as "5minutes" or "3k".
  static std::string GetDurationId(double duration);
  static std::string GetNumericId(double value);
  // Cuts the value off after 100 characters.
  static std::string LimitValueLength(const std::string& value);

 protected:
  Controllers CreateControllers() const override;
  std::string GetPlayerId() override;
  void AddCommonParameters(EventData& eventData) override;
  void AccumulateAdvertRevenue(AdvertType advertType, const std::string& currency,
                               double amount) override;

 private:
  engine::Ref<ITemplateInitialiser> GetTemplateInitialiser() const;
  // Don't call this before OnInitialise.
  Brumbold::SaveGameManager& GetSaveGameManager() const { return *saves_; }

  void LogWithCommonParameters(std::string eventName, EventData eventData = {});
  void LogFirstLaunch();
  void LogSession(std::int32_t session, float timeAway, float previousLength);
  void LogMonetisationSession(float previousLength);
  // The time from the last start or resume to the last pause, in seconds.
  float GetPreviousSessionLength() const;

  // Adds the time since the request of the advert, and a warning if the request is missing or has
  // failed.
  void AddRequestDetails(AdType type, EventData& eventData) const;
  void EndRequest(AdType type);
  void LogMonetisationAdvert(AdType type, const std::string& shortName);
  void LogAdvertMilestone(AdvertType type, const std::string& name);

  engine::Ref<Brumbold::SaveGameManager> saves_;
  engine::Subscription deepLinks_;
  std::map<std::string, std::string> safeExperimentMap_;
  double applicationPauseTime_ = 0;
  engine::EventSource<> sessionEndedEvent_;

  // The next three members are used to log how long adverts take to load and appear.
  std::set<AdType> advertRequestedSet_;
  std::set<AdType> advertFailedSet_;
  std::map<AdType, double> advertRequestTime_;
  bool loggedAdvertsEnabledVerbose_ = false;
};

ENGINE_ENUMERATION(TemplateAnalyticsManager::Flow, Sink, Source);
ENGINE_ENUMERATION(TemplateAnalyticsManager::ContinueReason, Interval, Score, IntervalAndScore);

}  // namespace Template
