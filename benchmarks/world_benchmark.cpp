#include <benchmark/benchmark.h>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/run/application.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"
#include "engine/world/physics.h"

// The times depend on the machine, so only compare the variants of the same benchmark with each
// other.

namespace WorldBenchmark {

using engine::Ref;
using engine::SceneObject;

class Listener final : public engine::Component {
 public:
  ENGINE_BASES(Listener, Component);
  void OnTriggerEnter(const Ref<engine::Collider>& /*other*/) override { ++contactCount; }

  int contactCount = 0;
};

class BenchmarkScene {
 public:
  BenchmarkScene() { engine::GetService<engine::Scenes>().CreateScene("Benchmark"); }

  static Ref<SceneObject> Add(const glm::vec3& position, int layer = 0) {
    const Ref<SceneObject> object = engine::GetService<engine::Scenes>().CreateObject("Object");
    object->GetTransform()->SetPosition(position);
    object->SetLayer(layer);
    return object;
  }

  engine::Application application;
};

// Whether fans and buildings with colliders surround the match. Their colliders are either on a
// layer that collides with the team members, or on one that doesn't.
enum class Crowd { None, OnCollidingLayer, OnOtherLayer };

// Measures a physics step in which two teams and a ball move and listen for contacts, as in a
// match.
void FixedStep(benchmark::State& state, Crowd crowd) {
  BenchmarkScene place;
  std::vector<Ref<engine::Transform>> players;
  if (crowd != Crowd::None) {
    const int crowdLayer = crowd == Crowd::OnCollidingLayer ? 0 : 9;
    for (int index = 0; index < 501; ++index) {
      const glm::vec3 position(index % 25 * 4 - 50, 0, index / 25 * 4 - 40);
      BenchmarkScene::Add(position, crowdLayer)->AddComponent<engine::BoxCollider>()->isTrigger =
          true;
    }
    engine::GetService<engine::Physics>().SetLayersCollide(12, 9, false);
  }
  for (int index = 0; index < 19; ++index) {
    const Ref<SceneObject> player = BenchmarkScene::Add({index * 3 - 30, 0, index % 5 * 9}, 12);
    player->AddComponent<engine::SphereCollider>();
    player->AddComponent<Listener>();
    players.push_back(player->GetTransform());
  }
  const double step = engine::GetService<engine::FrameTime>().fixedDeltaTime;
  float displacement = 0.01f;
  for (auto _ : state) {
    displacement = -displacement;
    for (const Ref<engine::Transform>& player : players) {
      player->SetPosition(player->GetPosition() + glm::vec3(displacement, 0, 0));
    }
    place.application.RunFrame(step);
  }
}
BENCHMARK_CAPTURE(FixedStep, PlayersAlone, Crowd::None);
BENCHMARK_CAPTURE(FixedStep, AmongCollidersOfOtherLayers, Crowd::OnOtherLayer);
BENCHMARK_CAPTURE(FixedStep, AmongCollidersOnTheirLayer, Crowd::OnCollidingLayer);

// Animates 200 fans of ten limbs each. `member` is the limbs' property that the animation changes.
void Fans(benchmark::State& state, const char* member) {
  BenchmarkScene place;
  const Ref<engine::AnimationClip> clip =
      engine::GetService<engine::ObjectHeap>().Create<engine::AnimationClip>();
  clip->loops = true;
  for (int limb = 0; limb < 10; ++limb) {
    clip->tracks.push_back({"Limb" + std::to_string(limb), "Transform", member,
                            engine::AnimationCurve::EaseInOut(0, -30, 1, 30)});
  }
  for (int fan = 0; fan < 200; ++fan) {
    const Ref<SceneObject> object = BenchmarkScene::Add({fan, 0, 0});
    for (int limb = 0; limb < 10; ++limb) {
      const Ref<SceneObject> child = BenchmarkScene::Add({0, 0, 0});
      child->SetName("Limb" + std::to_string(limb));
      child->SetParent(object);
    }
    const Ref<engine::ClipPlayer> player = object->AddComponent<engine::ClipPlayer>();
    player->SetClip(clip);
    player->Play();
  }
  for (auto _ : state) {
    place.application.RunFrame(0.016);
  }
}
BENCHMARK_CAPTURE(Fans, MovingTheirLimbs, "position.x");
BENCHMARK_CAPTURE(Fans, TurningTheirLimbs, "rotation.x");

}  // namespace WorldBenchmark
