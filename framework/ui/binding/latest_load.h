#pragma once

#include <memory>
#include <utility>

#include "framework/kernel/asset_handle.h"
#include "framework/kernel/handle.h"

namespace Brumbold::Ui {

// The newest asset load of a node. Lets the node ignore the results of earlier loads.
class LatestLoad {
 public:
  // Cancels the previous load, and returns a number that identifies the new one.
  int Begin() {
    Cancel();
    return number_;
  }
  // Ends the load. Returns false if it was cancelled or replaced by a newer one.
  bool End(int load) {
    if (number_ != load) {
      return false;
    }
    ++number_;
    handle_.reset();
    return true;
  }
  // Stores the handle, so that Cancel can use it. Some loads have already ended when the asset
  // manager returns their handle. Such a handle is ignored.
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
