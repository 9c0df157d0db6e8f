#pragma once

#include <string>

#include "engine/base/event.h"
#include "engine/type/type.h"
#include "framework/kernel/engine_data_asset.h"

namespace Brumbold::Google {

// Marks a member that identifies a spreadsheet or, if gid is true, a single sheet in it.
struct GoogleSheetsUrlAttribute {
  bool gid;
};

// The spreadsheet from which the tables are imported. FetchSheet only raises an event; the
// authoring tool listens to it and fetches the sheet.
class GoogleSheetsDataStorageAsset final : public EngineDataAsset {
 public:
  static void Describe(engine::TypeBuilder<GoogleSheetsDataStorageAsset>& type);

  void FetchSheet(const engine::Ref<engine::Object>& editor) { fetchSheetCalled_.Raise(editor); }
  engine::Event<const engine::Ref<engine::Object>&>& FetchSheetCalled() {
    return fetchSheetCalled_;
  }

  std::string sheetId;
  std::string masterSheetGid;
  bool busy = false;
  bool allowFetch = false;

 private:
  engine::EventSource<const engine::Ref<engine::Object>&> fetchSheetCalled_;
};

}  // namespace Brumbold::Google
