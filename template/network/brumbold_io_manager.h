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

// The client of the maker's metrics service. It gets the videos that advertise the maker's other
// games, once a day, and offers one after the other; it reports how they do, and which of them led
// to the installation of this game. What cannot be sent waits for the next session.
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

  // Whoever shows the video calls its actions.
  engine::Event<const VideoReference&>& CrossPromotionIsAvailable() {
    return crossPromotionIsAvailable_;
  }
  engine::Event<const VideoReference&>& CrossPromotionHasFinished() {
    return crossPromotionHasFinished_;
  }
  // Empty while none is shown.
  const VideoReference& GetCurrentVideo() const { return currentVideo_; }

 protected:
  // When the last full-screen advert ended, by GetRealTimeSinceStartup; 0 before the first one.
  virtual double GetAdvertShownTime() const = 0;
  virtual bool IsCrossPromotionEnabled() const = 0;
  // At each activation, and whenever the player comes back.
  virtual void OnSessionStart();

  // Looks at one video of the list at most; the next call goes on with the one after it.
  VideoReference GetNextCrossPromotion();
  void ShowCrossPromotion(const VideoReference& video);
  void HideCrossPromotion();
  // Since when the present one is shown, in seconds since 1970.
  double GetDisplayTime() const { return displayTime_; }

  engine::Ref<ITemplateInitialiser> GetTemplateInitialiser() const;
  engine::Ref<BaseTemplateExperimentManager> GetExperimentManager() const;

 private:
  void FetchVideoList();
  void PushInstall(const std::string& install, std::function<void()> onFailed = {});
  void PushMetrics();
  void OnDeepLink(const engine::Uri& uri, bool firstSession);
  // The report that a link stands for, as JSON.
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

  // The requests under way: one of each kind at most.
  bool isFetching_ = false;
  std::optional<std::string> pushedInstall_;
  bool isPushingMetrics_ = false;

  std::vector<VideoReference> videoList_;
  VideoReference currentVideo_;
  CrossPromotionMetrics metrics_;
  // Both in seconds since 1970.
  double blockStartTime_ = 0;
  double displayTime_ = 0;
  // By application identifier. The player may install one whenever the game is in the background.
  std::unordered_map<std::string, bool> installedMap_;

  engine::EventSource<const VideoReference&> crossPromotionIsAvailable_;
  engine::EventSource<const VideoReference&> crossPromotionHasFinished_;
};

// What the game manager of an idle game tells its metrics client.
class ICrossPromotionHost {
 public:
  virtual ~ICrossPromotionHost() = default;

  virtual double GetAdvertShownTime() const = 0;
  virtual bool SupportsCrossPromotion() const = 0;
  // Calls the action whenever the player comes back to the game.
  virtual engine::Subscription RegisterOfflineHasEndedAction(std::function<void()> action) = 0;
};

// Belongs to the scene's manager that is an ICrossPromotionHost.
class IdleTemplateIoManager final : public BrumboldIoManager {
 public:
  ENGINE_BASES(IdleTemplateIoManager, BrumboldIoManager);

  void OnActivate(bool firstActivation) override;
  void OnDeactivate() override;

  // Once per frame: shows the next promotion, or ends the present one after its time.
  void Check();

 protected:
  double GetAdvertShownTime() const override { return host_ ? host_->GetAdvertShownTime() : 0; }
  bool IsCrossPromotionEnabled() const override { return host_ && host_->SupportsCrossPromotion(); }

 private:
  engine::Ref<ICrossPromotionHost> host_;
  engine::Subscription returns_;
};

}  // namespace Template
