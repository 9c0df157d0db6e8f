/*
 * Runs the hooks at both ends of a data asset's life: OnEnabled on creation, OnDisabled and
 * OnDestroyed before destruction.
 */
#include "engine/assets/data_asset.h"

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/type/type_builder.h"

namespace engine {

void DataAsset::PrepareForDestruction() {
  CatchAndLog(Ref<Object>(this), [this] { OnDisabled(); });
  // Guarded separately, so that an error in OnDisabled doesn't keep OnDestroyed from running.
  CatchAndLog(Ref<Object>(this), [this] { OnDestroyed(); });
}

Ref<DataAsset> CreateDataAsset(const Type& type) {
  if (!type.IsA(TypeOf<DataAsset>()) || type.IsAbstract()) {
    throw ArgumentError(type.GetFullName() + " is no data asset that can be created.");
  }
  const Ref<DataAsset> asset = type.CreateObject().As<DataAsset>();
  CatchAndLog(asset, [&asset] { asset->OnEnabled(); });
  return asset;
}

}  // namespace engine
