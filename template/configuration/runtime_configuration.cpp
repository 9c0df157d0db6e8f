#include "template/configuration/runtime_configuration.h"

#include "engine/assets/resource_library.h"
#include "engine/base/services.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace Template {

void ApplicationIdConfiguration::Describe(engine::TypeBuilder<ApplicationIdConfiguration>& type) {
  type.Member("iosAppId", &ApplicationIdConfiguration::iosAppId);
  type.Member("androidMode", &ApplicationIdConfiguration::androidMode);
  type.Member("androidAppId", &ApplicationIdConfiguration::androidAppId);
}

void SingularConfiguration::Describe(engine::TypeBuilder<SingularConfiguration>& type) {
  type.Base<ApplicationIdConfiguration>();
  type.Member("apiKey", &SingularConfiguration::apiKey);
  type.Member("apiSecret", &SingularConfiguration::apiSecret);
}

void AdvertConfiguration::Describe(engine::TypeBuilder<AdvertConfiguration>& type) {
  type.Member("sdkKey", &AdvertConfiguration::sdkKey);
  type.Member("advertisingIdAndroid", &AdvertConfiguration::advertisingIdAndroid);
  type.Member("advertisingSecretAndroid", &AdvertConfiguration::advertisingSecretAndroid);
  type.Member("bannerIdAndroid", &AdvertConfiguration::bannerIdAndroid);
  type.Member("interstitialIdAndroid", &AdvertConfiguration::interstitialIdAndroid);
  type.Member("rewardedIdAndroid", &AdvertConfiguration::rewardedIdAndroid);
  type.Member("advertisingIdIos", &AdvertConfiguration::advertisingIdIos);
  type.Member("advertisingSecretIos", &AdvertConfiguration::advertisingSecretIos);
  type.Member("bannerIdIos", &AdvertConfiguration::bannerIdIos);
  type.Member("interstitialIdIos", &AdvertConfiguration::interstitialIdIos);
  type.Member("rewardedIdIos", &AdvertConfiguration::rewardedIdIos);
}

void RuntimeConfiguration::Describe(engine::TypeBuilder<RuntimeConfiguration>& type) {
  type.Base<engine::DataAsset>();
  type.Member("discordUrl", &RuntimeConfiguration::discordUrl);
  type.Member("facebookUrl", &RuntimeConfiguration::facebookUrl);
  type.Member("instagramUrl", &RuntimeConfiguration::instagramUrl);
  type.Member("twitterUrl", &RuntimeConfiguration::twitterUrl);
  type.Member("supportEmail", &RuntimeConfiguration::supportEmail);
  type.Member("dataProtectionEmail", &RuntimeConfiguration::dataProtectionEmail);
  type.Member("supportUrl", &RuntimeConfiguration::supportUrl);
  type.Member("facebookReferrerKey", &RuntimeConfiguration::facebookReferrerKey);
  type.Member("deepLinkIdentifier", &RuntimeConfiguration::deepLinkIdentifier);
  type.Member("deepLinkSchemePrefix", &RuntimeConfiguration::deepLinkSchemePrefix);
  type.Member("metricsServerUrl", &RuntimeConfiguration::metricsServerUrl);
  type.Member("logoSplashPrefab", &RuntimeConfiguration::logoSplashPrefab);
  type.Member("singular", &RuntimeConfiguration::singular);
  type.Member("experimentDefaults", &RuntimeConfiguration::experimentDefaults);
  type.Member("advertConfiguration", &RuntimeConfiguration::advertConfiguration_);
}
ENGINE_REGISTER_TYPE(RuntimeConfiguration);

engine::Ref<RuntimeConfiguration> RuntimeConfiguration::GetInstance() {
  return engine::GetService<engine::ResourceLibrary>().Load<RuntimeConfiguration>(resourcePath);
}

std::string RuntimeConfiguration::GetDeepLinkScheme() const {
  return engine::ToLower(deepLinkSchemePrefix + deepLinkIdentifier);
}

}  // namespace Template
