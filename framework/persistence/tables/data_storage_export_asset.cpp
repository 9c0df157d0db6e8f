/*
 * Export needs a function from SetExportAction and passes it only the indented setting; the path
 * isn't passed and has to be read through GetExportPath.
 */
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
  if (tempExportPath.empty()) {
    return std::nullopt;
  }
  return Io::Path::SystemPath(tempExportPath);
}

void DataStorageExportAsset::Export() const {
  // Calling an empty std::function would throw std::bad_function_call, which wouldn't tell the
  // caller what was left out.
  if (exportAction_ == nullptr) {
    throw engine::InvalidOperationError("No export action has been set.");
  }
  exportAction_(indented);
}

}  // namespace Brumbold
