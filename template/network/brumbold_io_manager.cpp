#include "template/network/brumbold_io_manager.h"

#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "engine/platform/device_facts.h"
#include "engine/text/encoding.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/persistence/values/json_dot_net_helper.h"
#include "template/configuration/real_time.h"
#include "template/configuration/runtime_configuration.h"
#include "template/configuration/template_initialiser.h"
#include "template/experiments/template_experiment_manager.h"
#include "template/network/rest_manager.h"

namespace Template {

namespace {

using Brumbold::JsonTypeHandling;
using Brumbold::PrivateVariables;
using Brumbold::Networking::IResponse;
using Brumbold::Networking::RequestMethod;

// The key of a stored value, and the key that older versions used for it.
struct StoredValueKey {
  std::string_view key;
  std::string_view legacyKey;
};
constexpr StoredValueKey indexKey = {"BrumboldIoManager_Index", "CrossPromotionManager_Index"};
constexpr StoredValueKey fetchDayKey = {"BrumboldIoManager_FetchDay",
                                        "CrossPromotionManager_FetchDay"};
constexpr StoredValueKey videoListKey = {"BrumboldIoManager_StoredVideoList",
                                         "CrossPromotionManager_StoredVideoList"};
constexpr StoredValueKey installKey = {"BrumboldIoManager_StoredInstall",
                                       "CrossPromotionManager_StoredInstall"};
constexpr StoredValueKey metricsKey = {"BrumboldIoManager_StoredMetricsDataList",
                                       "CrossPromotionManager_StoredMetricsDataList"};

constexpr const char* platformCode = "G";
// Links from the install-attribution service have this host, in upper or lower case, as in
// "scheme://slink".
constexpr std::string_view singularLinkId = "SLINK";
constexpr int httpOk = 200;
constexpr int secondsPerLocalDay = 86400;

class IoJsonSerialiser final : public Brumbold::Networking::JsonSerialiserCommon {
 public:
  std::string Serialise(const void* value, const engine::ValueType& type) const override {
    Resolver resolver(PrivateVariables::Exclude, JsonTypeHandling::Off);
    return engine::FormatJson(type.Write(value, resolver));
  }
  void Deserialise(void* value, const engine::ValueType& type,
                   std::string_view text) const override {
    Resolver resolver(PrivateVariables::Exclude, JsonTypeHandling::Off);
    type.Read(value, Brumbold::JsonDotNetHelper::ParseText(text), resolver);
  }

