#pragma once

#include <string>
#include <string_view>

#include "template/game/notifying_game_manager.h"

namespace Brumbold {
class SocialManager;
}
namespace Brumbold::Ui {
class UiSoundManager;
}

namespace Template {

class BaseTemplateExperimentManager;
class BaseTemplateInitialiser;
class BrumboldIoManager;
class GameExperimentManager;
class RuntimeConfiguration;
class TemplateAdvertManager;
class TemplateAnalyticsManager;
class TemplateConfiguration;
class TemplateDataManager;
class TemplateIapManager;
class TemplateUiManager;
template <typename TVariable>
class Variable;

// The base of all game managers. Gives access to the scene's other managers, and tells which
// adverts the player may get and which privacy laws apply.
class BaseTemplateGameManager : public NotifyingGameManager {
 public:
  static void Describe(engine::TypeBuilder<BaseTemplateGameManager>& type);

  engine::Ref<BaseTemplateInitialiser> GetTemplateInitialiser() const;
  const engine::Ref<TemplateConfiguration>& GetTemplateConfiguration();
  engine::Ref<RuntimeConfiguration> GetRuntimeConfiguration() const;
  engine::Ref<TemplateAnalyticsManager> GetAnalyticsManager() const;
  engine::Ref<TemplateAdvertManager> GetAdvertManager() const;
  engine::Ref<TemplateDataManager> GetDataManager() const;
  engine::Ref<TemplateIapManager> GetIapManager() const;
  engine::Ref<TemplateUiManager> GetUiManager() const;
  // Returns the client of the studio's metrics service. Throws if the game has none.
  virtual engine::Ref<BrumboldIoManager> GetIoManager() const = 0;
  engine::Ref<BaseTemplateExperimentManager> GetExperimentManager() const;
  engine::Ref<GameExperimentManager> GetGameExperimentManager() const;
  engine::Ref<Brumbold::SocialManager> GetSocialManager() const;
  engine::Ref<Brumbold::Ui::UiSoundManager> GetUiSoundManager() const;
  Brumbold::SaveGameManager& GetSaveGameManager() override;
  std::string GetPlayerId() const;
  double GetLocalDayEpochSeconds() const;

  virtual bool AreAdvertsSupported() const;
  // Whether the player has bought something that removes interstitials and banners (IsNoAdsMode),
  // only interstitials, or only banners.
  virtual bool IsNoAdsMode() const;
  virtual bool IsNoInterstitialsMode() const;
  virtual bool IsNoBannersMode() const;
  // Both return false if the game has no adverts.
  virtual bool IsGdprApplicable() const;
  virtual bool IsCcpaApplicable() const;

  bool AreAdvertsDisabled() const;
  bool AreBannersEnabled() const;
  bool AreInterstitialsEnabled() const;
  bool AreRewardedVideosEnabled() const;

  // Restarts the game from its stored state.
  virtual void RestartTemplate();
  virtual std::string GetDebugInfoText() const;

  // Timers that keep running while the game is closed. Changing the device's date does not shorten
  // them, unless the device has been rebooted since. StartTimer throws InvalidOperationError if the
  // timer already exists.
  void StartTimer(const std::string& key);
  void AddSecondsToTimer(const std::string& key, double seconds);
  bool HasTimer(const std::string& key);
  void ClearTimer(const std::string& key);
  // Returns how many seconds of `duration` are left, counted from the timer's start. Returns 0 if
  // the time is up.
  double GetRemainingTime(const std::string& key, double duration);

 protected:
  const Brumbold::Localisation::ILocalisationConverter& GetLocalisationConverter() override;

  bool IsInSegment(const Variable<std::string>& segments) const;

 private:
  engine::Ref<TemplateConfiguration> cachedTemplateConfiguration_;
};

}  // namespace Template
