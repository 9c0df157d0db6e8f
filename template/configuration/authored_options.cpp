/*
 * Lists the fields of the option structs for the engine's type builder, one static Describe for
 * each struct. NotificationInfoDefaults names ten fields of type NotificationInfo, whose own two
 * fields are described separately.
 */
#include "template/configuration/authored_options.h"

#include "engine/type/type_builder.h"

namespace Template {

void GameSettingsConfiguration::Describe(engine::TypeBuilder<GameSettingsConfiguration>& type) {
  // The names must match the struct's fields, so a renamed or removed field has to change here
  // too.
  ENGINE_MEMBERS(GameSettingsConfiguration, neverDisplayLogo, firstSessionOnlyLogo,
                 disableLogoAfterPlay, disableScoreDisplay, autoStartGame, autoRestartGame,
                 allowBonus, disableReview, disableNotifications, showSettings, enableSound,
                 enableMusic, showPlayerName, showCrossPromotion);
}

void NotificationInfo::Describe(engine::TypeBuilder<NotificationInfo>& type) {
  ENGINE_MEMBERS(NotificationInfo, triggerTimeInMinutes, triggerPercentage);
}

void NotificationInfoDefaults::Describe(engine::TypeBuilder<NotificationInfoDefaults>& type) {
  ENGINE_MEMBERS(NotificationInfoDefaults, notification01, notification02, notification03,
                 notification04, notification05, notification06, notification07, notification08,
                 notification09, notification10);
}

}  // namespace Template
