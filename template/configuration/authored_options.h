/*
 * Declares plain value types whose member initialisers supply the starting values. Each enum is
 * followed by an ENGINE_ENUMERATION line that repeats its enumerators, and each struct has a
 * static Describe that passes its fields to a type builder. RuntimeConfiguration holds these types
 * as members, and NotificationInfoDefaults nests ten NotificationInfo entries.
 */
#pragma once

#include <cstdint>

#include "engine/type/enumeration.h"
#include "engine/type/type.h"

// Settings that the runtime configuration contains, but that this game does not use.
namespace Template {

// Where the game wants to show banner adverts.
enum class BannerSetting { Default = 0, Bottom = 1, Top = 2, Disabled = 3 };
// Repeats the enumerators by name, so a change to the enum must be made in this list as well.
ENGINE_ENUMERATION(BannerSetting, Default, Bottom, Top, Disabled);

enum class BannerPosition { Bottom, Top, Deprecated };
ENGINE_ENUMERATION(BannerPosition, Bottom, Top, Deprecated);

enum class BannerVisibility { Always, OnlyInMenu, Never, Deprecated };
ENGINE_ENUMERATION(BannerVisibility, Always, OnlyInMenu, Never, Deprecated);

enum class Orientation { Portrait, Landscape };
ENGINE_ENUMERATION(Orientation, Portrait, Landscape);

enum class ExperimentPhase {
  Alpha,
  Bravo,
  Charlie,
  Delta,
  Echo,
  Foxtrot,
  Golf,
  Hotel,
  India,
  Juliett,
  Kilo,
  Lima,
  Mike,
  November,
  Oscar,
  Papa,
  Quebec,
  Romeo,
  Sierra,
  Tango,
  Uniform,
  Victor,
  Whiskey,
  XRay,
  Yankee,
  Zulu
};
ENGINE_ENUMERATION(ExperimentPhase, Alpha, Bravo, Charlie, Delta, Echo, Foxtrot, Golf, Hotel, India,
                   Juliett, Kilo, Lima, Mike, November, Oscar, Papa, Quebec, Romeo, Sierra, Tango,
                   Uniform, Victor, Whiskey, XRay, Yankee, Zulu);

// Showing the settings, sound and cross-promotion start as true, and the other flags start as
// false.
struct GameSettingsConfiguration {
  static void Describe(engine::TypeBuilder<GameSettingsConfiguration>& type);

  bool neverDisplayLogo = false;
  bool firstSessionOnlyLogo = false;
  bool disableLogoAfterPlay = false;
  bool disableScoreDisplay = false;
  bool autoStartGame = false;
  bool autoRestartGame = false;
  bool allowBonus = false;
  bool disableReview = false;
  bool disableNotifications = false;
  bool showSettings = true;
  bool enableSound = true;
  bool enableMusic = false;
  bool showPlayerName = false;
  bool showCrossPromotion = true;
};

// A notification that appears some time after the player has left the game.
struct NotificationInfo {
  static void Describe(engine::TypeBuilder<NotificationInfo>& type);

  std::int32_t triggerTimeInMinutes = 0;
  // Keeps 30 in an entry that is initialised with one number, because that number goes to the
  // first field, triggerTimeInMinutes.
  std::int32_t triggerPercentage = 30;
};

struct NotificationInfoDefaults {
  static void Describe(engine::TypeBuilder<NotificationInfoDefaults>& type);

  // The single number in braces is the time in minutes, so the order of NotificationInfo's fields
  // matters here. The ten entries grow from 60 (one hour) through 1440 (one day) and 10080 (seven
  // days) to 129600 (90 days).
  NotificationInfo notification01{60};
  NotificationInfo notification02{120};
  NotificationInfo notification03{300};
  NotificationInfo notification04{1440};
  NotificationInfo notification05{2880};
  NotificationInfo notification06{7200};
  NotificationInfo notification07{10080};
  NotificationInfo notification08{20160};
  NotificationInfo notification09{43200};
  NotificationInfo notification10{129600};
};

}  // namespace Template
