#pragma once

#include <functional>
#include <optional>
#include <string>

#include "framework/kernel/engine_data_asset.h"
#include "framework/persistence/files/system_path.h"

namespace Brumbold {

// Settings for exporting data tables as JSON from an authoring tool. The tool sets the function
// that does the export.
class DataStorageExportAsset final : public EngineDataAsset {
 public:
  using ExportAction = std::function<void(bool indented)>;

  static void Describe(engine::TypeBuilder<DataStorageExportAsset>& type);

  std::optional<Io::Path::SystemPath> GetExportPath() const;
  void SetExportAction(ExportAction action) { exportAction_ = std::move(action); }
  void Export() const;

  std::string tempExportPath;
  bool indented = false;

 private:
  ExportAction exportAction_;
};

}  // namespace Brumbold
