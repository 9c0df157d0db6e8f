#pragma once

#include "framework/kernel/engine_behaviour.h"
#include "framework/kernel/unhandled_exception_handler.h"

namespace Brumbold::Hierarchy {

// The only object that survives all scene changes. Its children are the objects that live as long
// as the game: the manager root and the per-frame dispatcher.
class BrumboldRoot final : public EngineBehaviour {
 public:
  ENGINE_BASES(BrumboldRoot, EngineBehaviour);

  // Empty until HierarchyHelper creates the object on first use.
  static engine::Ref<BrumboldRoot> GetInstance();

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  std::unique_ptr<UnhandledExceptionHandler> exceptionHandler_;
};

}  // namespace Brumbold::Hierarchy
