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

// What the game tells analytics: one operation for each thing that happens. It also counts the
// player's sessions; one ends when the game is away for more than a minute.
//
// Design events are lists of texts, which the service shows as a tree. Monetisation events are what
// campaigns are judged by. Events of all other names are for controllers yet to come.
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

  // Seconds that the game may be away without a new session.
  int GetSessionTimeout() const override;
  // The present one included.
  std::int32_t GetSessionCount() const;
  bool IsFirstSession() const { return GetSessionCount() == 1; }
  std::int32_t GetSecondsSinceFirstLaunch() const;
  std::int32_t GetDaysSinceFirstLaunch() const;
  // When the game last came to the front, and when it last left it, in seconds since 1970; the
  // present moment as long as it has not.
  double GetSessionStartTime() const;
  double GetSessionEndTime() const;
  // How many ended sessions their average length is taken of, and their seconds together.
  std::int32_t GetMonetisationSessionCount() const;
  double GetSessionTotalDuration() const;
  // Raised when a new session follows a long pause.
  engine::Event<>& SessionEndedEvent() { return sessionEndedEvent_; }

  // Free text for games with chapters.
  std::string GetCurrentChapter() const;
  void SetCurrentChapter(const std::string& chapter);

  // The families of events. Empty texts of a design event are left out.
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
  void LogGameEvent(std::string eventKey, EventData eventData);

  // Where the player comes from, and which variants of the game the player gets.
  void LogInstallReferrer(const Brumbold::InstallReferrer::Result& result);
  void LogExperiment(const std::string& experimentName, const std::string& experimentValue);
  void LogExperimentLegacy(const std::string& experimentName, const std::string& experimentValue);
  void LogDeepLink(const engine::Uri& uri, bool first);
  // A link that the attribution service has found.
  void OnDeepLink(std::string_view deepLink);

  // The course of the game.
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
  // Classes are given by their names.
  void LogPurchase(std::string productId, std::string productClass, std::int32_t currencyRemaining,
                   const std::map<std::string, std::int32_t>& remainingProductCountMap);
  void LogStoreOpened(std::string productClass);
  void LogOpportunityOffer(std::string placement);
  void LogOpportunityAccepted(std::string placement, std::int32_t time);
  void LogAchievementClaimed();
  std::int32_t GetMonetisationAchievementsClaimedCount() const;
  void LogIdleUpgrade(std::string type, std::string areaName, std::string upgradeName, int level,
                      float cost);
  // Levels and worlds count from 0.
  void LogIdleLevelUp(int level, float reward, float softCurrency, float hardCurrency);
  void LogIdleWorldAvailable(int world);
  void LogIdleSelectWorld(int world);

  // Something that the player was asked for; the type is any enumeration with names.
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

  // The life of an advert, step by step; an empty placement or message stands for none. The time
  // since the request goes with each step.
  void LogAdvertRequested(AdType type);
  void LogAdvertLoaded(AdType type);
  void LogAdvertRequestFailed(AdType type, const std::string& message);
  void LogAdvertStarted(AdType type, AdvertServedReason reason, const std::string& placement);
  // How an attempt to show an advert has ended, also one that showed nothing.
  void LogAdvertServed(AdType type, AdvertServedReason reason, AdvertServedStatus status,
                       AdvertUnavailableReason unavailableReason, const std::string& message,
                       const std::string& placement);
  using AnalyticsManager::LogAdvertClicked;
  void LogAdvertClicked(AdType type, const std::string& placement);
  void LogAdvertRewardGiven(AdType type, const std::string& reward, double amount,
                            const std::string& placement);
  void LogRewardedAdvertButtonDelay(const std::string& placement, float delay);
  void LogInterstitialBlocker(bool shown);

  // Adverts shown so far.
  std::int32_t GetMonetisationInterstitialCount() const;
  std::int32_t GetMonetisationVideoRewardCount() const;

  // The revenue so far by currency.
  using RevenueMap = std::unordered_map<std::string, double>;
  RevenueMap GetAdvertRevenue(AdvertType advertType) const;

  // Short forms of lengths of time and of numbers, for names of events.
  static std::string GetDurationId(double duration);
  static std::string GetNumericId(double value);
  // No more than 100 characters.
  static std::string LimitValueLength(const std::string& value);

 protected:
  Controllers CreateControllers() const override;
  std::string GetPlayerId() override;
  void AddCommonParameters(EventData& eventData) override;
  void AccumulateAdvertRevenue(AdvertType advertType, const std::string& currency,
                               double amount) override;

 private:
  enum class RequestEnd { Keep, Remove };

  engine::Ref<ITemplateInitialiser> GetTemplateInitialiser() const;
  // The one that was there at the start, and outlives the session.
  Brumbold::SaveGameManager& GetSaveGameManager() const { return *saves_; }

  void LogWithCommonParameters(std::string eventName, EventData eventData = {});
  void LogFirstLaunch();
  void LogSession(std::int32_t session, float timeAway, float previousLength);
  void LogMonetisationSession(float previousLength);
  // From the last beginning to the last pause.
  float GetPreviousSessionLength() const;

  void AddRequestDuration(AdType type, EventData& eventData, RequestEnd end);
  void LogMonetisationAdvert(AdType type, const std::string& shortName);
  void LogAdvertMilestone(AdvertType type, const std::string& name);

  engine::Ref<Brumbold::SaveGameManager> saves_;
  engine::Subscription deepLinks_;
  std::map<std::string, std::string> safeExperimentMap_;
  double applicationPauseTime_ = 0;
  engine::EventSource<> sessionEndedEvent_;

  // Requested and not yet settled; failed, and not loaded since; and when the request was made that
  // times count from.
  std::set<AdType> advertRequestedSet_;
  std::set<AdType> advertFailedSet_;
  std::map<AdType, double> advertRequestTime_;
  bool loggedAdvertsEnabledVerbose_ = false;
};

ENGINE_ENUMERATION(TemplateAnalyticsManager::Flow, Sink, Source);
ENGINE_ENUMERATION(TemplateAnalyticsManager::ContinueReason, Interval, Score, IntervalAndScore);

}  // namespace Template
