#pragma once

#include <functional>
#include <utility>

#include "engine/base/thread_pool.h"
#include "framework/kernel/initialiser.h"
#include "tests/application_fixture.h"

namespace tests {

// Starts its scene with the managers that the test names.
class TestInitialiser final : public Brumbold::Hierarchy::Initialiser {
 public:
  static void Describe(engine::TypeBuilder<TestInitialiser>& type) {
    type.Base<Brumbold::Hierarchy::Initialiser>();
  }

  void OnInitialise() override {
    Initialiser::OnInitialise();
    acquireManagers(*this);
  }

  std::function<void(TestInitialiser&)> acquireManagers;
};

class ManagerFixture : public ApplicationFixture {
 protected:
  // A new scene, which takes over the managers of the one before.
  template <typename... TManagers>
  void StartScene() {
    engine::Scenes& scenes = engine::GetService<engine::Scenes>();
    scenes.SetActive(scenes.CreateScene("Test"));
    initialiser_ = scenes.CreateObject("Initialiser")->AddComponent<TestInitialiser>();
    initialiser_->acquireManagers = [](TestInitialiser& initialiser) {
      static_cast<void>((initialiser.AcquireManager<TManagers>(), ...));
    };
    RunFrames(1);
  }

  template <typename TManager>
  TManager& Get() const {
    return *initialiser_->GetManager<TManager>();
  }

  // Until the worker threads have done all that was asked of them and the frame has heard of it.
  void FinishWork() {
    engine::GetService<engine::ThreadPool>().WaitUntilIdle();
    RunFrames(1);
  }

  engine::Ref<TestInitialiser> initialiser_;
};

}  // namespace tests
