#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/call_record.h"
#include "engine/base/event.h"

// The interface of the install-attribution service, which finds out which advert or link led to an
// installation. Contains only what the game uses.
namespace Template::Sdk {

struct AttributionSettings {
  std::string apiKey;
  std::string apiSecret;
  int sessionTimeoutSeconds = 0;
};

// The revenue of one advert impression, and where it comes from.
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

// A local replacement for a real install-attribution service. It records what the game reports, but
// sends nothing. Tests can simulate deep links, which are links that open the game. Main thread
// only. Lives until the process ends, even if the game restarts.
class Attribution {
 public:
  // Call this before Start. Never show or log the key and the secret.
  void Configure(AttributionSettings settings) { settings_ = std::move(settings); }
  const AttributionSettings& GetSettings() const { return settings_; }

  // Does nothing if the service has already been started.
  void Start();
  void StopAllTracking();
  void ResumeAllTracking();
  void TrackingOptIn();
  void SetCustomUserId(const std::string& id);

  void SendEvent(const std::string& name,
                 const std::optional<std::pair<std::string, std::string>>& attribute = {});
  void ReportAdRevenue(AdRevenue revenue) { revenues_.Add(std::move(revenue)); }

  // DeferredDeepLinkReceived is for links that led to the installation of the game. LinkResolved is
  // for links that opened the installed game.
  engine::Event<const std::string&>& DeferredDeepLinkReceived() {
    return deferredDeepLinkReceived_;
  }
  engine::Event<const ResolvedLink&>& LinkResolved() { return linkResolved_; }

  // For tests: return everything that has been reported since the last call. TakeRevenues returns
  // the revenues, TakeCalls returns all other calls as short texts.
  std::vector<std::string> TakeCalls();
  std::vector<AdRevenue> TakeRevenues();

  // For tests: simulate a link that the service has found. The service reports it in the next
  // frame.
  void SimulateDeferredDeepLink(std::string deepLink);
  void SimulateResolvedLink(ResolvedLink link);

 private:
  AttributionSettings settings_;
  bool started_ = false;
  engine::CallRecord<std::string> calls_;
  engine::CallRecord<AdRevenue> revenues_;
  engine::EventSource<const std::string&> deferredDeepLinkReceived_;
  engine::EventSource<const ResolvedLink&> linkResolved_;
};

}  // namespace Template::Sdk
