#pragma once

#include <cstddef>
#include <filesystem>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/base/function_ref.h"
#include "engine/base/ref.h"
#include "engine/type/json.h"

namespace engine {

// Reads assets and records which asset refers to which. After an asset has been unloaded, all
// assets that refer to it must be read again. Get it with GetService<AssetGraph>().
class AssetGraph {
 public:
  // Creates an asset from its JSON. Calls `onCreated` before it reads the members, so that assets
  // can refer to each other. If an error occurs, destroys the asset and all others that were read
  // because of it.
  Ref<Object> Read(const std::filesystem::path& file, const std::string& name, const Json& json,
                   FunctionRef<void(const Ref<Object>&)> onCreated);
  // Records that the asset that is currently being read refers to `asset`.
  void RecordReference(const Ref<Object>& asset);

  // Call this before you unload an asset. All assets that refer to it, even indirectly, are read
  // again when they are next needed. Code that already holds one of them can continue to use it.
  void MarkReferrersOutdated(const Ref<Object>& asset);
  // Whether the asset can be used again. Otherwise it has to be read from its file again.
  bool CanBeReused(const Ref<Object>& asset) const { return asset && !outdated_.contains(asset); }

 private:
  // Destroys all unfinished assets except the first ones.
  void DestroyUnfinished(std::size_t keptCount);

  // The asset that is being read; empty if there is none.
  Ref<Object> currentAsset_;
  // All assets that were created since the outermost call of Read, so that they can be destroyed if
  // an error occurs.
  std::vector<Ref<Object>> unfinished_;
  // For each asset, the assets that refer to it.
  std::unordered_map<Ref<Object>, std::vector<Ref<Object>>> referrers_;
  // Assets that refer to an unloaded one, even indirectly.
  std::unordered_set<Ref<Object>> outdated_;
};

}  // namespace engine
