/*
 * Connects a data asset to its owning manager from OnInitialise until OnShutdown, which only
 * detaches it. Dispose also disposes the asset itself.
 */
#pragma once

#include "framework/kernel/engine_data_asset.h"
#include "framework/kernel/managed_object.h"

namespace Brumbold {

// A data asset that a manager owns.
template <typename TManager>
class ManagedDataAsset : public EngineDataAsset, public ManagedBase<TManager> {
 public:
  static void Describe(engine::TypeBuilder<ManagedDataAsset>& type) {
    type.template Base<EngineDataAsset>();
  }

  void OnInitialise(const engine::Ref<TManager>& ownerManager) final {
    ManagedBase<TManager>::OnInitialise(ownerManager);
  }
  void OnShutdown() final { this->DetachFromManager(); }
  void Dispose() override {
    // Detach first, because ending the subscriptions still uses this asset as the listener.
    OnShutdown();
    EngineDataAsset::Dispose();
  }
};

}  // namespace Brumbold
