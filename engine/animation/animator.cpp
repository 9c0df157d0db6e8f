#include "engine/animation/animator.h"

#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(Animator);

bool Animator::GetBool(int parameterId) const {
  const auto found = booleans_.find(parameterId);
  return found != booleans_.end() && found->second;
}

void Animator::SetBool(int parameterId, bool value) {
  booleans_.insert_or_assign(parameterId, value);
}

}  // namespace engine
