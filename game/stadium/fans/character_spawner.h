#pragma once

#include <vector>

#include "game/stadium/fans/character.h"

namespace Game {

// Brings fans into the stadium in waves: one fan at each spawn point, again and again until the
// wave is complete. If the stadium is full, a fan is skipped, but still counts as part of the wave.
class CharacterSpawner final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<CharacterSpawner>& type);

  void Spawn();
  // Ends the wave. Fans who have already arrived stay.
  void Abort();
  bool IsSpawning() const { return spawning_; }
  int GetNumberToSpawn() const { return numberToSpawn_; }
  void SetNumberToSpawn(int number) { numberToSpawn_ = number; }

  engine::Event<>& OnSpawnDone() { return onSpawnDone_; }
  engine::Event<const engine::Ref<Character>&>& OnCharacterSpawned() { return onCharacterSpawned_; }

  // Creates a fan from a random prefab or, if random_ is false, from the next prefab in the list.
  // Returns an empty reference if the stadium is full.
  engine::Ref<Character> SpawnNext(const glm::vec3& position, const glm::quat& rotation);
  // Takes a fan from the pool, and passes the last four parameters to Character::Setup.
  static engine::Ref<Character> Spawn(const engine::Ref<Character>& prefab,
                                      const glm::vec3& position, const glm::quat& rotation,
                                      const engine::Ref<BuildingsController>& buildings,
                                      const engine::Ref<Queue>& queue = nullptr,
                                      const engine::Ref<Activity>& startingActivity = nullptr,
                                      Brumbold::StoredDictionary* loadData = nullptr);

  void OnStart() override;

 private:
  engine::Routine SpawnWave();

  // Set in data files. If random_ is true, each wave has numberToSpawn_ fans from random prefabs.
  // Otherwise, it has one fan from each prefab.
  bool random_ = true;
  int numberToSpawn_ = 16;
  float initialSpawnDelay_ = 1;
  float spawnDelay_ = 2;
  std::vector<engine::Ref<engine::Transform>> spawnTransforms_;
  std::vector<engine::Ref<Character>> characterPrefabs_;

  engine::Ref<BuildingsController> buildings_;
  bool spawning_ = false;
  int nextPrefab_ = 0;
  engine::RoutineHandle waveRoutine_;
  engine::EventSource<> onSpawnDone_;
  engine::EventSource<const engine::Ref<Character>&> onCharacterSpawned_;
};

}  // namespace Game
