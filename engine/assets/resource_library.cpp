#include "engine/assets/resource_library.h"

#include <utility>

#include "engine/assets/asset_graph.h"
#include "engine/assets/authored_data.h"
#include "engine/assets/authored_reader.h"
#include "engine/assets/file_asset.h"
#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/object_heap.h"
#include "engine/base/scoped_value.h"
#include "engine/base/services.h"
#include "engine/text/text.h"

namespace engine {

namespace {

Ref<Object> FindPart(const Ref<Object>& asset, std::string_view name, const Type& wanted) {
  if (const Ref<DataAsset> dataAsset = asset.As<DataAsset>()) {
    return dataAsset->FindPart(name, wanted);
  }
  const Ref<SceneObject> object = asset.As<SceneObject>();
  return object ? Ref<Object>(FindDescendant(*object, name)) : nullptr;
}

}  // namespace

Ref<Object> ResourceLibrary::Load(std::string_view name, const Type& type) {
  AssetGraph& graph = GetService<AssetGraph>();
  const std::size_t partMark = name.find('#');
  const Ref<Object> asset = LoadWhole(name.substr(0, partMark));
  graph.RecordReference(asset);
  if (partMark == std::string_view::npos) {
    return FindAsClass(asset, type);
  }
  return FindAsClass(FindPart(asset, name.substr(partMark + 1), type), type);
}

Ref<Object> ResourceLibrary::LoadWhole(std::string_view name) {
  if (const Finder* const finder = finder_) {
    // Switch the finder off while it runs. Otherwise it would be asked for the resources that it
    // loads itself.
    const Ref<Object> found = ReadWithFinder(nullptr, [&] { return (*finder)(std::string(name)); });
    if (found) {
      return found;
    }
  }
  const std::string key = ToLower(name);
  const auto known = loaded_.find(key);
  if (known != loaded_.end() && GetService<AssetGraph>().CanBeReused(known->second)) {
    return known->second;
  }
  // Switch the finder off here, too. This resource is shared, so it must not refer to assets that
  // only the current finder knows.
  return ReadWithFinder(nullptr, [&] { return Read(key); });
}

std::shared_ptr<ResourceOperation> ResourceLibrary::LoadLater(std::string_view name,
                                                              const Type& type) {
  const std::shared_ptr<ResourceOperation> operation = std::make_shared<ResourceOperation>();
  operation->name_ = name;
  operation->type_ = &type;
  operations_.push_back(operation);
  return operation;
}

void ResourceLibrary::RunOperations() {
  // Operations that are added during the loop have to wait for the next call.
  const std::vector<std::shared_ptr<ResourceOperation>> operations = std::exchange(operations_, {});
  for (const std::shared_ptr<ResourceOperation>& operation : operations) {
    CatchAndLog(nullptr, [&] { operation->asset_ = Load(operation->name_, *operation->type_); });
    operation->Finish();
  }
}

Ref<Object> ResourceLibrary::ReadWithFinder(const Finder* finder, FunctionRef<Ref<Object>()> read) {
  const ScopedValue temporaryFinder(finder_, finder);
  return read();
}

std::vector<std::string> ResourceLibrary::FindNames(std::string_view folder) const {
  return GetService<AuthoredData>().FindResourceNames(folder);
}

void ResourceLibrary::Unload(const Ref<Object>& assetOrComponent) {
  const Ref<Component> component = assetOrComponent.As<Component>();
  const Ref<Object> asset = component ? component->GetSceneObject() : assetOrComponent;
  GetService<AssetGraph>().MarkReferrersOutdated(asset);
  // If this library has not loaded the asset, don't destroy it.
  for (auto entry = loaded_.begin(); entry != loaded_.end(); ++entry) {
    if (entry->second == asset) {
      loaded_.erase(entry);
      GetService<ObjectHeap>().DestroyNow(asset);
      return;
    }
  }
}

void ResourceLibrary::UnloadAll() {
  // Empty the list first, because an asset's last hooks may use this library.
  const std::map<std::string, Ref<Object>> unloaded = std::exchange(loaded_, {});
  for (const auto& [key, asset] : unloaded) {
    GetService<ObjectHeap>().DestroyNow(asset);
  }
}

Ref<Object> ResourceLibrary::Read(const std::string& key) {
  const std::filesystem::path file = GetService<AuthoredData>().FindResource(key);
  if (file.empty()) {
    return {};
  }
  if (file.extension() != ".json") {
    return loaded_[key] = ReadFileAsset(file);
  }
  return GetService<AssetGraph>().Read(file, file.stem().string(), AuthoredData::ReadJsonFile(file),
                                       [&](const Ref<Object>& asset) { loaded_[key] = asset; });
}

}  // namespace engine
