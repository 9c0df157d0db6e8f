#include "game/idle/rate_prompt.h"

#include "engine/base/services.h"
#include "template/adverts/stand_in_screen.h"

namespace Game {

void RatePrompt::ForceShow() {
  engine::GetService<Template::StandInScreens>().Show(
      {texts_.title, texts_.message, texts_.postpone}, [] {});
}

}  // namespace Game
