/*
 * Translates the game's events into those of the GameAnalytics service. LogCustomEvent chooses the
 * translation by the event's name and ignores names that it does not know. The helper functions
 * then look up the parameters by key and build the service's event. Numbers must be stored with
 * exactly the expected type, since nothing is converted between number types. An event without its
 * required parameters is dropped silently.
 */
#include "template/analytics/game_analytics_controller.h"

#include <algorithm>
#include <vector>

#include "engine/base/services.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "template/analytics/event_data_reader.h"
#include "template/analytics/game_analytics_sdk.h"

namespace Brumbold::Analytics {

ENGINE_REGISTER_TYPE(GameAnalyticsController);

namespace {

Sdk::GameAnalytics& GetSdk() {
  return engine::GetService<Sdk::GameAnalytics>();
}

Sdk::AdvertAction GetAction(AdvertMode mode) {
  switch (mode) {
    case AdvertMode::Shown:
      return Sdk::AdvertAction::Show;
    case AdvertMode::Failure:
      return Sdk::AdvertAction::FailedShow;
    case AdvertMode::Clicked:
      return Sdk::AdvertAction::Clicked;
    case AdvertMode::Reward:
      return Sdk::AdvertAction::RewardReceived;
  }
  // Only reached if the mode holds a number that is not one of the enumerators.
  return Sdk::AdvertAction::Undefined;
}

Sdk::AdvertFormat GetFormat(AdvertType type) {
  switch (type) {
    case AdvertType::Banner:
      return Sdk::AdvertFormat::Banner;
    case AdvertType::Interstitial:
      return Sdk::AdvertFormat::Interstitial;
    case AdvertType::VideoReward:
      return Sdk::AdvertFormat::RewardedVideo;
    case AdvertType::OfferWall:
      return Sdk::AdvertFormat::OfferWall;
  }
  return Sdk::AdvertFormat::Undefined;
}

// Returns nothing unless the parameter is a text that matches an enumerator's name exactly. A
// missing parameter becomes an empty text, which is rejected in the same way as an unknown name.
template <typename Enumeration>
std::optional<Enumeration> GetEventDataEnumeration(const EventData& eventData,
                                                   std::string_view key) {
  const std::string name = GetEventDataString(eventData, key).value_or("");
  // ParseEnumeration also accepts numbers and surrounding spaces.
  const bool isExactName = std::ranges::count(engine::GetEnumerationNames<Enumeration>(), name) > 0;
  return isExactName ? engine::ParseEnumeration<Enumeration>(name) : std::nullopt;
}

void AddEventDataParameter(const EventData& eventData, std::string_view key,
                           std::vector<std::string>& parameterList) {
  // Numbers and missing parameters add nothing, but a boolean or a parameter without a value adds
  // an empty text.
  if (std::optional<std::string> text = GetEventDataString(eventData, key)) {
    parameterList.push_back(std::move(*text));
  }
}

void SendProgression(const EventData& eventData) {
  Sdk::ProgressionEvent event;
  // An unknown status does not stop the event, which is then sent as Undefined.
  event.status = GetEventDataEnumeration<Sdk::ProgressionStatus>(eventData, statusParameterKey)
                     .value_or(Sdk::ProgressionStatus::Undefined);
  // Stop at the first missing name, because the names are levels of a hierarchy.
  for (const char* key : {firstParameterKey, secondParameterKey, thirdParameterKey}) {
    // With First = "World1" and Third = "Boss" but no Second, only "World1" is sent. A number in
    // place of a name also ends the list.
    std::optional<std::string> name = GetEventDataString(eventData, key);
    if (!name) {
      break;
    }
    event.names.push_back(std::move(*name));
  }
  if (event.names.empty()) {
    return;
  }
  // The score is optional. One that is stored as a 64-bit integer or a float is not found, and the
  // event is sent without it.
  if (const auto* const score = FindEventData<std::int32_t>(eventData, scoreParameterKey)) {
    event.score = *score;
  }
  GetSdk().Send(std::move(event));
}

void SendResource(const EventData& eventData) {
  const auto flowType =
      GetEventDataEnumeration<Sdk::ResourceFlowType>(eventData, flowTypeParameterKey);
  const auto itemType = GetEventDataString(eventData, itemTypeParameterKey);
  const auto itemId = GetEventDataString(eventData, itemIdParameterKey);
  // An amount that is stored as an integer or a double gives a null pointer here, so the whole
  // event is dropped.
  const auto* const amount = FindEventData<float>(eventData, amountParameterKey);
  const auto currency = GetEventDataString(eventData, currencyParameterKey);
  // All five parameters are required. Note that the service's event takes the currency and the
  // amount before the item.
  if (flowType && itemType && itemId && amount != nullptr && currency) {
    GetSdk().Send(Sdk::ResourceEvent{*flowType, *currency, *amount, *itemType, *itemId});
  }
}

void SendDesign(const std::vector<std::string>& parameterList, const EventData& eventData) {
  if (!parameterList.empty()) {
    // The parts {"Shop", "Open"} become "Shop:Open". The value stays empty unless the event has a
    // float under the value key.
    Sdk::DesignEvent event{engine::Join(parameterList, ":"), std::nullopt};
    if (const auto* const value = FindEventData<float>(eventData, valueParameterKey)) {
      event.value = *value;
    }
    GetSdk().Send(std::move(event));
  }
}

}  // namespace

void GameAnalyticsController::SetPlayerId(const std::string& id) {
  GetSdk().SetCustomUserId(id);
}
void GameAnalyticsController::SetExperiment(const std::string& experiment) {
  GetSdk().SetCustomDimension01(experiment);
}
void GameAnalyticsController::SetSegment(const std::string& segment) {
  GetSdk().SetCustomDimension02(segment);
}

void GameAnalyticsController::Activate() {
  // The flag makes repeated calls harmless, so the service is only told about real changes.
  if (!activated_) {
    GetSdk().SetEventSubmission(true);
    activated_ = true;
  }
}

void GameAnalyticsController::Deactivate() {
  if (activated_) {
    GetSdk().SetEventSubmission(false);
    activated_ = false;
  }
}

void GameAnalyticsController::LogAdvert(AdvertType type, AdvertMode mode, std::string_view provider,
                                        const std::string& placement) {
  // The provider is a view of text that belongs to the caller, so the event gets its own copy.
  GetSdk().Send(
      Sdk::AdvertEvent{GetAction(mode), GetFormat(type), std::string(provider), placement});
}

void GameAnalyticsController::LogCustomEvent(const std::string& eventName,
                                             const EventData& eventData) {
  if (eventName == progressionEventName) {
    SendProgression(eventData);
  } else if (eventName == resourceEventName) {
    SendResource(eventData);
  } else if (eventName == designEventName) {
    std::vector<std::string> parameterList;
    // The keys are "0", "1", "2" and so on, and the first gap ends the list: with "0", "1" and
    // "3", the last is never read. The loop tests for presence, not for text, so a number is
    // skipped without ending it. For example, "0" = "Shop", "1" = 5 and "2" = "Open" give
    // "Shop:Open".
    for (int index = 0; eventData.contains(std::to_string(index)); ++index) {
      AddEventDataParameter(eventData, std::to_string(index), parameterList);
    }
    SendDesign(parameterList, eventData);
  } else if (eventName == monetisationEventName) {
    // The service has no monetisation events, so send a design event such as "Monetisation:RV_x5".
    std::vector<std::string> parameterList = {std::string(monetisationEventName)};
    // Unlike in SendProgression, a missing part is left out and the later ones move up. The list
    // already holds the event's name, so this event is sent even if it has no parameters.
    for (const char* key : {firstParameterKey, secondParameterKey, currencyParameterKey}) {
      AddEventDataParameter(eventData, key, parameterList);
    }
    SendDesign(parameterList, eventData);
  } else if (eventName == debugEventName) {
    // Unlike GetEventDataString, ToText also converts numbers and booleans.
    const auto message = eventData.find(valueParameterKey);
    // Without a value parameter, nothing is sent. A parameter that is present but holds no value
    // sends an empty message.
    if (message != eventData.end()) {
      GetSdk().Send(Sdk::ErrorEvent{Sdk::ErrorSeverity::Debug, ToText(message->second)});
    }
  }
}

}  // namespace Brumbold::Analytics
