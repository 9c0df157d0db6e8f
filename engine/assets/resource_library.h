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

// The asynchronous load of one resource.
class ResourceOperation final : public Operation {
 public:
  // Empty when there is no such resource, or when it is of another class.
  const Ref<Object>& GetAsset() const { return asset_; }

 private:
  friend class ResourceLibrary;

  std::string name_;
  const Type* type_ = nullptr;
  Ref<Object> asset_;
};

// The authored assets below data/resources, by their path without ending, in any letter case. A
// JSON file holds a data asset or an object template; any other file is a TextAsset. An asset is
// read on first use and then shared until it is unloaded. A service.
class ResourceLibrary {
 public:
  // Empty when there is no such resource, or when it is of another class. On an object template a
  // component of the class is found too, and "Resource#Part" leads to a part of the asset. A file
  // that cannot be read raises a format error which names the file, the object and the member.
  template <typename Class>
  Ref<Class> Load(std::string_view name) {
    return Load(name, TypeOf<Class>()).template As<Class>();
  }
  Ref<Object> Load(std::string_view name, const Type& type);

  // The same, after the next frame callbacks. What makes the load fail is reported, and leaves it
  // without an asset.
  std::shared_ptr<ResourceOperation> LoadLater(std::string_view name, const Type& type);
  void RunOperations();

  // While something else than a resource is read, what it refers to is looked for here first.
  // Resources refer to resources only: nullptr.
  using Finder = FunctionRef<Ref<Object>(const std::string& name)>;
  Ref<Object> ReadWith(const Finder* finder, FunctionRef<Ref<Object>()> read);

  // The names of all resources below a folder, in order, whatever their class.
  std::vector<std::string> FindNames(std::string_view folder) const;

  // Destroys the shared asset, for a component its whole template. The next load reads it afresh,
  // and so it does with all that refer to it. What is no resource stays alive.
  void Unload(const Ref<Object>& assetOrComponent);
  void UnloadAll();

 private:
  Ref<Object> Read(const std::string& key);

  std::map<std::string, Ref<Object>> loaded_;
  const Finder* finder_ = nullptr;
  std::vector<std::shared_ptr<ResourceOperation>> operations_;
};

}  // namespace engine
