#include "framework/kernel/debug_manager.h"

#include "engine/type_builder.h"

namespace Brumbold {

void DebugManager::Describe(engine::TypeBuilder<DebugManager>& type) {
  type.Base<Manager>();
}

}  // namespace Brumbold
