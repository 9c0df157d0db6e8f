#pragma once

#include <filesystem>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/base/function_ref.h"
#include "engine/base/ref.h"
#include "engine/type/json.h"

namespace engine {

// Reads the assets that refer to others, wherever they come from, and knows who refers to whom. So
// none is handed out that leads to what has failed or was unloaded. A service.
class AssetGraph {
 public:
  // Makes an asset from its JSON. The function is told the asset before its members are read, since
  // they may lead to others that refer to it. When one of them is wrong, all that was read
  // meanwhile goes with the asset.
  Ref<Object> Read(const std::filesystem::path& file, const std::string& name, const Json& json,
                   FunctionRef<void(const Ref<Object>&)> onCreated);
  // What is just being read refers to the asset.
  void NoteReference(const Ref<Object>& asset);

  // The asset is about to be unloaded. Whoever refers to it, also by way of others, is no longer
  // whole; those who hold such an asset keep it as it is.
  void Unload(const Ref<Object>& asset);
  // Whether the asset can be handed out again, or has to be read afresh.
  bool IsWhole(const Ref<Object>& asset) const { return asset && !torn_.contains(asset); }

 private:
  Ref<Object> reader_;
  // Those that are being read, and those that were read for them.
  std::vector<Ref<Object>> unfinished_;
  std::unordered_map<Ref<Object>, std::vector<Ref<Object>>> readers_;
  std::unordered_set<Ref<Object>> torn_;
};

}  // namespace engine
