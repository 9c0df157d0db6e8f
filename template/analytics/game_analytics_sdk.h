#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/call_record.h"
#include "engine/base/event.h"
#include "engine/type/enumeration.h"

// The interface of the game-analytics service. Contains only what the game uses.
namespace Brumbold::Analytics::Sdk {

enum class ProgressionStatus { Undefined = 0, Start = 1, Complete = 2, Fail = 3 };
ENGINE_ENUMERATION(ProgressionStatus, Undefined, Start, Complete, Fail);
enum class ResourceFlowType { Undefined = 0, Source = 1, Sink = 2 };
ENGINE_ENUMERATION(ResourceFlowType, Undefined, Source, Sink);
enum class ErrorSeverity { Debug = 1 };
enum class AdvertAction {
  Undefined = 0,
  Clicked = 1,
  Show = 2,
  FailedShow = 3,
  RewardReceived = 4
};
enum class AdvertFormat {
  Undefined = 0,
  RewardedVideo = 2,
  Interstitial = 4,
  OfferWall = 5,
  Banner = 6
};

struct ProgressionEvent {
  ProgressionStatus status = ProgressionStatus::Undefined;
  // One to three names for what the player has started or finished, from general to specific. For
  // example, "game" and the level's name.
  std::vector<std::string> names;
  std::optional<std::int32_t> score;
  bool operator==(const ProgressionEvent&) const = default;
};
struct ResourceEvent {
  ResourceFlowType flowType = ResourceFlowType::Undefined;
  std::string currency;
  float amount = 0;
  std::string itemType;
  std::string itemId;
  bool operator==(const ResourceEvent&) const = default;
};
struct DesignEvent {
  std::string id;
  std::optional<float> value;
  bool operator==(const DesignEvent&) const = default;
};
struct ErrorEvent {
  ErrorSeverity severity = ErrorSeverity::Debug;
  std::string message;
  bool operator==(const ErrorEvent&) const = default;
};
struct AdvertEvent {
  AdvertAction action = AdvertAction::Undefined;
  AdvertFormat format = AdvertFormat::Undefined;
  std::string sdkName;
  std::string placement;
  bool operator==(const AdvertEvent&) const = default;
};
using Event = std::variant<ProgressionEvent, ResourceEvent, DesignEvent, ErrorEvent, AdvertEvent>;

// A local replacement for a real game-analytics service. It records the events, but sends nothing.
// Main thread only. Lives until the process ends, even if the game restarts.
class GameAnalytics {
 public:
  void Initialise() { initialised_ = true; }
  bool IsInitialised() const { return initialised_; }

  // While event submission is disabled, events are dropped.
  void SetEventSubmission(bool enabled) { eventSubmission_ = enabled; }
  bool IsEventSubmissionEnabled() const { return eventSubmission_; }

  void SetCustomUserId(std::string id) { customUserId_ = std::move(id); }
  // Dimension 01 is the player's experiment, dimension 02 their segment.
  void SetCustomDimension01(std::string value) { customDimension01_ = std::move(value); }
  void SetCustomDimension02(std::string value) { customDimension02_ = std::move(value); }
  const std::string& GetCustomUserId() const { return customUserId_; }
  const std::string& GetCustomDimension01() const { return customDimension01_; }
  const std::string& GetCustomDimension02() const { return customDimension02_; }

  void Send(Event event);
  std::vector<Event> TakeEvents();

  bool IsRemoteConfigurationReady() const { return remoteConfigurationReady_; }
  // Raised on the main thread.
  engine::Event<>& RemoteConfigurationUpdated() { return remoteConfigurationUpdated_; }
  // A JSON object.
  const std::string& GetRemoteConfigurationContent() const { return remoteConfigurationContent_; }
  // Returns an empty string if the key is unknown.
  std::string GetRemoteConfigurationValue(std::string_view key) const;

  // For tests: sets the remote configuration. It arrives in the next frame, because a real service
  // does not answer immediately.
  void SimulateRemoteConfiguration(std::map<std::string, std::string, std::less<>> values);
  // Like SimulateRemoteConfiguration, but the content can be any text, even invalid JSON.
  void SimulateRemoteConfigurationText(std::string content);

 private:
  bool initialised_ = false;
  bool eventSubmission_ = true;
  std::string customUserId_;
  std::string customDimension01_;
  std::string customDimension02_;
  engine::CallRecord<Event> events_;

  void PublishRemoteConfiguration(std::string content,
                                  std::map<std::string, std::string, std::less<>> values);

  bool remoteConfigurationReady_ = false;
  std::string remoteConfigurationContent_;
  std::map<std::string, std::string, std::less<>> remoteConfigurationValues_;
  engine::EventSource<> remoteConfigurationUpdated_;
};

}  // namespace Brumbold::Analytics::Sdk
