#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/call_record.h"
#include "engine/base/event.h"

// The install-attribution service as the game sees it.
namespace Template::Sdk {

struct AttributionSettings {
  std::string apiKey;
  std::string apiSecret;
  int sessionTimeoutSeconds = 0;
};

// The money that one impression has earned, and where.
struct AdRevenue {
  std::string platform;
  std::string currency;
  double revenue = 0;
  std::string groupId;
  std::string groupName;
  std::string groupType;
  std::string placementName;
  std::string type;
  std::string unitId;
  std::string unitName;
  std::string impressionId;
  std::string networkName;
  std::string placementId;
  std::string precision;
  bool operator==(const AdRevenue&) const = default;
};

struct ResolvedLink {
  std::string deepLink;
  std::string passthrough;
};

// A service; main thread only. There is no such service here: what it is told goes nowhere but into
// the records, and the links that it resolves are those that a test names. One instance lives as
// long as the process, through every restart of the game.
class Attribution {
 public:
  // Taken over by the next start. Neither key is ever shown or logged.
  void Configure(AttributionSettings settings) { settings_ = std::move(settings); }
  const AttributionSettings& GetSettings() const { return settings_; }

  // A second start changes nothing.
  void Start();
  void StopAllTracking();
  void ResumeAllTracking();
  void TrackingOptIn();
  void SetCustomUserId(const std::string& id);

  void SendEvent(const std::string& name,
                 const std::optional<std::pair<std::string, std::string>>& attribute = {});
  void ReportAdRevenue(AdRevenue revenue) { revenues_.Add(std::move(revenue)); }

  // Links that led to the installation, and those that the game was opened with.
  engine::Event<const std::string&>& DeferredDeepLinkReceived() {
    return deferredDeepLinkReceived_;
  }
  engine::Event<const ResolvedLink&>& LinkResolved() { return linkResolved_; }

  // Everything but revenues, as short texts.
  std::vector<std::string> TakeCalls();
  std::vector<AdRevenue> TakeRevenues();

  // What the service finds out; it tells with the next frame.
  void AnswerDeferredDeepLink(std::string deepLink);
  void AnswerLink(ResolvedLink link);

 private:
  AttributionSettings settings_;
  bool started_ = false;
  engine::CallRecord<std::string> calls_;
  engine::CallRecord<AdRevenue> revenues_;
  engine::EventSource<const std::string&> deferredDeepLinkReceived_;
  engine::EventSource<const ResolvedLink&> linkResolved_;
};

}  // namespace Template::Sdk
