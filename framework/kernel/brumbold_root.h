#pragma once

#include "framework/kernel/engine_behaviour.h"
#include "framework/kernel/unhandled_exception_handler.h"

namespace Brumbold::Hierarchy {

// The one object that survives every change of scenes. What lives as long as the game is a child of
// it: the manager root and the per-frame dispatcher.
class BrumboldRoot final : public EngineBehaviour {
 public:
  ENGINE_BASES(BrumboldRoot, EngineBehaviour);

  // Empty when there is none; HierarchyHelper makes it on first use.
  static engine::Ref<BrumboldRoot> GetInstance();

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  std::unique_ptr<UnhandledExceptionHandler> exceptionHandler_;
};

}  // namespace Brumbold::Hierarchy
