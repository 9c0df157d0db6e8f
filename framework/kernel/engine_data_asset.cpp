#include "framework/kernel/engine_data_asset.h"

#include "framework/persistence/type_helper.h"

namespace Brumbold {

void EngineDataAsset::Describe(engine::TypeBuilder<EngineDataAsset>& type) {
  type.Base<engine::DataAsset>().Base<IDebugLogType>();
}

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
