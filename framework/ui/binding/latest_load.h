#pragma once

#include <memory>
#include <utility>

#include "framework/kernel/asset_handle.h"
#include "framework/kernel/handle.h"

namespace Brumbold::Ui {

// Identifies the latest asset that a node has started to load, so that the node can ignore the
// results of earlier loads.
class LatestLoad {
 public:
  // Cancels the previous load, and returns a number that identifies the new one.
  int Begin() {
    Cancel();
    return number_;
  }
  // Ends the load with this number. Returns false if that load was cancelled or replaced by a newer
  // one.
  bool End(int load) {
    if (number_ != load) {
      return false;
    }
    ++number_;
    handle_.reset();
    return true;
  }
  // Stores `handle`, so that Cancel can cancel the load. Ignores `handle` if the load has already
  // ended.
  void SetHandle(int load, std::shared_ptr<AssetManagement::IAssetHandle> handle) {
    if (number_ == load) {
      handle_ = std::move(handle);
    }
  }
  void Cancel() {
    ++number_;
    Helper::HandleHelper::CancelAndMakeDefault(handle_);
  }

 private:
  std::shared_ptr<AssetManagement::IAssetHandle> handle_;
  int number_ = 0;
};

}  // namespace Brumbold::Ui
