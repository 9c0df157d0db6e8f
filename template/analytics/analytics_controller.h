#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "engine/base/ref.h"
#include "engine/type/enumeration.h"

namespace Brumbold::Analytics {

class AnalyticsManager;

// The types of adverts for analytics. Utilities::Adverts::AdType has the same names, but other
// numbers.
enum class AdvertType { Banner = 0, Interstitial = 1, VideoReward = 2, OfferWall = 3 };
ENGINE_ENUMERATION(AdvertType, Banner, Interstitial, VideoReward, OfferWall);

enum class AdvertMode { Shown = 0, Failure = 1, Clicked = 2, Reward = 3 };

// One paid impression of an advert. Texts that the advert platform does not provide are empty.
struct RevenueData {
  AdvertType advertType = AdvertType::Banner;
  std::string advertPlatform;
  // The ISO 4217 code of the revenue's currency.
  std::string currency;
  double revenue = 0;

  std::string networkName;
  // The platform's own name for the advert's format.
  std::string type;
  std::string impressionId;
  std::string placementId;
  std::string placementName;
  std::string adUnitId;
  std::string adUnitName;
  std::string adGroupType;
  std::string adGroupId;
  std::string adGroupName;
  std::string adGroupPriority;
  // How exact the revenue is, according to the platform.
  std::string precision;
};

// The value of an event's parameter. Choose the type carefully, because outside services only
// accept amounts as float, and scores as 32-bit integers.
using EventValue =
    std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, double, std::string>;
using EventData = std::map<std::string, EventValue, std::less<>>;

// The names of the events that controllers handle, and the keys of their parameters.
inline constexpr std::string_view monetisationEventName = "Monetisation";
inline constexpr std::string_view progressionEventName = "Progression";
inline constexpr std::string_view resourceEventName = "Resource";
inline constexpr std::string_view designEventName = "Design";
inline constexpr std::string_view debugEventName = "Debug";

inline constexpr const char* firstParameterKey = "First";
inline constexpr const char* secondParameterKey = "Second";
inline constexpr const char* thirdParameterKey = "Third";
inline constexpr const char* scoreParameterKey = "Score";
inline constexpr const char* levelParameterKey = "Level";
inline constexpr const char* statusParameterKey = "Status";
inline constexpr const char* valueParameterKey = "Value";
inline constexpr const char* flowTypeParameterKey = "FlowType";
inline constexpr const char* itemTypeParameterKey = "ItemType";
inline constexpr const char* itemIdParameterKey = "ItemID";
inline constexpr const char* amountParameterKey = "Amount";
inline constexpr const char* currencyParameterKey = "Currency";

// Forwards analytics events to one outside service. Only receives events between the calls of
// Activate and Deactivate, but the player's ID, experiment and segment can be set at any time.
class IAnalyticsController {
 public:
  virtual ~IAnalyticsController() = default;

  // Called once, before all other functions.
  virtual void SetupController(const engine::Ref<AnalyticsManager>& ownerManager,
                               int sessionTimeoutSeconds) = 0;
  virtual void SetPlayerId(const std::string& id) = 0;
  virtual void SetExperiment(const std::string& experiment) = 0;
  virtual void SetSegment(const std::string& segment) = 0;

  virtual void Activate() = 0;
  virtual void Deactivate() = 0;

  virtual void LogAdvertRevenue(const RevenueData& revenueData) = 0;
  virtual void LogAdvert(AdvertType type, AdvertMode mode, std::string_view provider,
                         const std::string& placement) = 0;
  virtual void LogCustomEvent(const std::string& eventName, const EventData& eventData) = 0;
};

}  // namespace Brumbold::Analytics
