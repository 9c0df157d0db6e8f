#include "engine/assets/asset_graph.h"

#include <cstddef>

#include "engine/assets/authored_data.h"
#include "engine/assets/data_asset.h"
#include "engine/base/logger.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"

namespace engine {

Ref<Object> AssetGraph::Read(const std::filesystem::path& file, const std::string& name,
                             const Json& json, FunctionRef<void(const Ref<Object>&)> onCreated) {
  const std::size_t first = unfinished_.size();
  const Ref<Object> outerReader = currentAsset_;
  Ref<Object> created;
  try {
    AuthoredData::CreateResource(file, json, [&](const Ref<Object>& object) {
      created = currentAsset_ = object;
      unfinished_.push_back(object);
      onCreated(object);
    });
    if (const Ref<DataAsset> asset = created.As<DataAsset>()) {
      asset->SetName(name);
      AuthoredData::ReadResource(file, json, *asset);
    }
  } catch (...) {
    currentAsset_ = outerReader;
    const std::vector<Ref<Object>> lost(unfinished_.begin() + static_cast<std::ptrdiff_t>(first),
                                        unfinished_.end());
    unfinished_.resize(first);
    for (const Ref<Object>& object : lost) {
      GetService<ObjectHeap>().DestroyNow(object);
    }
    throw;
  }
  if (const Ref<DataAsset> asset = created.As<DataAsset>()) {
    CatchAndLog(asset, [&asset] { asset->OnEnabled(); });
  }
  currentAsset_ = outerReader;
  if (first == 0) {
    unfinished_.clear();
  }
  return created;
}

void AssetGraph::RecordReference(const Ref<Object>& asset) {
  if (currentAsset_ && asset) {
    std::vector<Ref<Object>>& readers = referrers_[asset];
    if (readers.empty() || readers.back() != currentAsset_) {
      readers.push_back(currentAsset_);
    }
  }
}

void AssetGraph::Unload(const Ref<Object>& asset) {
  if (const auto readers = referrers_.extract(asset)) {
    for (const Ref<Object>& reader : readers.mapped()) {
      if (reader && outdated_.insert(reader).second) {
        Unload(reader);
      }
    }
  }
}

}  // namespace engine
