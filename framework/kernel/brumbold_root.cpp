#include "framework/kernel/brumbold_root.h"

#include "engine/base/errors.h"
#include "engine/platform/application_facts.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Hierarchy {

namespace {
engine::Ref<BrumboldRoot> instance;
}

engine::Ref<BrumboldRoot> BrumboldRoot::GetInstance() {
  return instance;
}

void BrumboldRoot::OnCreated() {
  EngineBehaviour::OnCreated();
  if (instance) {
    throw engine::InvalidOperationError("You can only ever instantiate one BrumboldRoot.");
  }
  if (engine::ApplicationFacts::playing) {
    exceptionHandler_ = std::make_unique<UnhandledExceptionHandler>();
  }
  instance = engine::Ref<BrumboldRoot>(this);
}

void BrumboldRoot::OnDestroyed() {
  exceptionHandler_ = nullptr;
  if (instance == engine::Ref<BrumboldRoot>(this)) {
    instance = nullptr;
  }
  EngineBehaviour::OnDestroyed();
}

}  // namespace Brumbold::Hierarchy
