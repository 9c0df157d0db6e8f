/*
 * Stores sent events until a caller takes them, and delivers simulated remote configurations
 * through the PlatformQueue. Both simulation methods end in PublishRemoteConfiguration, whose
 * callback sets the ready flag, the text and the values before it raises the update event, so that
 * a subscriber sees all three in step.
 */
#include "template/analytics/game_analytics_sdk.h"

#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/type/json.h"

namespace Brumbold::Analytics::Sdk {

void GameAnalytics::Send(Event event) {
  if (eventSubmission_) {
    events_.Add(std::move(event));
  }
}

std::vector<Event> GameAnalytics::TakeEvents() {
  const auto events = events_.Take();
  return {events.begin(), events.end()};
}

std::string GameAnalytics::GetRemoteConfigurationValue(std::string_view key) const {
  const auto value = remoteConfigurationValues_.find(key);
  return value != remoteConfigurationValues_.end() ? value->second : std::string();
}

void GameAnalytics::SimulateRemoteConfiguration(
    std::map<std::string, std::string, std::less<>> values) {
  engine::Json content = engine::Json::object();
  for (const auto& [key, value] : values) {
    engine::AppendJsonMember(content, key, value);
  }
  PublishRemoteConfiguration(engine::FormatJson(content), std::move(values));
}

void GameAnalytics::SimulateRemoteConfigurationText(std::string content) {
  // The text is not parsed, so after this each key lookup gives an empty string, even if the text
  // is valid JSON.
  PublishRemoteConfiguration(std::move(content), {});
}

void GameAnalytics::PublishRemoteConfiguration(
    std::string content, std::map<std::string, std::string, std::less<>> values) {
  // The callback owns the text and the map, because it runs after this call has returned. It also
  // captures this, so the object must outlive the queued callback.
  engine::GetService<engine::PlatformQueue>().Post(
      [this, content = std::move(content), values = std::move(values)] {
        remoteConfigurationReady_ = true;
        remoteConfigurationContent_ = content;
        remoteConfigurationValues_ = values;
        remoteConfigurationUpdated_.Raise();
      });
}

}  // namespace Brumbold::Analytics::Sdk
