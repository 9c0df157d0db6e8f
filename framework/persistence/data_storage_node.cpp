#include "framework/persistence/data_storage_node.h"

#include "engine/application_facts.h"
#include "engine/services.h"
#include "framework/kernel/class_name.h"
#include "framework/persistence/data_storage_asset.h"

namespace Brumbold::DataManagement {

void DataStorageNode::Describe(engine::TypeBuilder<DataStorageNode>& type) {
  type.Base<EngineDataAsset>();
}

std::string DataStorageNode::GetStorageIdentifier() const {
  return GetShortClassName(*this);
}

void DataStorageNode::OnValidate() {
  asset_->OnEditorNodeChanged(engine::Ref<DataStorageNode>(this));
}

std::string DataStorageNode::ApplicationSheetAttribute::GetName() const {
  return engine::GetService<engine::ApplicationFacts>().identifier;
}

void ApplicationDataStorageNode::Describe(engine::TypeBuilder<ApplicationDataStorageNode>& type) {
  type.Base<DataStorageNode>();
}

void ConfigurationDataStorageNode::Describe(
    engine::TypeBuilder<ConfigurationDataStorageNode>& type) {
  type.Base<DataStorageNode>();
}

void MetaDataStorageNode::Describe(engine::TypeBuilder<MetaDataStorageNode>& type) {
  type.Base<DataStorageNode>();
}

}  // namespace Brumbold::DataManagement
