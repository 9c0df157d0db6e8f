/*
 * Counts play sessions in the saved values and reports them, together with the first launch and
 * the device's properties, to two analytics controllers. A start or a long return from the
 * background increments the session count, then logs the time away and the length of the session
 * before it. That length is the saved end time minus the saved start time, so both paths log first
 * and overwrite the start time last. OnInitialise must run before the other methods that use
 * saves_, because it sets that reference.
 */
#include "template/analytics/template_analytics_manager.h"

#include <algorithm>
#include <array>

#include "engine/text/numbers.h"
#include "engine/type/json.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/time/unix_time.h"
#include "framework/utilities/device/device_helper.h"
#include "template/analytics/game_analytics_controller.h"
#include "template/analytics/singular_controller.h"
#include "template/configuration/real_time.h"
#include "template/configuration/template_initialiser.h"

namespace Template {

namespace {

// The presence of this key marks the first launch as done. Renaming it would make existing players
// log a first launch again and restart their days since first launch.
constexpr std::string_view firstLaunchKey = "Analytics_First_Launch";
constexpr std::string_view sessionCountKey = "Analytics_Session_Count";
constexpr std::string_view monetisationSessionCountKey = "Analytics_Monetisation_Session_Count";
constexpr std::string_view sessionStartTimeKey = "SessionStartTime";
constexpr std::string_view sessionEndTimeKey = "SessionEndTime";
constexpr std::string_view sessionTotalDurationKey = "SessionTotalDuration";
constexpr std::string_view currentChapterKey = "Analytics_CurrentChapter";

constexpr int sessionTimeoutSeconds = 60;
constexpr int secondsInDay = 86400;
// Sessions from this number on are not logged.
constexpr int maxLoggedSessions = 250;
// Serves both as the session count that triggers the average event and as the divisor of that
// average.
constexpr int averagedSessionCount = 10;
// The shortest average session length of each group of players in seconds, longest first.
constexpr std::array monetisationSessionLengthGroupList = {3600, 1800, 600, 300, 180, 120,
                                                           90,   60,   45,  30,  15,  0};

// Copies the device data into event parameters, keeping each value's type. Nulls, arrays and
// objects match no branch, so their names are left out.
Brumbold::Analytics::EventData GetDeviceFacts() {
  Brumbold::Analytics::EventData facts;
  const engine::Json data = Brumbold::Helper::DeviceHelper::GetData();
  for (const auto& [name, value] : data.items()) {
    if (value.is_string()) {
      facts[name] = value.get<std::string>();
    } else if (value.is_boolean()) {
      // Integers are tested before general numbers, because is_number also accepts integers and
      // would turn them into floats.
      facts[name] = value.get<bool>();
    } else if (value.is_number_integer()) {
      facts[name] = value.get<std::int32_t>();
    } else if (value.is_number()) {
      facts[name] = value.get<float>();
    }
  }
  return facts;
}

}  // namespace

engine::Ref<ITemplateInitialiser> TemplateAnalyticsManager::GetTemplateInitialiser() const {
  return GetInitialiser().As<ITemplateInitialiser>();
}

TemplateAnalyticsManager::Controllers TemplateAnalyticsManager::CreateControllers() const {
  Controllers controllers;
  controllers.push_back(std::make_unique<Brumbold::Analytics::GameAnalyticsController>());
  controllers.push_back(std::make_unique<SingularController>());
  return controllers;
}

int TemplateAnalyticsManager::GetSessionTimeout() const {
  return sessionTimeoutSeconds;
}

std::string TemplateAnalyticsManager::GetPlayerId() {
  return GetTemplateInitialiser()->GetDeviceId();
}

void TemplateAnalyticsManager::AddCommonParameters(EventData& eventData) {
  eventData["Session_Count"] = GetSessionCount();
}

void TemplateAnalyticsManager::OnInitialise() {
  AnalyticsManager::OnInitialise();
  saves_ = GetTemplateInitialiser()->GetSaveGameManager();
  // A resume without an earlier pause is measured from here. With the default of 0 it would count
  // all the time since startup as time away.
  applicationPauseTime_ = GetRealTimeSinceStartup();
  // Runs before the count below is incremented, so during the first launch event the current
  // session is not yet counted.
  if (!saves_->HasKey(firstLaunchKey)) {
    LogFirstLaunch();
  }
  const std::int32_t session = IncrementSavedCount(*saves_, sessionCountKey);
  // Read before the current time. With no saved end time this falls back to the clock, so the time
  // away on a first launch comes out at about zero.
  const double endTime = GetSessionEndTime();
  const double now = GetRealEpochSeconds();
  const double timeAway = now - endTime;
  LogSession(session, static_cast<float>(timeAway), GetPreviousSessionLength());
  // Store the new start time last, because GetPreviousSessionLength needs the old one.
  saves_->SetDouble(sessionStartTimeKey, now);
}

void TemplateAnalyticsManager::LogFirstLaunch() {
  LogWithCommonParameters("First_Launch", GetDeviceFacts());
  saves_->SetInt(firstLaunchKey, Brumbold::Timing::ToStoredSeconds(GetEpochSeconds()));
  saves_->Save();
}

// The callback captures this object, so the subscription is kept in deepLinks_ and ended in
// OnDeactivate.
void TemplateAnalyticsManager::OnActivate(bool firstActivation) {
  AnalyticsManager::OnActivate(firstActivation);
  deepLinks_ = GetTemplateInitialiser()->RegisterDeepLinkAction(
      [this](const engine::Uri& link, bool firstSession) { LogDeepLink(link, firstSession); });
}

void TemplateAnalyticsManager::OnDeactivate() {
  deepLinks_.End();
  AnalyticsManager::OnDeactivate();
}

void TemplateAnalyticsManager::OnPause(bool paused) {
  AnalyticsManager::OnPause(paused);
  const double realTime = GetRealTimeSinceStartup();
  if (paused) {
    applicationPauseTime_ = realTime;
    // Stored at every pause, because the game may be closed in the background. The next
    // OnInitialise then still finds when the session ended.
    saves_->SetDouble(sessionEndTimeKey, GetRealEpochSeconds());
    return;
  }
  const double timeAway = realTime - applicationPauseTime_;
  // Exactly 60 seconds away still continues the session.
  if (timeAway > sessionTimeoutSeconds) {
    // Raised before the count and the start time change, so listeners still read the values of the
    // session that ended.
    sessionEndedEvent_.Raise();
    const std::int32_t session = IncrementSavedCount(*saves_, sessionCountKey);
    LogSession(session, static_cast<float>(timeAway), GetPreviousSessionLength());
  }
  // Even if the session goes on, its length only counts the time since the last pause. Store the
  // new start time last, because GetPreviousSessionLength needs the old one.
  saves_->SetDouble(sessionStartTimeKey, GetRealEpochSeconds());
}

// Subtracts as doubles before narrowing, because a float near today's epoch seconds has steps of
// 128 seconds. The result is negative if the game closed without a pause: paused at 1000 and
// resumed at 1100 gives -100, which LogMonetisationSession skips.
float TemplateAnalyticsManager::GetPreviousSessionLength() const {
  return static_cast<float>(GetSessionEndTime() - GetSessionStartTime());
}

void TemplateAnalyticsManager::LogSession(std::int32_t session, float timeAway,
                                          float previousLength) {
  if (session < maxLoggedSessions) {
    LogDesignEvent(timeAway, {"Session", std::to_string(session)});
  }
  LogMonetisationSession(previousLength);
}

void TemplateAnalyticsManager::LogMonetisationSession(float previousLength) {
  constexpr float shortestCountedLength = 1;
  if (previousLength <= shortestCountedLength) {
    return;
  }
  const double totalDuration = GetSessionTotalDuration();
  const std::int32_t sessionCount = IncrementSavedCount(*saves_, monetisationSessionCountKey);
  // Equality makes this a single event per player, as the count keeps rising past ten.
  if (sessionCount == averagedSessionCount) {
    // The session count already includes the previous session, but `totalDuration` does not. Don't
    // correct this, because advertising campaigns are tuned to these averages.
    const float average = static_cast<float>(totalDuration / averagedSessionCount);
    // The list runs from long to short, so the first match is the highest group. The comparison is
    // strict: an average of 90 logs avgsession_60, and 91 logs avgsession_90.
    const auto group = std::ranges::find_if(monetisationSessionLengthGroupList,
                                            [average](int length) { return average > length; });
    if (group != monetisationSessionLengthGroupList.end()) {
      LogMonetisationEvent("avgsession_" + std::to_string(*group));
    }
  }
  saves_->SetDouble(sessionTotalDurationKey, totalDuration + previousLength);
}

std::int32_t TemplateAnalyticsManager::GetSessionCount() const {
  return ReadSavedInt(*saves_, sessionCountKey);
}

double TemplateAnalyticsManager::GetSessionStartTime() const {
  return ReadSavedDouble(*saves_, sessionStartTimeKey, GetRealEpochSeconds());
}
double TemplateAnalyticsManager::GetSessionEndTime() const {
  return ReadSavedDouble(*saves_, sessionEndTimeKey, GetRealEpochSeconds());
}
std::int32_t TemplateAnalyticsManager::GetMonetisationSessionCount() const {
  return ReadSavedInt(*saves_, monetisationSessionCountKey);
}
double TemplateAnalyticsManager::GetSessionTotalDuration() const {
  return ReadSavedDouble(*saves_, sessionTotalDurationKey, 0);
}

// Gives about zero while no first launch is stored, because the fallback is the current time. A
// difference too large for 32 bits is clamped instead of wrapping.
std::int32_t TemplateAnalyticsManager::GetSecondsSinceFirstLaunch() const {
  const std::int64_t now = GetEpochSeconds();
  const std::int32_t firstLaunch =
      ReadSavedInt(*saves_, firstLaunchKey, Brumbold::Timing::ToStoredSeconds(now));
  return engine::SaturatingCast<std::int32_t>(
      static_cast<double>(now - Brumbold::Timing::FromStoredSeconds(firstLaunch, now)));
}

// Counts full 24-hour periods, not calendar days: 86399 seconds is day 0 and 86400 is day 1.
std::int32_t TemplateAnalyticsManager::GetDaysSinceFirstLaunch() const {
  return GetSecondsSinceFirstLaunch() / secondsInDay;
}

std::string TemplateAnalyticsManager::GetCurrentChapter() const {
  return ReadSavedString(*saves_, currentChapterKey);
}
void TemplateAnalyticsManager::SetCurrentChapter(const std::string& chapter) {
  saves_->SetString(currentChapterKey, chapter);
}

}  // namespace Template
