/*
 * Gives each fan from the spawner on the same object a random path, and keeps the promenade
 * lively. OnStart subscribes to new fans and then starts two routines: Open puts the first fans
 * along the paths once the game is set up, and StopRandomFans runs on, starting a LookAround
 * routine for one listed fan at a time. The list fans_ is filled by the subscription and cleared
 * of destroyed fans before each choice.
 */
#include "game/stadium/fans/promenade.h"

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/maths/rotation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/values/list_extensions.h"
#include "game/stadium/fans/character_drop.h"

namespace Game {

void Promenade::Describe(engine::TypeBuilder<Promenade>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Promenade, paths_, fansAtOpening_, secondsBetweenStops_);
}
ENGINE_REGISTER_TYPE(Promenade);

void Promenade::OnStart() {
  if (paths_.empty()) {
    return;
  }
  // Subscribe before Open starts, so that the opening fans are added to fans_ too.
  arrivals_ = GetComponent<CharacterSpawner>()->OnCharacterSpawned().Subscribe(
      [this](const engine::Ref<Character>& fan) {
        fan->SetPath(Brumbold::ExtensionMethods::Random(paths_));
        fans_.push_back(fan);
      });
  StartRoutine(Open());
  StartRoutine(StopRandomFans());
}

engine::Routine Promenade::Open() {
  const engine::Ref<CharacterSpawner> spawner = GetComponent<CharacterSpawner>();
  const engine::Ref<CharachterDrop> drop = GetComponent<CharachterDrop>();
  // No fans can come before the game has set up the stadium.
  while (!drop || !drop->GetGame()) {
    co_await engine::NextFrame();
  }
  engine::Random& random = engine::GetService<engine::Random>();
  for (int count = 0; count < fansAtOpening_; ++count) {
    const engine::Ref<engine::SplinePath>& path = Brumbold::ExtensionMethods::Random(paths_);
    // Don't start near the end of the path, because such a fan would count as having arrived.
    constexpr float minRemainingPath = 0.5f;
    // If the path ends at waypoint 4, the place lies between 0 and 3.5.
    const float place =
        random.Range(0.0f, path->GetEnd(engine::PathUnits::Waypoints) - minRemainingPath);
    if (const engine::Ref<Character> fan =
            spawner->SpawnNext(path->GetPosition(place, engine::PathUnits::Waypoints),
                               path->GetOrientation(place, engine::PathUnits::Waypoints))) {
      // The subscription has already given this fan a random path from SpawnNext's event. Replace
      // it with the path on which the fan stands.
      fan->SetPath(path, place);
    }
  }
}

engine::Routine Promenade::StopRandomFans() {
  while (true) {
    // Waiting at the top of the loop means that an empty list can't make it spin without a pause.
    co_await engine::Seconds(secondsBetweenStops_);
    std::erase_if(fans_, [](const engine::Ref<Character>& fan) { return !fan; });
    if (fans_.empty()) {
      continue;
    }
    const engine::Ref<Character>& fan = Brumbold::ExtensionMethods::Random(fans_);
    // Fans at the end of their path are leaving. Don't stop them.
    if (fan->IsOnPath() && fan->IsAgentActive()) {
      StartRoutine(LookAround(fan));
    }
  }
}

// The fan is passed by value, because the caller's reference points into fans_, which can change
// while this routine waits.
engine::Routine Promenade::LookAround(engine::Ref<Character> fan) {
  engine::Random& random = engine::GetService<engine::Random>();
  const engine::Ref<engine::NavigationAgent> agent = fan->GetComponent<engine::NavigationAgent>();
  agent->isStopped = true;
  // Roughly towards the camera.
  const float targetYaw = 180 + random.Range(-65.0f, 65.0f);
  const float seconds = random.Range(2.0f, 5.0f);
  float time = 0;
  while (time < seconds) {
    co_await engine::NextFrame();
    // The fan may be destroyed during the wait. Leave before using them or their agent again.
    if (!fan) {
      co_return;
    }
    time += engine::GetService<engine::FrameTime>().deltaTime;
    constexpr float turnSpeed = 5;
    // The turn is repeated each frame towards one fixed yaw between 115 and 245 degrees.
    fan->TurnTowards(targetYaw, turnSpeed);
  }
  agent->isStopped = false;
}

}  // namespace Game
