/*
 * Creates the wrapper when the asset is enabled. Disabling goes through the virtual Dispose, so a
 * derived class's override runs then too.
 */
#include "framework/kernel/engine_data_asset.h"

#include "engine/type/type_builder.h"
#include "framework/base/type_helper.h"

namespace Brumbold {

std::string EngineDataAsset::ToString() const {
  return TypeHelper::GetDebugString(*this);
}

void EngineDataAsset::Dispose() {
  DisposeWrapper();
}

void EngineDataAsset::OnEnabled() {
  CreateWrapper();
}

void EngineDataAsset::OnDisabled() {
  Dispose();
}

}  // namespace Brumbold
