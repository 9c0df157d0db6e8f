/*
 * Describes the runtime configuration and its nested ID structs to the engine's type system, and
 * loads the configuration as a data asset. GetInstance asks the resource library for the asset at
 * the fixed resourcePath, and GetDeepLinkScheme derives a text from two of the loaded fields.
 */
#include "template/configuration/runtime_configuration.h"

#include "engine/assets/resource_library.h"
#include "engine/base/services.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace Template {

void ApplicationIdConfiguration::Describe(engine::TypeBuilder<ApplicationIdConfiguration>& type) {
  ENGINE_MEMBERS(ApplicationIdConfiguration, iosAppId, androidMode, androidAppId);
}

void SingularConfiguration::Describe(engine::TypeBuilder<SingularConfiguration>& type) {
  // The three ID fields come from the base type, so the list below names only the key and the
  // secret.
  type.Base<ApplicationIdConfiguration>();
  ENGINE_MEMBERS(SingularConfiguration, apiKey, apiSecret);
}

void AdvertConfiguration::Describe(engine::TypeBuilder<AdvertConfiguration>& type) {
  ENGINE_MEMBERS(AdvertConfiguration, sdkKey, advertisingIdAndroid, advertisingSecretAndroid,
                 bannerIdAndroid, interstitialIdAndroid, rewardedIdAndroid, advertisingIdIos,
                 advertisingSecretIos, bannerIdIos, interstitialIdIos, rewardedIdIos);
}

void RuntimeConfiguration::Describe(engine::TypeBuilder<RuntimeConfiguration>& type) {
  type.Base<engine::DataAsset>();
  // advertConfiguration_ is private, but can be listed because Describe is a member of the class.
  ENGINE_MEMBERS(RuntimeConfiguration, discordUrl, facebookUrl, instagramUrl, twitterUrl,
                 supportEmail, dataProtectionEmail, supportUrl, facebookReferrerKey,
                 deepLinkIdentifier, deepLinkSchemePrefix, metricsServerUrl, logoSplashPrefab,
                 singular, experimentDefaults, advertConfiguration_, notificationInfoDefaults,
                 gameSettingsConfiguration, bannerSetting, bannerPosition, bannerVisibility,
                 orientation, experimentPhase);
}
ENGINE_REGISTER_TYPE(RuntimeConfiguration);

engine::Ref<RuntimeConfiguration> RuntimeConfiguration::GetInstance() {
  return engine::GetService<engine::ResourceLibrary>().Load<RuntimeConfiguration>(resourcePath);
}

std::string RuntimeConfiguration::GetDeepLinkScheme() const {
  // The prefix comes first, and nothing is put between the parts: "My" and "Game" give "mygame".
  return engine::ToLower(deepLinkSchemePrefix + deepLinkIdentifier);
}

}  // namespace Template
