#include "game/program/device.h"

#include "engine/base/platform_queue.h"
#include "engine/platform/screen.h"
#include "game/program/player_locale.h"
#include "template/analytics/game_analytics_sdk.h"

namespace Game {

void ConfigureDevice(engine::Services& services, const Options& options) {
  services.Get<engine::ApplicationFacts>() = options.facts;
  engine::DeviceFacts& device = services.Get<engine::DeviceFacts>();
  ApplyLocale(GetPlayerLocale(), device.values);
  // Runs without a window must repeat on other computers, too, so they don't read this one's model
  // and version. They still use its language and country, which can change what happens.
  if (!options.headless) {
    device.ReadMachine();
  }
  services.Get<engine::Screen>().SetSize(options.width, options.height);
  // There is no server for the remote configuration. Simulate an empty answer after a second.
  // Otherwise, the first launch would wait until the timeout.
  services.Get<engine::PlatformQueue>().PostAfter(1, [] {
    engine::GetService<Brumbold::Analytics::Sdk::GameAnalytics>().SimulateRemoteConfiguration({});
  });
}

}  // namespace Game
