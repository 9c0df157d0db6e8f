#pragma once

#include <string>
#include <string_view>

#include "engine/assets/data_asset.h"
#include "engine/type/enumeration.h"
#include "template/configuration/authored_options.h"
#include "template/configuration/template_experiment_defaults.h"

namespace Template {

enum class AndroidMode { Disabled, Enabled, CustomIdentfier };
ENGINE_ENUMERATION(AndroidMode, Disabled, Enabled, CustomIdentfier);

// Where an outside service knows the game by an id of its own.
struct ApplicationIdConfiguration {
  static void Describe(engine::TypeBuilder<ApplicationIdConfiguration>& type);

  std::string iosAppId;
  AndroidMode androidMode = AndroidMode::Disabled;
  std::string androidAppId;
};

// The install-attribution service's settings. The key and the secret are never logged.
struct SingularConfiguration : ApplicationIdConfiguration {
  static void Describe(engine::TypeBuilder<SingularConfiguration>& type);

  std::string apiKey;
  std::string apiSecret;
};

// The advert platform's ids. The secrets are never logged.
struct AdvertConfiguration {
  static void Describe(engine::TypeBuilder<AdvertConfiguration>& type);

  std::string sdkKey;
  std::string advertisingIdAndroid;
  std::string advertisingSecretAndroid;
  std::string bannerIdAndroid;
  std::string interstitialIdAndroid;
  std::string rewardedIdAndroid;
  std::string advertisingIdIos;
  std::string advertisingSecretIos;
  std::string bannerIdIos;
  std::string interstitialIdIos;
  std::string rewardedIdIos;
};

// What makes the template this game: links, addresses, and the keys of outside services. Authored,
// and changed by nobody at run time.
class RuntimeConfiguration final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<RuntimeConfiguration>& type);

  static constexpr std::string_view resourcePath = "configuration/runtimeconfiguration";
  // Empty when the game has none, with which it cannot start.
  static engine::Ref<RuntimeConfiguration> GetInstance();

  // In small letters.
  std::string GetDeepLinkScheme() const;
  const AdvertConfiguration& GetAdvertConfiguration() const { return advertConfiguration_; }

  std::string discordUrl;
  std::string facebookUrl;
  std::string instagramUrl;
  std::string twitterUrl;
  std::string supportEmail;
  // Where players ask for their data.
  std::string dataProtectionEmail;
  std::string supportUrl;
  std::string facebookReferrerKey;
  std::string deepLinkIdentifier;
  std::string deepLinkSchemePrefix;
  // Where the metrics service answers; without it nothing is ever reported.
  std::string metricsServerUrl;
  std::string logoSplashPrefab = "LogoSplash/prefab_logosplash";
  SingularConfiguration singular;
  TemplateExperimentDefaults experimentDefaults;

  // These are read and kept; this game follows none of them.
  NotificationInfoDefaults notificationInfoDefaults;
  GameSettingsConfiguration gameSettingsConfiguration;
  BannerSetting bannerSetting = BannerSetting::Default;
  BannerPosition bannerPosition = BannerPosition::Bottom;
  BannerVisibility bannerVisibility = BannerVisibility::Always;
  Orientation orientation = Orientation::Portrait;
  ExperimentPhase experimentPhase = ExperimentPhase::Alpha;

 private:
  AdvertConfiguration advertConfiguration_;
};

}  // namespace Template
