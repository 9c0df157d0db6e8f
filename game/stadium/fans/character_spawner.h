#pragma once

#include <vector>

#include "game/stadium/fans/character.h"

namespace Game {

// Brings fans into the stadium in waves: one at each spawn point, again and again until the wave is
// complete. A point whose fan finds no room in the stadium has had its turn all the same.
class CharacterSpawner final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<CharacterSpawner>& type);

  void Spawn();
  // The fans who are there already stay.
  void Abort();
  bool IsSpawning() const { return spawning_; }
  int GetNumberToSpawn() const { return numberToSpawn_; }
  void SetNumberToSpawn(int number) { numberToSpawn_ = number; }

  engine::Event<>& OnSpawnDone() { return onSpawnDone_; }
  engine::Event<const engine::Ref<Character>&>& OnCharacterSpawned() { return onCharacterSpawned_; }

  // One of the templates, in turn or at random; nobody where the stadium has no room.
  engine::Ref<Character> SpawnNext(const glm::vec3& position, const glm::quat& rotation);
  // A single fan from the pool; for the rest see his Setup.
  static engine::Ref<Character> Spawn(const engine::Ref<Character>& prefab,
                                      const glm::vec3& position, const glm::quat& rotation,
                                      const engine::Ref<BuildingsController>& buildings,
                                      const engine::Ref<Queue>& queue = nullptr,
                                      const engine::Ref<Activity>& startingActivity = nullptr,
                                      Brumbold::StoredDictionary* loadData = nullptr);

  void OnStart() override;

 private:
  engine::Routine SpawnWave();

  // Authored. At random, each wave has the given number of fans; otherwise one of each template.
  bool random_ = true;
  int numberToSpawn_ = 16;
  float initialSpawnDelay_ = 1;
  float spawnDelay_ = 2;
  std::vector<engine::Ref<engine::Transform>> spawnTransforms_;
  std::vector<engine::Ref<Character>> characterPrefabs_;

  engine::Ref<BuildingsController> buildings_;
  bool spawning_ = false;
  int nextTemplate_ = 0;
  engine::RoutineHandle wave_;
  engine::EventSource<> onSpawnDone_;
  engine::EventSource<const engine::Ref<Character>&> onCharacterSpawned_;
};

}  // namespace Game
