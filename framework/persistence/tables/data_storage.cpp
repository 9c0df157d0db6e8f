#include "framework/persistence/tables/data_storage.h"

#include <unordered_set>

#include "engine/assets/resource_library.h"
#include "engine/base/errors.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/scene/scene_object.h"
#include "engine/type/type_builder.h"

namespace Brumbold::DataManagement {

// Register these classes, so that data files can refer to them by name.
ENGINE_REGISTER_TYPE(ApplicationDataStorage);
ENGINE_REGISTER_TYPE(ConfigurationDataStorage);
ENGINE_REGISTER_TYPE(MetaDataStorage);

namespace {

// All existing storages, including those in object templates (prefabs), which belong to no scene.
std::unordered_set<DataStorage*>& GetAllStorages() {
  static std::unordered_set<DataStorage*> storages;
  return storages;
}

engine::Ref<engine::SceneObject> GetRoot(engine::Ref<engine::SceneObject> object) {
  while (object->GetParent()) {
    object = object->GetParent();
  }
  return object;
}

}  // namespace

DataStorage::DataStorage() {
  GetAllStorages().insert(this);
}

DataStorage::~DataStorage() {
  GetAllStorages().erase(this);
}

void ThrowWrongRowCount(const engine::Type& type, std::size_t count) {
  throw engine::InvalidOperationError("There must be exactly 1: " + type.GetShortName() +
                                      " data entry (currently " + std::to_string(count) + ")");
}

void DataStorage::Describe(engine::TypeBuilder<DataStorage>& type) {
  type.Base<EngineBehaviour>();
  type.Member("asset", &DataStorage::asset_).Private();
}

const engine::Type& DataStorage::GetAssetType() const {
  return engine::TypeOf<DataStorageAsset>();
}

void DataStorage::Unload() {
  if (asset_) {
    asset_->Unload();
  }
}

void DataStorage::UnloadTemplates(const engine::Ref<DataStorageAsset>& asset) {
  // Find all objects first, because destroying one changes the set of storages.
  std::vector<engine::Ref<engine::SceneObject>> roots;
  for (const DataStorage* storage : GetAllStorages()) {
    if (!storage->IsDestroyed() && storage->IsOwner(asset)) {
      roots.push_back(GetRoot(storage->GetSceneObject()));
    }
  }
  for (const engine::Ref<engine::SceneObject>& root : roots) {
    const bool isTemplate = root && root->GetScene() == nullptr;
    if (isTemplate) {
      engine::GetService<engine::ResourceLibrary>().Unload(root);
      // If the object is a resource, Unload has already destroyed it, and this call does nothing.
      engine::GetService<engine::ObjectHeap>().DestroyNow(root);
    }
  }
}

const engine::Type& ApplicationDataStorage::GetAssetType() const {
  return engine::TypeOf<ApplicationDataStorageAsset>();
}

const engine::Type& ConfigurationDataStorage::GetAssetType() const {
  return engine::TypeOf<ConfigurationDataStorageAsset>();
}

void MetaDataStorage::Describe(engine::TypeBuilder<MetaDataStorage>& type) {
  type.Base<DataStorage>();
  type.Member("assetHash", &MetaDataStorage::assetHash_).Private();
}

const engine::Type& MetaDataStorage::GetAssetType() const {
  return engine::TypeOf<MetaDataStorageAsset>();
}

}  // namespace Brumbold::DataManagement
