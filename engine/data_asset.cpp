/*
 * Creates data assets from their runtime type and runs their lifecycle callbacks: OnEnabled after
 * creation, OnDisabled and then OnDestroyed on dismantling.
 */
#include "engine/data_asset.h"

#include "engine/errors.h"
#include "engine/logger.h"
#include "engine/type_builder.h"

namespace engine {

void DataAsset::Describe(TypeBuilder<DataAsset>& type) {
  type.Base<Object>();
}

void DataAsset::Dismantle() {
  Guard(Ref<Object>(this), [this] { OnDisabled(); });
  Guard(Ref<Object>(this), [this] { OnDestroyed(); });
}

void TextAsset::Describe(TypeBuilder<TextAsset>& type) {
  type.Base<DataAsset>();
}

Ref<DataAsset> CreateDataAsset(const Type& type) {
  // Reject abstract and unrelated types first, because the code below creates an object and casts
  // it to DataAsset.
  if (!type.IsA(TypeOf<DataAsset>()) || type.IsAbstract()) {
    throw ArgumentError(type.GetFullName() + " is no data asset that can be created.");
  }
  const Ref<DataAsset> asset = type.CreateObject().As<DataAsset>();
  Guard(asset, [&asset] { asset->OnEnabled(); });
  return asset;
}

}  // namespace engine
