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

// The IDs of this game in an outside service.
struct ApplicationIdConfiguration {
  static void Describe(engine::TypeBuilder<ApplicationIdConfiguration>& type);

  std::string iosAppId;
  AndroidMode androidMode = AndroidMode::Disabled;
  std::string androidAppId;
};

// Settings of the install-attribution service. Never log the key and the secret.
struct SingularConfiguration : ApplicationIdConfiguration {
  static void Describe(engine::TypeBuilder<SingularConfiguration>& type);

  std::string apiKey;
  std::string apiSecret;
};

// IDs for the advert platform. Never log the secrets.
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

// The settings that turn the template into this game: links, addresses, and the keys of outside
// services. Comes from a data file, and does not change at run time.
class RuntimeConfiguration final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<RuntimeConfiguration>& type);

  static constexpr std::string_view resourcePath = "configuration/runtimeconfiguration";
  // Returns an empty reference if the configuration is missing. The game cannot start without it.
  static engine::Ref<RuntimeConfiguration> GetInstance();

  // In lower case.
  std::string GetDeepLinkScheme() const;
  const AdvertConfiguration& GetAdvertConfiguration() const { return advertConfiguration_; }

  std::string discordUrl;
  std::string facebookUrl;
  std::string instagramUrl;
  std::string twitterUrl;
  std::string supportEmail;
  // The address where players can ask for their data.
  std::string dataProtectionEmail;
  std::string supportUrl;
  std::string facebookReferrerKey;
  std::string deepLinkIdentifier;
  std::string deepLinkSchemePrefix;
  // The address of the metrics service. If it is empty, nothing is reported.
  std::string metricsServerUrl;
  std::string logoSplashPrefab = "LogoSplash/prefab_logosplash";
  SingularConfiguration singular;
  TemplateExperimentDefaults experimentDefaults;

  // The next seven settings are read from the data file, but this game does not use them.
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
