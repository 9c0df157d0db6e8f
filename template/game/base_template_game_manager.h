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

// What every game manager knows: the managers of its scene, which adverts the player may get, and
// which privacy law holds. The scene's initialiser acquires it after all others.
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
  // An error in a game without a metrics client.
  virtual engine::Ref<BrumboldIoManager> GetIoManager() const = 0;
  engine::Ref<BaseTemplateExperimentManager> GetExperimentManager() const;
  engine::Ref<GameExperimentManager> GetGameExperimentManager() const;
  engine::Ref<Brumbold::SocialManager> GetSocialManager() const;
  engine::Ref<Brumbold::Ui::UiSoundManager> GetUiSoundManager() const;
  Brumbold::SaveGameManager& GetSaveGameManager() override;
  std::string GetPlayerId() const;
  double GetLocalDayEpochSeconds() const;

  virtual bool AreAdvertsSupported() const;
  // What the player has bought.
  virtual bool IsNoAdsMode() const;
  virtual bool IsNoInterstitialsMode() const;
  virtual bool IsNoBannersMode() const;
  // Without adverts neither law matters.
  virtual bool IsGdprApplicable() const;
  virtual bool IsCcpaApplicable() const;

  bool AreAdvertsDisabled() const;
  bool AreBannersEnabled() const;
  bool AreInterstitialsEnabled() const;
  bool AreRewardedVideosEnabled() const;

  // Starts the game anew, with what is stored.
  virtual void RestartTemplate();
  virtual std::string GetDebugInfoText() const;

  // Timers that run on while the game is closed, and that the player cannot shorten by changing the
  // date. One that exists already raises an invalid-operation error.
  void StartTimer(const std::string& key);
  void AddSecondsToTimer(const std::string& key, double seconds);
  bool HasTimer(const std::string& key);
  void ClearTimer(const std::string& key);
  // 0 when the time is over.
  double GetRemainingTime(const std::string& key, double duration);

 protected:
  const Brumbold::Localisation::ILocalisationConverter& GetLocalisationConverter() override;

  bool IsInSegment(const Variable<std::string>& segments) const;

 private:
  engine::Ref<TemplateConfiguration> cachedTemplateConfiguration_;
};

}  // namespace Template
