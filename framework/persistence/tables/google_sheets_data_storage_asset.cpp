/*
 * Describes the members of the spreadsheet asset to the type system, and marks sheetId as the ID
 * of a whole spreadsheet and masterSheetGid as that of a single sheet.
 */
#include "framework/persistence/tables/google_sheets_data_storage_asset.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Google {

ENGINE_REGISTER_TYPE(GoogleSheetsDataStorageAsset);

void GoogleSheetsDataStorageAsset::Describe(
    engine::TypeBuilder<GoogleSheetsDataStorageAsset>& type) {
  type.Base<EngineDataAsset>();
  type.Member("sheetId", &GoogleSheetsDataStorageAsset::sheetId)
      .Mark(GoogleSheetsUrlAttribute{.gid = false});
  type.Member("masterSheetGid", &GoogleSheetsDataStorageAsset::masterSheetGid)
      .Mark(GoogleSheetsUrlAttribute{.gid = true});
  ENGINE_MEMBERS(GoogleSheetsDataStorageAsset, busy, allowFetch);
}

}  // namespace Brumbold::Google
