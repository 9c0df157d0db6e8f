/*
 * Turns the calls that the game makes into short texts in a record, which tests empty with the
 * Take functions. Revenues have a record of their own, so their order relative to the other calls
 * is lost. Simulated links go the other way, through the platform queue to the subscribers.
 */
#include "template/analytics/attribution_sdk.h"

#include "engine/base/platform_queue.h"
#include "engine/base/services.h"

namespace Template::Sdk {

void Attribution::Start() {
  if (!started_) {
    started_ = true;
    calls_.Add("start");
  }
}
void Attribution::StopAllTracking() {
  calls_.Add("stop tracking");
}
void Attribution::ResumeAllTracking() {
  calls_.Add("resume tracking");
}
void Attribution::TrackingOptIn() {
  calls_.Add("opt in");
}
void Attribution::SetCustomUserId(const std::string& id) {
  calls_.Add("user " + id);
}

void Attribution::SendEvent(const std::string& name,
                            const std::optional<std::pair<std::string, std::string>>& attribute) {
  // The name "win" with the attribute {"level", "3"} becomes "event win level=3".
  std::string call = "event " + name;
  if (attribute) {
    const auto& [key, value] = *attribute;
    call += " " + key + "=" + value;
  }
  calls_.Add(std::move(call));
}

std::vector<std::string> Attribution::TakeCalls() {
  const auto calls = calls_.Take();
  return {calls.begin(), calls.end()};
}
std::vector<AdRevenue> Attribution::TakeRevenues() {
  const auto revenues = revenues_.Take();
  return {revenues.begin(), revenues.end()};
}

void Attribution::SimulateDeferredDeepLink(std::string deepLink) {
  // The function runs after this call has returned, so it owns the link's text. It does not own
  // `this`.
  engine::GetService<engine::PlatformQueue>().Post(
      [this, deepLink = std::move(deepLink)] { deferredDeepLinkReceived_.Raise(deepLink); });
}
void Attribution::SimulateResolvedLink(ResolvedLink link) {
  engine::GetService<engine::PlatformQueue>().Post(
      [this, link = std::move(link)] { linkResolved_.Raise(link); });
}

}  // namespace Template::Sdk
