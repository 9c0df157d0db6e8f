/*
 * Builds the names and parameters of the game's analytics events and passes them to
 * LogCustomEvent. Small builders set the form of each kind: design and progression events exclude
 * the common parameters, while the others go through LogWithCommonParameters, which includes them.
 * The methods for game events, such as purchases, deep links or level-ups, fill an EventData map
 * and call one of these builders. LogExperiment fills safeExperimentMap_, which LogStartMinigame
 * later adds to its event, and the number of claimed achievements is kept in the save game. The
 * functions at the end shorten durations, numbers and long texts.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>

#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/save/saved_values.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/template_initialiser.h"

namespace Template {

using namespace Brumbold::Analytics;

namespace {

constexpr std::string_view achievementCountKey = "Analytics_Achievement_Count";
constexpr std::array achievementMilestones = {1, 2, 5, 10, 15, 20, 50, 100, 200};

// Pads the level with zeros to four digits.
std::string FormatLevel(int level) {
  // Level 7 becomes "0007", level -7 becomes "-0007", and 12345 keeps all its digits. The longest
  // 32-bit number has 11 characters, so it fits together with the terminating zero.
  char text[16];
  // The width of a negative level includes the minus sign.
  std::snprintf(text, sizeof text, level < 0 ? "%05d" : "%04d", level);
  return text;
}

// Whether the value of an experiment is short and simple enough to be included in the event
// "Start_MiniGame".
bool IsShortAlphanumeric(const std::string& value) {
  constexpr std::size_t maximumLength = 10;
  // Compares with the ASCII ranges, so the result doesn't depend on the locale and bytes of other
  // characters fail. For example, "variantB" passes, while "variant_b" fails because of the
  // underscore. An empty value passes too, because all_of is true for an empty range.
  return value.size() <= maximumLength && std::all_of(value.begin(), value.end(), [](char unit) {
           return engine::IsDigit(unit) || (unit >= 'a' && unit <= 'z') ||
                  (unit >= 'A' && unit <= 'Z');
         });
}

std::string GetPromotionEventName(TemplateAnalyticsManager::PromotionState state) {
  switch (state) {
    case TemplateAnalyticsManager::PromotionState::Served:
      return "Promotion_Served";
    case TemplateAnalyticsManager::PromotionState::Clicked:
      return "Promotion_Clicked";
  }
  // Only a number cast to the enumeration without a matching enumerator gets here, so the error
  // shows the number.
  throw engine::NotImplementedError(std::to_string(static_cast<int>(state)));
}

}  // namespace

void TemplateAnalyticsManager::LogWithCommonParameters(std::string eventName, EventData eventData) {
  LogCustomEvent(std::move(eventName), std::move(eventData), CommonParameters::Include);
}

void TemplateAnalyticsManager::LogDesignEvent(const std::vector<std::string>& parameters) {
  LogDesignEvent(EventData(), parameters);
}
void TemplateAnalyticsManager::LogDesignEvent(float value,
                                              const std::vector<std::string>& parameters) {
  // The number travels under valueParameterKey, and the texts are then added to the same map under
  // their positions.
  LogDesignEvent(EventData{{valueParameterKey, value}}, parameters);
}
void TemplateAnalyticsManager::LogDesignEvent(EventData eventData,
                                              const std::vector<std::string>& parameters) {
  // The keys are "0", "1" and so on, without gaps for empty texts.
  int key = 0;
  // For example, "RV", an empty text and "menu" become "0" = "RV" and "1" = "menu". The key only
  // advances when a text is stored.
  for (const std::string& parameter : parameters) {
    if (!parameter.empty()) {
      eventData[std::to_string(key)] = parameter;
      ++key;
    }
  }
  LogCustomEvent(std::string(designEventName), std::move(eventData), CommonParameters::Exclude);
}

void TemplateAnalyticsManager::LogMonetisationEvent(std::string eventName) {
  // The event's own name is a parameter. The name passed on is the same for all monetisation
  // events, so receivers such as SingularController read firstParameterKey to tell them apart.
  LogWithCommonParameters(std::string(monetisationEventName),
                          {{firstParameterKey, std::move(eventName)}});
}
void TemplateAnalyticsManager::LogMonetisationEvent(std::string eventName, std::string eventValue) {
  // SingularController sends this second text along with the name, as "Data".
  LogWithCommonParameters(
      std::string(monetisationEventName),
      {{firstParameterKey, std::move(eventName)}, {secondParameterKey, std::move(eventValue)}});
}
// The leading number separates this overload from the one with two texts. Here the last text is a
// currency, not a second parameter.
void TemplateAnalyticsManager::LogMonetisationEvent(float value, std::string eventName,
                                                    std::string currency) {
  LogWithCommonParameters(std::string(monetisationEventName),
                          {{valueParameterKey, value},
                           {firstParameterKey, std::move(eventName)},
                           {currencyParameterKey, std::move(currency)}});
}
void TemplateAnalyticsManager::LogMonetisationEvent(float value, std::string eventName,
                                                    std::string eventValue, std::string currency) {
  LogWithCommonParameters(std::string(monetisationEventName),
                          {{valueParameterKey, value},
                           {firstParameterKey, std::move(eventName)},
                           {secondParameterKey, std::move(eventValue)},
                           {currencyParameterKey, std::move(currency)}});
}

void TemplateAnalyticsManager::LogResourceEvent(Flow flow, std::string itemType, std::string itemId,
                                                float amount, std::string currency) {
  // The flow is sent as its enumerator's name, so renaming an enumerator changes the logged data.
  LogWithCommonParameters(std::string(resourceEventName),
                          {{flowTypeParameterKey, engine::GetEnumerationName(flow)},
                           {itemTypeParameterKey, std::move(itemType)},
                           {itemIdParameterKey, std::move(itemId)},
                           {amountParameterKey, amount},
                           {currencyParameterKey, std::move(currency)}});
}

void TemplateAnalyticsManager::LogDebugEvent(std::string message) {
  // Here valueParameterKey holds a text, while design and monetisation events store a float under
  // it. A receiver therefore has to look at the event's name before it reads the value.
  LogWithCommonParameters(std::string(debugEventName), {{valueParameterKey, std::move(message)}});
}

void TemplateAnalyticsManager::LogProgressionStartGame(int level) {
  // The zeros make the levels sort correctly as text up to 9999: "0002" comes before "0010",
  // whereas "2" would come after "10".
  LogCustomEvent(std::string(progressionEventName),
                 {{statusParameterKey, "Start"},
                  {firstParameterKey, "game"},
                  {levelParameterKey, FormatLevel(level)}},
                 CommonParameters::Exclude);
}

void TemplateAnalyticsManager::LogProgressionStopGame(bool completed, int level, std::int32_t score,
                                                      const std::string& levelName) {
  // The status texts are the same as the enumerator names in Sdk::ProgressionStatus, as is "Start"
  // above, so they have to change together.
  EventData eventData = {{statusParameterKey, completed ? "Complete" : "Fail"},
                         {firstParameterKey, "game"},
                         {levelParameterKey, FormatLevel(level)},
                         {scoreParameterKey, score}};
  // Without a name the key is missing, so the event names only the game and the level.
  if (!levelName.empty()) {
    eventData[secondParameterKey] = levelName;
  }
  LogCustomEvent(std::string(progressionEventName), std::move(eventData),
                 CommonParameters::Exclude);
}

void TemplateAnalyticsManager::LogGameEvent(std::string eventKey, EventData eventData) {
  LogWithCommonParameters(std::move(eventKey), std::move(eventData));
}

void TemplateAnalyticsManager::LogInstallReferrer(const Brumbold::InstallReferrer::Result& result) {
  EventData eventData = {{"URL", LimitValueLength(result.referrerUrl)},
                         {"ClickTime", result.referrerClickTime},
                         {"InstallTime", result.appInstallTime},
                         {"InstantExperienceLaunched", result.instantExperienceLaunched}};
  // These parameters keep the names they have in the referrer. They are added after the fixed
  // entries, so a parameter with the same name replaces the earlier value.
  for (const auto& [name, value] : result.parameterMap) {
    eventData[name] = LimitValueLength(value);
  }
  // The source data and the nonce are logged even if there are no decoded details.
  if (result.facebook) {
    eventData["FB_data"] = LimitValueLength(result.facebook->source.data);
    eventData["FB_nonce"] = LimitValueLength(result.facebook->source.nonce);
    if (const auto& decoded = result.facebook->decoded) {
      eventData["FB_AdId"] = decoded->adId;
      eventData["FB_AdObjectiveName"] = decoded->adObjectiveName;
      eventData["FB_AdGroupId"] = decoded->adGroupId;
      eventData["FB_AdGroupName"] = decoded->adGroupName;
      eventData["FB_CampaignId"] = decoded->campaignId;
      eventData["FB_CampaignName"] = decoded->campaignName;
      eventData["FB_CampaignGroupId"] = decoded->campaignGroupId;
      eventData["FB_CampaignGroupName"] = decoded->campaignGroupName;
      eventData["FB_AccountId"] = decoded->accountId;
    }
  }
  LogWithCommonParameters("InstallReferrer", std::move(eventData));
}

void TemplateAnalyticsManager::LogExperiment(const std::string& experimentName,
                                             const std::string& experimentValue) {
  // A value that fails this check is still logged below, but LogStartMinigame will not include it.
  // If an experiment is logged again with another suitable value, the newer one replaces the
  // older.
  if (IsShortAlphanumeric(experimentValue)) {
    safeExperimentMap_[experimentName] = experimentValue;
  }
  // The value is part of the event's name: the experiment "Colour" with the value "blue" logs
  // "Colour_blue".
  LogWithCommonParameters(experimentName + "_" + experimentValue);
}
void TemplateAnalyticsManager::LogExperimentLegacy(const std::string& experimentName,
                                                   const std::string& experimentValue) {
  LogWithCommonParameters(experimentName + "_Experiment_" + experimentValue);
}

void TemplateAnalyticsManager::LogDeepLink(const engine::Uri& uri, bool first) {
  const std::string address = uri.ToString();
  // The flag is a bool here and a text in the design event, because design parameters are all
  // texts.
  LogWithCommonParameters("Deep_Link", {{"URL", address}, {firstParameterKey, first}});
  LogDesignEvent({"DeepLink", address, first ? "True" : "False"});
}

void TemplateAnalyticsManager::OnDeepLink(std::string_view deepLink) {
  // Only registers the link with the initialiser. Logging it is the separate task of LogDeepLink.
  GetTemplateInitialiser()->RegisterDeepLink(deepLink);
}

void TemplateAnalyticsManager::LogStartMinigame(float timeInMenu, const std::string& environment) {
  EventData eventData = {{"Time_In_Menu", timeInMenu}};
  if (!environment.empty()) {
    eventData["Env_Level"] = environment;
  }
  // Only experiments whose values are short and alphanumeric.
  for (const auto& [name, value] : safeExperimentMap_) {
    eventData[name] = value;
  }
  LogWithCommonParameters("Start_MiniGame", std::move(eventData));
}

void TemplateAnalyticsManager::LogPaused(std::optional<float> timeInMenu) {
  // Without a time the event is still logged, just without the parameter.
  LogWithCommonParameters("Game_Background",
                          timeInMenu ? EventData{{"Time_In_Menu", *timeInMenu}} : EventData());
}

void TemplateAnalyticsManager::LogStreaksPage(std::int32_t promotionCount, std::int32_t gameCount,
                                              std::int32_t streakDays) {
  LogWithCommonParameters(
      "Streaks_Page",
      {{"Promo_Games", promotionCount}, {"Played_Games", gameCount}, {"Streak_Days", streakDays}});
}

void TemplateAnalyticsManager::LogBonusOffered(std::string bonusDescription) {
  LogWithCommonParameters("Bonus_Offered", {{"Bonus_Description", std::move(bonusDescription)}});
}
void TemplateAnalyticsManager::LogBonusAccepted(std::string bonusDescription) {
  LogWithCommonParameters("Bonus_Accepted", {{"Bonus_Description", std::move(bonusDescription)}});
}

void TemplateAnalyticsManager::LogContinue(ContinueState state, ContinueReason reason) {
  // Has to come before the choice of the name below, which would otherwise log any other state as
  // claimed.
  if (state != ContinueState::Offered && state != ContinueState::Claimed) {
    throw engine::NotImplementedError(std::to_string(static_cast<int>(state)));
  }
  LogWithCommonParameters(state == ContinueState::Offered ? "Continue_Offered" : "Continue_Claimed",
                          {{"Continue_Reason", engine::GetEnumerationName(reason)}});
}

void TemplateAnalyticsManager::LogPromotion(PromotionState state, std::string name,
                                            std::string assetId) {
  LogWithCommonParameters(GetPromotionEventName(state),
                          {{"Promotion_Game", std::move(name)}, {"Asset_Id", std::move(assetId)}});
}

void TemplateAnalyticsManager::LogPurchase(
    std::string productId, std::string productClass, std::int32_t currencyRemaining,
    const std::map<std::string, std::int32_t>& remainingProductCountMap) {
  EventData eventData = {{"Product", std::move(productId)},
                         {"Product_Class", std::move(productClass)},
                         {"Coins", currencyRemaining}};
  for (const auto& [name, count] : remainingProductCountMap) {
    // Each product gets its own key, so a count of 3 for "Hint" becomes "Hint_Products_Left" = 3.
    eventData[name + "_Products_Left"] = count;
  }
  LogWithCommonParameters("Purchase", std::move(eventData));
}

void TemplateAnalyticsManager::LogStoreOpened(std::string productClass) {
  LogWithCommonParameters("Store_Opened", {{"Product_Class", std::move(productClass)}});
}

void TemplateAnalyticsManager::LogOpportunityOffer(std::string placement) {
  LogWithCommonParameters("OpportunityOffered", {{"Placement", std::move(placement)}});
}
void TemplateAnalyticsManager::LogOpportunityAccepted(std::string placement, std::int32_t time) {
  LogWithCommonParameters("OpportunityAccepted",
                          {{"Placement", std::move(placement)}, {"TimeTaken", time}});
}

void TemplateAnalyticsManager::LogAchievementClaimed() {
  // The count is saved on each claim and already includes this one, so progress towards a
  // milestone survives a restart.
  const int count = IncrementSavedCount(GetSaveGameManager(), achievementCountKey);
  // Only exact matches are logged: the fifth claim gives "achievement_x5", the sixth gives
  // nothing, and after 200 there are no more events.
  const bool isMilestone =
      std::ranges::find(achievementMilestones, count) != achievementMilestones.end();
  if (isMilestone) {
    LogMonetisationEvent("achievement_x" + std::to_string(count));
  }
}

std::int32_t TemplateAnalyticsManager::GetMonetisationAchievementsClaimedCount() const {
  // This is the full count, including claims that fell between two milestones.
  return ReadSavedInt(GetSaveGameManager(), achievementCountKey);
}

void TemplateAnalyticsManager::LogIdleUpgrade(std::string type, std::string areaName,
                                              std::string upgradeName, int level, float cost) {
  // The cost becomes the value of the event. An empty area or upgrade name is left out by
  // LogDesignEvent, and the parameters after it then move up by one position.
  LogDesignEvent(
      cost, {std::move(type), std::move(areaName), std::move(upgradeName), std::to_string(level)});
}

void TemplateAnalyticsManager::LogIdleLevelUp(int level, float reward, float softCurrency,
                                              float hardCurrency) {
  // The logged level is one higher than the argument, so 4 is logged as "5".
  const std::string shownLevel = std::to_string(level + 1);
  // A design event has room for one value, so each of the three amounts needs its own event.
  LogDesignEvent(reward, {"LevelUp", shownLevel});
  LogDesignEvent(softCurrency, {"LevelUpSoft", shownLevel});
  LogDesignEvent(hardCurrency, {"LevelUpHard", shownLevel});
}

void TemplateAnalyticsManager::LogIdleWorldAvailable(int world) {
  // As in LogIdleLevelUp, the logged number is one higher than the argument: world 0 is logged as
  // "1".
  LogDesignEvent({"World", std::to_string(world + 1)});
}
void TemplateAnalyticsManager::LogIdleSelectWorld(int world) {
  LogDesignEvent({"SelectWorld", std::to_string(world + 1)});
}

std::string TemplateAnalyticsManager::GetDurationId(double duration) {
  constexpr std::int64_t minute = 60;
  constexpr std::int64_t hour = 60 * minute;
  constexpr std::int64_t day = 24 * hour;
  constexpr std::int64_t week = 7 * day;
  // The units are chosen by the absolute length, and the sign is put back in front, so -90 gives
  // "-1minutes". The saturating cast keeps a huge duration within the range of the integer.
  const auto length = engine::SaturatingCast<std::int64_t>(std::abs(duration));
  const std::string sign = duration < 0 ? "-" : "";
  // Each limit belongs to the smaller unit, so one minute is "60seconds".
  if (length <= minute) {
    return sign + std::to_string(length) + "seconds";
  }
  if (length <= hour) {
    // The integer division drops the rest, here and in the larger units: 150 seconds give
    // "2minutes", and 5400 seconds give "1hours".
    return sign + std::to_string(length / minute) + "minutes";
  }
  if (length <= day) {
    // One hour is still "60minutes", so this branch starts above it, and one day gives "24hours".
    return sign + std::to_string(length / hour) + "hours";
  }
  if (length <= week) {
    return sign + std::to_string(length / day) + "days";
  }
  // There is no larger unit, so the number of weeks can grow without a limit. Exactly seven days
  // are still "7days", and fourteen days give "2weeks".
  return sign + std::to_string(length / week) + "weeks";
}

std::string TemplateAnalyticsManager::GetNumericId(double value) {
  // The letters are SI prefixes: da for tens, h for hundreds, k for thousands, M for millions.
  const auto magnitude = engine::SaturatingCast<std::int64_t>(std::abs(value));
  const std::string sign = value < 0 ? "-" : "";
  // Unlike in GetDurationId, each limit belongs to the larger unit, so 10 is "1da" and 1000 is
  // "1k".
  if (magnitude < 10) {
    return sign + std::to_string(magnitude);
  }
  if (magnitude < 100) {
    // Only whole units are kept: -42 gives "-4da", and in the same way 250 gives "2h" and 2500
    // gives "2k".
    return sign + std::to_string(magnitude / 10) + "da";
  }
  if (magnitude < 1000) {
    return sign + std::to_string(magnitude / 100) + "h";
  }
  if (magnitude < 1000000) {
    return sign + std::to_string(magnitude / 1000) + "k";
  }
  // The last unit has no upper limit, so five thousand million gives "5000M".
  return sign + std::to_string(magnitude / 1000000) + "M";
}

std::string TemplateAnalyticsManager::LimitValueLength(const std::string& value) {
  constexpr std::size_t maximumLength = 100;
  // No text has more UTF-16 code units than bytes, so most texts don't need a conversion.
  if (value.size() <= maximumLength) {
    return value;
  }
  // Count UTF-16 code units, because the analytics services also count them.
  std::u16string characters = engine::ToUtf16(value);
  // Catches texts that are long only in bytes. For example, 60 characters of two bytes each take
  // 120 bytes but 60 units, so the text is returned unchanged.
  if (characters.size() <= maximumLength) {
    return value;
  }
  characters.resize(maximumLength);
  // Units from 0xD800 to 0xDBFF are the first half of a surrogate pair. If the cut falls inside a
  // pair, its second half is gone, and the remaining half alone has no valid form in UTF-8. It is
  // removed too, so the result then has 99 units.
  const bool endsInHalfCharacter = characters.back() >= 0xD800 && characters.back() < 0xDC00;
  if (endsInHalfCharacter) {
    characters.pop_back();
  }
  return engine::ToUtf8(characters);
}

}  // namespace Template
