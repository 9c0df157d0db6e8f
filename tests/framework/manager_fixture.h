#pragma once

#include <functional>
#include <utility>

#include "engine/base/thread_pool.h"
#include "framework/kernel/initialiser.h"
#include "tests/application_fixture.h"

namespace tests {

// Acquires the managers that the test asks for.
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
  // Starts a new scene with these managers. Those that already run are kept, all others shut down.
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

  // Waits for the worker threads, then runs a frame to deliver their results.
  void FinishWork() {
    engine::GetService<engine::ThreadPool>().WaitUntilIdle();
    RunFrames(1);
  }

  engine::Ref<TestInitialiser> initialiser_;
};

}  // namespace tests
