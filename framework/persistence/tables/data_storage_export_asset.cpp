#include "framework/persistence/tables/data_storage_export_asset.h"

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

void DataStorageExportAsset::Describe(engine::TypeBuilder<DataStorageExportAsset>& type) {
  type.Base<EngineDataAsset>();
  ENGINE_MEMBERS(DataStorageExportAsset, tempExportPath, indented);
}

ENGINE_REGISTER_TYPE(DataStorageExportAsset);

std::optional<Io::Path::SystemPath> DataStorageExportAsset::GetExportPath() const {
  return tempExportPath.empty()
             ? std::nullopt
             : std::optional<Io::Path::SystemPath>(std::in_place, tempExportPath);
}

void DataStorageExportAsset::Export() const {
  if (exportAction_ == nullptr) {
    throw engine::InvalidOperationError("No export action has been set.");
  }
  exportAction_(indented);
}

}  // namespace Brumbold
