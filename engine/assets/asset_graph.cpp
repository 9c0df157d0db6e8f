#include "engine/assets/asset_graph.h"

#include "engine/assets/authored_data.h"
#include "engine/assets/data_asset.h"
#include "engine/base/logger.h"
#include "engine/base/object_heap.h"
#include "engine/base/scoped_value.h"
#include "engine/base/services.h"

namespace engine {

Ref<Object> AssetGraph::Read(const std::filesystem::path& file, const std::string& name,
                             const Json& json, FunctionRef<void(const Ref<Object>&)> onCreated) {
  // Reading an asset calls this function again for each asset that it refers to. So another asset
  // may still be unfinished here.
  const std::size_t outerCount = unfinished_.size();
  Ref<Object> created;
  try {
    // The new asset is the current one only until the end of this block.
    const ScopedValue current(currentAsset_, currentAsset_);
    AuthoredData::CreateResource(file, json, [&](const Ref<Object>& object) {
      created = object;
      currentAsset_ = object;
      unfinished_.push_back(object);
      onCreated(object);
    });
    if (const Ref<DataAsset> asset = created.As<DataAsset>()) {
      asset->SetName(name);
      AuthoredData::ReadResource(file, json, *asset);
      CatchAndLog(asset, [&asset] { asset->OnEnabled(); });
    }
  } catch (...) {
    DestroyUnfinished(outerCount);
    throw;
  }
  const bool isOutermostCall = outerCount == 0;
  if (isOutermostCall) {
    unfinished_.clear();
  }
  return created;
}

void AssetGraph::DestroyUnfinished(std::size_t keptCount) {
  // Shorten the list before destroying the objects, because their hooks may read other assets.
  const auto firstDestroyed = unfinished_.begin() + static_cast<std::ptrdiff_t>(keptCount);
  const std::vector<Ref<Object>> destroyed(firstDestroyed, unfinished_.end());
  unfinished_.resize(keptCount);
  for (const Ref<Object>& object : destroyed) {
    GetService<ObjectHeap>().DestroyNow(object);
  }
}

void AssetGraph::RecordReference(const Ref<Object>& asset) {
  if (currentAsset_ && asset) {
    // An asset often refers to the same asset several times in a row. Record that only once.
    std::vector<Ref<Object>>& referrers = referrers_[asset];
    if (referrers.empty() || referrers.back() != currentAsset_) {
      referrers.push_back(currentAsset_);
    }
  }
}

void AssetGraph::MarkReferrersOutdated(const Ref<Object>& asset) {
  const auto referrers = referrers_.extract(asset);
  if (referrers.empty()) {
    return;
  }
  for (const Ref<Object>& referrer : referrers.mapped()) {
    // Skip assets that are already outdated, because assets can refer to each other in a circle.
    if (referrer && !outdated_.contains(referrer)) {
      outdated_.insert(referrer);
      MarkReferrersOutdated(referrer);
    }
  }
}

}  // namespace engine
