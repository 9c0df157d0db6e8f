#pragma once

#include <functional>
#include <optional>
#include <string>

#include "framework/kernel/engine_data_asset.h"
#include "framework/persistence/files/system_path.h"

namespace Brumbold {

// Settings for writing data storages as JSON in an authoring tool. The tool provides the export
// function.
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
