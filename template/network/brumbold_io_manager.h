#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/event.h"
#include "engine/text/uri.h"
#include "framework/kernel/manager.h"
#include "template/network/cross_promotion.h"

namespace Brumbold {
class SaveGameManager;
namespace Networking {
class IClient;
class IJsonSerialiser;
class RestManager;
}  // namespace Networking
}  // namespace Brumbold

namespace Template {

class BaseTemplateExperimentManager;
class ITemplateInitialiser;

// The client of the studio's metrics service. Gets videos that advertise the studio's other games,
// and reports how often they are seen and tapped. Also reports which video led to the installation
// of this game.
class BrumboldIoManager : public Brumbold::Manager {
 public:
  ENGINE_BASES(BrumboldIoManager, Brumbold::Manager);

  using Video = CrossPromotionVideo;
  using VideoReference = std::shared_ptr<Video>;

  void OnInitialise() override;
  void OnRegister() override;
  void OnActivate(bool firstActivation) override;
  void OnDeactivate() override;
  void OnPause(bool paused) override;

  // Raised when a video should appear, and when it should disappear. The code that shows the video
  // must call its impressionAction and clickedAction.
  engine::Event<const VideoReference&>& CrossPromotionIsAvailable() {
    return crossPromotionIsAvailable_;
  }
  engine::Event<const VideoReference&>& CrossPromotionHasFinished() {
    return crossPromotionHasFinished_;
  }
  // Empty while no video is shown.
  const VideoReference& GetCurrentVideo() const { return currentVideo_; }

 protected:
  // Returns when the last full-screen advert ended, in seconds of GetRealTimeSinceStartup. Returns
  // 0 if there was no advert.
  virtual double GetAdvertShownTime() const = 0;
  virtual bool IsCrossPromotionEnabled() const = 0;
  // Called when the game starts, and when the player returns after a long absence.
  virtual void OnSessionStart();

  // Returns the next video and advances in the list. Returns nullptr if this video cannot be shown,
  // or if it is too early for another video.
  VideoReference GetNextCrossPromotion();
  void ShowCrossPromotion(const VideoReference& video);
  void HideCrossPromotion();
  // When the current video appeared, in seconds since 1970.
  double GetDisplayTime() const { return displayTime_; }

  engine::Ref<ITemplateInitialiser> GetTemplateInitialiser() const;
  engine::Ref<BaseTemplateExperimentManager> GetExperimentManager() const;

 private:
  // Fetches the list of videos, but only once a day.
  void FetchVideoList();
  // Sends a report about the installation to the metrics service. If that fails, calls onFailed,
  // which can store the report for the next session.
  void PushInstall(const std::string& install, std::function<void()> onFailed = {});
  // Reports how often videos were seen and tapped. Numbers that cannot be sent are stored, and sent
  // later.
  void PushMetrics();
  void OnDeepLink(const engine::Uri& uri, bool firstSession);
  // If `uri` tells which video led to the installation of this game, returns a JSON report about
  // that.
  std::optional<std::string> ReadInstall(const engine::Uri& uri) const;

  bool IsBlocked() const;
  bool IsApplicationInstalled(const Video& video);
  void SetCurrentVideo(const VideoReference& video);
  void StoreMetrics();

  std::string GetStoredInstall() const;
  void SetStoredInstall(const std::string& install);

  engine::Ref<Brumbold::SaveGameManager> saves_;
  engine::Ref<Brumbold::Networking::RestManager> restManager_;
  std::shared_ptr<Brumbold::Networking::IClient> client_;
  std::shared_ptr<const Brumbold::Networking::IJsonSerialiser> jsonSerialiser_;
  engine::Subscription deepLinks_;

  // Which requests are pending. There is at most one of each kind.
  bool isFetching_ = false;
  std::optional<std::string> pushedInstall_;
  bool isPushingMetrics_ = false;

  std::vector<VideoReference> videoList_;
  VideoReference currentVideo_;
  CrossPromotionMetrics metrics_;
  // When the waiting time before the next video began, and when the current video appeared. Both in
  // seconds since 1970.
  double blockStartTime_ = 0;
  double displayTime_ = 0;
  // Maps application identifiers to whether the application is installed. Cleared when the game is
  // paused or resumed, because the player may install applications in the meantime.
  std::unordered_map<std::string, bool> installedMap_;

  engine::EventSource<const VideoReference&> crossPromotionIsAvailable_;
  engine::EventSource<const VideoReference&> crossPromotionHasFinished_;
};

// Implemented by the game manager of an idle game. Tells IdleTemplateIoManager whether and when it
// may show videos.
class ICrossPromotionHost {
 public:
  virtual ~ICrossPromotionHost() = default;

  virtual double GetAdvertShownTime() const = 0;
  virtual bool SupportsCrossPromotion() const = 0;
  // Calls the action when the player returns after a long absence.
  virtual engine::Subscription RegisterOfflineHasEndedAction(std::function<void()> action) = 0;
};

// The metrics client of an idle game. Asks the game manager, as an ICrossPromotionHost, whether it
// may show videos.
class IdleTemplateIoManager final : public BrumboldIoManager {
 public:
  ENGINE_BASES(IdleTemplateIoManager, BrumboldIoManager);

  void OnActivate(bool firstActivation) override;
  void OnDeactivate() override;

  // Call this once per frame. Shows the next video, or hides the current one when its time is up.
  void Check();

 protected:
  double GetAdvertShownTime() const override { return host_ ? host_->GetAdvertShownTime() : 0; }
  bool IsCrossPromotionEnabled() const override { return host_ && host_->SupportsCrossPromotion(); }

 private:
  engine::Ref<ICrossPromotionHost> host_;
  engine::Subscription offlineEndedSubscription_;
};

}  // namespace Template
