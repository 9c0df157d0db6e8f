#include "framework/kernel/debug_manager.h"

#include "engine/type/type_builder.h"

namespace Brumbold {}  // namespace Brumbold
