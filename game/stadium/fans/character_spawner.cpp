/*
 * Creates fans at the spawn points, in waves or one at a time. Spawn starts SpawnWave as a
 * routine, which calls SpawnNext for each fan; SpawnNext picks the prefab and hands over to the
 * static Spawn, which takes the object from the pool and sets it up. Listeners learn of each new
 * fan and of the end of a wave through two events. SpawnNext needs the BuildingsController found
 * in OnStart, and creates nobody before that.
 */
#include "game/stadium/fans/character_spawner.h"

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "game/stadium/fans/crowd.h"

namespace Game {

void CharacterSpawner::Describe(engine::TypeBuilder<CharacterSpawner>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(CharacterSpawner, random_, numberToSpawn_, initialSpawnDelay_, spawnDelay_,
                 spawnTransforms_, characterPrefabs_);
}
ENGINE_REGISTER_TYPE(CharacterSpawner);

void CharacterSpawner::OnStart() {
  buildings_ = engine::GetService<engine::Scenes>().FindComponent<BuildingsController>();
}

void CharacterSpawner::Spawn() {
  // A new wave replaces one that is still running. The flag is set before the routine starts, so
  // that a wave which ends without waiting can still clear it.
  Abort();
  spawning_ = true;
  waveRoutine_ = StartRoutine(SpawnWave());
}

// An aborted wave doesn't raise onSpawnDone_, because only the end of SpawnWave does that.
void CharacterSpawner::Abort() {
  spawning_ = false;
  StopRoutine(waveRoutine_);
  waveRoutine_ = nullptr;
}

engine::Routine CharacterSpawner::SpawnWave() {
  // Without random_, each prefab appears once per wave.
  int left = random_ ? numberToSpawn_ : static_cast<int>(characterPrefabs_.size());
  // With nothing to spawn, the wave ends without any delay, but onSpawnDone_ is still raised.
  if (left > 0 && !spawnTransforms_.empty() && !characterPrefabs_.empty()) {
    co_await engine::Seconds(initialSpawnDelay_);
    nextPrefab_ = 0;
    while (left > 0) {
      // With 16 fans and 5 points, the rounds bring 5, 5, 5 and 1 fans, with three pauses of
      // spawnDelay_ between them.
      for (std::size_t point = 0; point < spawnTransforms_.size() && left > 0; ++point) {
        SpawnNext(spawnTransforms_[point]->GetPosition(), spawnTransforms_[point]->GetRotation());
        --left;
      }
      if (left > 0) {
        co_await engine::Seconds(spawnDelay_);
      }
    }
  }
  spawning_ = false;
  onSpawnDone_.Raise();
}

engine::Ref<Character> CharacterSpawner::SpawnNext(const glm::vec3& position,
                                                   const glm::quat& rotation) {
  // Count fans who are skipped too, so that the next fan gets the next prefab.
  const int number = nextPrefab_++;
  if (!buildings_ || !buildings_->GetGame() || !engine::GetService<Visitors>().IsSpaceInBase()) {
    return nullptr;
  }
  const int count = static_cast<int>(characterPrefabs_.size());
  // In list order, the number wraps around: with 5 prefabs, number 7 gives prefab 2.
  const int chosen =
      random_ ? engine::GetService<engine::Random>().Range(0, count) : number % count;
  const engine::Ref<Character> fan =
      Spawn(characterPrefabs_[static_cast<std::size_t>(chosen)], position, rotation, buildings_);
  // Raised after Setup, so listeners can give the fan a path at once. Fans made by calling the
  // static Spawn directly don't raise it.
  onCharacterSpawned_.Raise(fan);
  return fan;
}

engine::Ref<Character> CharacterSpawner::Spawn(const engine::Ref<Character>& prefab,
                                               const glm::vec3& position, const glm::quat& rotation,
                                               const engine::Ref<BuildingsController>& buildings,
                                               const engine::Ref<Queue>& queue,
                                               const engine::Ref<Activity>& startingActivity,
                                               Brumbold::StoredDictionary* loadData) {
  const engine::Ref<Character> fan = Template::Pool::GetObject<Character>(
      prefab->GetSceneObject(), Crowd::Get().GetRoot(), position, rotation);
  fan->Setup(buildings, queue, startingActivity, loadData);
  return fan;
}

}  // namespace Game
