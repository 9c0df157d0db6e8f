/*
 * Gives table rows their default behaviour: a row identifies itself by its short class name and
 * reports an edit to the asset that owns it.
 */
#include "framework/persistence/tables/data_storage_node.h"

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/type/type_builder.h"
#include "framework/base/class_name.h"
#include "framework/persistence/tables/data_storage_asset.h"

namespace Brumbold::DataManagement {

std::string DataStorageNode::GetStorageIdentifier() const {
  return GetShortClassName(*this);
}

void DataStorageNode::OnValidate() {
  // The asset must be set by now. DataStorageNodeMap::CreateRows does this right after creating a
  // row.
  asset_->OnEditorNodeChanged(engine::Ref<DataStorageNode>(this));
}

std::string DataStorageNode::ApplicationSheetAttribute::GetName() const {
  return engine::GetService<engine::ApplicationFacts>().identifier;
}

void ConfigurationDataStorageNode::Describe(
    engine::TypeBuilder<ConfigurationDataStorageNode>& type) {
  type.Base<DataStorageNode>();
}

}  // namespace Brumbold::DataManagement