 private:
  using Resolver = Brumbold::JsonDotNetHelper::CustomContractResolver;
};

std::int32_t ReadInt(Brumbold::SaveGameManager& saves, const StoredValueKey& key) {
  return Brumbold::ReadOrDefault(0, [&] { return saves.GetIntLegacy(key.key, key.legacyKey, 0); });
}

std::string ReadText(Brumbold::SaveGameManager& saves, const StoredValueKey& key) {
  return Brumbold::ReadOrDefault(std::string(),
                                 [&] { return saves.GetStringLegacy(key.key, key.legacyKey, ""); });
}

// Returns an empty list if the text cannot be parsed.
template <typename Element>
std::vector<Element> ReadList(Brumbold::SaveGameManager& saves, const StoredValueKey& key) {
  return Brumbold::ReadOrDefault(std::vector<Element>(), [&] {
    return Brumbold::JsonDotNetHelper::DeserialiseObject<std::vector<Element>>(
        ReadText(saves, key), PrivateVariables::Exclude, JsonTypeHandling::Auto);
  });
}

template <typename Element>
void StoreList(Brumbold::SaveGameManager& saves, const StoredValueKey& key,
               const std::vector<Element>& list) {
  saves.SetString(key.key, Brumbold::JsonDotNetHelper::SerialiseObject(
                               list, PrivateVariables::Exclude, JsonTypeHandling::Auto));
}

std::vector<BrumboldIoManager::VideoReference> CreateReferences(
    const std::vector<CrossPromotionVideo>& list) {
  std::vector<BrumboldIoManager::VideoReference> shared;
  for (const CrossPromotionVideo& video : list) {
    shared.push_back(std::make_shared<CrossPromotionVideo>(video));
  }
  return shared;
}

// Returns the days since 1970 in the player's time zone.
std::int32_t GetCurrentDay() {
  return engine::SaturatingCast<std::int32_t>(
      engine::GetService<engine::Clock>().GetLocalNow().ToUnixSeconds() / secondsPerLocalDay);
}

bool IsSuccess(const IResponse& response) {
  return response.GetStatus() == Brumbold::Networking::ResponseStatus::Completed &&
         response.GetStatusCode() == httpOk;
}

// Used to check data from links. Any website or application can create a link that opens the game,
// so only forward valid JSON to the service.
bool IsJsonObject(const std::string& text) {
  return Brumbold::ReadOrDefault(false, [&text] { return engine::ParseJson(text).is_object(); });
}

}  // namespace

engine::Ref<ITemplateInitialiser> BrumboldIoManager::GetTemplateInitialiser() const {
  return GetInitialiser().As<ITemplateInitialiser>();
}

engine::Ref<BaseTemplateExperimentManager> BrumboldIoManager::GetExperimentManager() const {
  return GetTemplateInitialiser()->GetBaseExperimentManager();
}

void BrumboldIoManager::OnInitialise() {
  Manager::OnInitialise();
  saves_ = GetTemplateInitialiser()->GetSaveGameManager();
  videoList_ = CreateReferences(ReadList<Video>(*saves_, videoListKey));
}

void BrumboldIoManager::OnRegister() {
  Manager::OnRegister();
  restManager_ = GetInitialiser()->AcquireManager<Brumbold::Networking::RestManager>();
}

void BrumboldIoManager::OnActivate(bool firstActivation) {
  Manager::OnActivate(firstActivation);
  const engine::Ref<RuntimeConfiguration> configuration =
      GetTemplateInitialiser()->GetRuntimeConfiguration();
  jsonSerialiser_ = std::make_shared<IoJsonSerialiser>();
  client_ = restManager_->CreateClient(configuration->metricsServerUrl,
                                       Brumbold::Networking::SubSystem::Default,
                                       Brumbold::PersistDeactivate::Yes);
  client_->AddResponseSerialiser(jsonSerialiser_);
  metrics_ = CrossPromotionMetrics(configuration->deepLinkIdentifier,
                                   ReadList<CrossPromotionMetrics::Data>(*saves_, metricsKey));
  OnSessionStart();
  deepLinks_ = GetTemplateInitialiser()->RegisterDeepLinkAction(
      [this](const engine::Uri& uri, bool firstSession) { OnDeepLink(uri, firstSession); });
}

void BrumboldIoManager::OnDeactivate() {
  Manager::OnDeactivate();
  deepLinks_.End();
  if (client_ != nullptr) {
    // Cancel the pending requests. Their callbacks then save the unsent reports for the next
    // session.
    client_->Release();
    client_ = nullptr;
  }
}

void BrumboldIoManager::OnPause(bool paused) {
  installedMap_.clear();
  Manager::OnPause(paused);
}

void BrumboldIoManager::OnSessionStart() {
  blockStartTime_ = GetRealEpochSeconds();
  // Begin with the first video of the list again.
  saves_->SetInt(indexKey.key, 0);
  FetchVideoList();
  const std::string storedInstall = GetStoredInstall();
  if (!storedInstall.empty()) {
    // Needs no action for a failure, because the report stays stored until it has been sent.
    PushInstall(storedInstall);
  }
  PushMetrics();
}

void BrumboldIoManager::FetchVideoList() {
  // Fetch the list at most once a day.
  if (isFetching_ || ReadInt(*saves_, fetchDayKey) >= GetCurrentDay()) {
    return;
  }
  const auto request = client_->CreateRequest("waterfall/{id}", RequestMethod::Get);
  request->AddUrlSegmentParameter(
      "id", GetTemplateInitialiser()->GetRuntimeConfiguration()->deepLinkIdentifier);
  isFetching_ = true;
  request->Send<std::vector<Video>>(
      [this](const IResponse& response) {
        isFetching_ = false;
        if (IsSuccess(response)) {
          // `list` is null if the response has an unexpected content type.
          const auto* const list = response.GetData<std::vector<Video>>();
          const std::vector<Video> fetched = list != nullptr ? *list : std::vector<Video>();
          videoList_ = CreateReferences(fetched);
          StoreList(*saves_, videoListKey, fetched);
          saves_->SetInt(fetchDayKey.key, GetCurrentDay());
        }
      },
      [this] { isFetching_ = false; });
}

void BrumboldIoManager::PushInstall(const std::string& install, std::function<void()> onFailed) {
  if (pushedInstall_) {
    // pushedInstall_ is still being sent, and only one report is sent at a time. Store a different
    // report for the next session, but ignore a second copy of the same report.
    if (install != *pushedInstall_) {
      SetStoredInstall(install);
    }
    return;
  }
  const auto request = client_->CreateRequest("v2/install", RequestMethod::Post);
  request->AddQueryParameter("platform", platformCode);
  request->AddJsonBody(install);
  pushedInstall_ = install;
  const auto fail = [this, onFailed = std::move(onFailed)] {
    pushedInstall_.reset();
    if (onFailed) {
      onFailed();
    }
  };
  request->Send(
      [this, fail](const IResponse& response) {
        if (!IsSuccess(response)) {
          fail();
          return;
        }
        // Keep the stored report if it is a different one, which still has to be sent.
        if (GetStoredInstall() == *pushedInstall_) {
          saves_->DeleteKey(installKey.key);
          saves_->DeleteKey(installKey.legacyKey);
        }
        pushedInstall_.reset();
      },
      fail);
}

void BrumboldIoManager::PushMetrics() {
  // Impressions are only reported together with clicks.
  if (isPushingMetrics_ || !metrics_.HasClick()) {
    return;
  }
  const auto request = client_->CreateRequest("metrics", RequestMethod::Post);
  request->SetJsonSerialiser(jsonSerialiser_);
  request->AddBody(metrics_);
  isPushingMetrics_ = true;
  request->Send(
      [this, uploaded = metrics_.GetDataList()](const IResponse& response) {
        isPushingMetrics_ = false;
        if (IsSuccess(response)) {
          metrics_.SubtractReported(uploaded);
        }
        StoreMetrics();
      },
      [this] {
        isPushingMetrics_ = false;
        StoreMetrics();
      });
}

void BrumboldIoManager::OnDeepLink(const engine::Uri& uri, bool firstSession) {
  if (!firstSession) {
    return;
  }
  if (const std::optional<std::string> install = ReadInstall(uri)) {
    // This report isn't stored yet. If it can't be sent now, keep it for the next session.
    PushInstall(*install, [this, install] { SetStoredInstall(*install); });
  }
}

std::optional<std::string> BrumboldIoManager::ReadInstall(const engine::Uri& uri) const {
  const std::string host = engine::ToUpper(uri.GetHost());
  if (host == singularLinkId) {
    // The link contains the complete report, as in "scheme://slink?_p=%7B...%7D".
    const std::string install = engine::UnescapeUrl(uri.FindQueryValue("_p").value_or(""));
    if (!IsJsonObject(install)) {
      return std::nullopt;
    }
    return install;
  }
  // Other links name the game that showed the video, then the video's number, as in
  // "scheme://game/42". The path "/42" is split into an empty text and "42".
  const std::vector<std::string_view> path = engine::Split(uri.GetPath(), '/');
  if (host.empty() || path.size() < 2) {
    return std::nullopt;
  }
  const std::optional<std::int32_t> creativeId = engine::TryParseInteger<std::int32_t>(path[1]);
  if (!creativeId) {
    return std::nullopt;
  }
  const CrossPromotionInstall install = {
      .id = GetTemplateInitialiser()->GetRuntimeConfiguration()->deepLinkIdentifier,
      .sourceId = host,
      .creativeId = *creativeId};
  return Brumbold::JsonDotNetHelper::SerialiseObject(install, PrivateVariables::Exclude,
                                                     JsonTypeHandling::Auto);
}

std::string BrumboldIoManager::GetStoredInstall() const {
  return ReadText(*saves_, installKey);
}
void BrumboldIoManager::SetStoredInstall(const std::string& install) {
  saves_->SetString(installKey.key, install);
}

void BrumboldIoManager::StoreMetrics() {
  StoreList(*saves_, metricsKey, metrics_.GetDataList());
}

bool BrumboldIoManager::IsBlocked() const {
  const engine::Ref<BaseTemplateExperimentManager> experiments = GetExperimentManager();
  const double blockEndTime = blockStartTime_ + experiments->crossPromotionBlockTime->GetValue();
  if (GetRealEpochSeconds() < blockEndTime) {
    return true;
  }
  const double secondsSinceAdvert = GetRealTimeSinceStartup() - GetAdvertShownTime();
  return secondsSinceAdvert < experiments->crossPromotionAdvertBlockTime->GetValue();
}

bool BrumboldIoManager::IsApplicationInstalled(const Video& video) {
  // Ask the device only once for each advertised game, until the player leaves this one.
  const auto [entry, isNew] = installedMap_.try_emplace(video.applicationIdentifier, false);
  if (isNew) {
    const engine::Ref<ITemplateInitialiser> initialiser = GetTemplateInitialiser();
    entry->second = initialiser->ApplicationInstalled(
        video.applicationIdentifier, video.destinationId,
        initialiser->GetRuntimeConfiguration()->deepLinkSchemePrefix);
  }
  return entry->second;
}

BrumboldIoManager::VideoReference BrumboldIoManager::GetNextCrossPromotion() {
  if (videoList_.empty() || IsBlocked()) {
    return nullptr;
  }
  std::int32_t index = ReadInt(*saves_, indexKey);
  // After the last video, start again with the first one.
  if (index < 0 || static_cast<std::size_t>(index) >= videoList_.size()) {
    index = 0;
  }
  saves_->SetInt(indexKey.key, index + 1);
  const VideoReference& video = videoList_[static_cast<std::size_t>(index)];
  // If this video can't be shown, the next call tries the one after it.
  const bool canBeShown = video->IsValid() && !IsApplicationInstalled(*video);
  return canBeShown ? video : nullptr;
}

void BrumboldIoManager::SetCurrentVideo(const VideoReference& video) {
  if (currentVideo_ != nullptr) {
    currentVideo_->impressionAction = {};
    currentVideo_->clickedAction = {};
  }
  currentVideo_ = video;
  if (video == nullptr) {
    return;
  }
  video->impressionAction = [this] {
    if (currentVideo_ != nullptr) {
      metrics_.AddImpression(*currentVideo_);
      StoreMetrics();
    }
  };
  video->clickedAction = [this] {
    if (currentVideo_ != nullptr) {
      metrics_.AddClick(*currentVideo_);
      StoreMetrics();
      PushMetrics();
    }
  };
}

void BrumboldIoManager::ShowCrossPromotion(const VideoReference& video) {
  SetCurrentVideo(video);
  displayTime_ = GetRealEpochSeconds();
  crossPromotionIsAvailable_.Raise(video);
}

void BrumboldIoManager::HideCrossPromotion() {
  const VideoReference finished = currentVideo_;
  SetCurrentVideo(nullptr);
  blockStartTime_ = GetRealEpochSeconds();
  crossPromotionHasFinished_.Raise(finished);
}

void IdleTemplateIoManager::OnActivate(bool firstActivation) {
  BrumboldIoManager::OnActivate(firstActivation);
  const auto& hosts = GetInitialiser()->GetManagerImplementerList<ICrossPromotionHost>();
  if (!hosts.empty()) {
    host_ = hosts.front();
    offlineEndedSubscription_ = host_->RegisterOfflineHasEndedAction([this] { OnSessionStart(); });
  }
}

void IdleTemplateIoManager::OnDeactivate() {
  offlineEndedSubscription_.End();
  BrumboldIoManager::OnDeactivate();
}

void IdleTemplateIoManager::Check() {
  if (GetCurrentVideo() != nullptr) {
    const double displayDuration = GetExperimentManager()->crossPromotionDuration->GetValue();
    if (displayDuration <= GetRealEpochSeconds() - GetDisplayTime()) {
      HideCrossPromotion();
    }
    return;
  }
  using engine::DeviceFacts;
  using engine::InternetReachability;
  const InternetReachability reachability = engine::GetService<DeviceFacts>().GetOr(
      &DeviceFacts::GetInternetReachability, InternetReachability::None);
  if (IsCrossPromotionEnabled() && reachability != InternetReachability::None) {
    if (const VideoReference video = GetNextCrossPromotion()) {
      ShowCrossPromotion(video);
    }
  }
}

}  // namespace Template
