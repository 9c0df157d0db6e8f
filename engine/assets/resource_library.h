#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/base/function_ref.h"
#include "engine/base/operation.h"
#include "engine/scene/scene_object.h"

namespace engine {

// Loads a resource asynchronously. Poll IsDone, then get the asset.
class ResourceOperation final : public Operation {
 public:
  // Empty until the operation is done. Stays empty if there is no such resource, or if it is of
  // another class.
  const Ref<Object>& GetAsset() const { return asset_; }

 private:
  friend class ResourceLibrary;

  std::string name_;
  const Type* type_ = nullptr;
  Ref<Object> asset_;
};

// Loads assets from data/resources. An asset's name is its path without extension, in any letter
// case. Each asset is read on first use, then shared until it is unloaded. Get it with
// GetService<ResourceLibrary>().
//
// A JSON file holds a data asset or an object template (prefab). FileAssetRegistration explains
// other files.
class ResourceLibrary {
 public:
  // Returns the resource with this name. "Prices#Ticket" is a part of a resource: the row "Ticket"
  // of the table "Prices". If `Class` is a component, returns that component of the object template
  // (prefab) with this name. Empty if there is nothing of this class. Throws a FormatError if a
  // file is invalid.
  template <typename Class>
  Ref<Class> Load(std::string_view name) {
    return Load(name, TypeOf<Class>()).template As<Class>();
  }
  Ref<Object> Load(std::string_view name, const Type& type);

  // Loads the resource later, after the next OnFrame hooks. If this fails, the error is reported
  // and the operation ends without an asset.
  std::shared_ptr<ResourceOperation> LoadLater(std::string_view name, const Type& type);
  void RunOperations();

  // Calls `read` and returns its result. While `read` runs, assets come from `finder` if it has
  // them, otherwise from the resources. Asset bundles use this so that their assets can refer to
  // each other. `finder` may be nullptr.
  using Finder = FunctionRef<Ref<Object>(const std::string& name)>;
  Ref<Object> ReadWithFinder(const Finder* finder, FunctionRef<Ref<Object>()> read);

  // Returns the sorted names of all resources below a folder, whatever their class.
  std::vector<std::string> FindNames(std::string_view folder) const;

  // Destroys an asset, if this library has loaded it. For an object template (prefab), you can also
  // pass a component of its root object. The asset is read again when it is next needed, and so are
  // all assets that refer to it.
  void Unload(const Ref<Object>& assetOrComponent);
  void UnloadAll();

 private:
  // Returns a whole resource, even if its class is not the wanted one.
  Ref<Object> LoadWhole(std::string_view name);
  Ref<Object> Read(const std::string& key);

  // The keys are names in lower case.
  std::map<std::string, Ref<Object>> loaded_;
  const Finder* finder_ = nullptr;
  std::vector<std::shared_ptr<ResourceOperation>> operations_;
};

}  // namespace engine
