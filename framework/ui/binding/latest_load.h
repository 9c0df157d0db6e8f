#pragma once

#include <memory>
#include <utility>

#include "framework/kernel/asset_handle.h"
#include "framework/kernel/handle.h"

namespace Brumbold::Ui {

// The one asset load of a node that counts: the newest. What earlier ones still report does not.
class LatestLoad {
 public:
  // Cancels the load before it. The number stands for the new one.
  int Begin() {
    Cancel();
    return number_;
  }
  // Whether the load still counted; it has ended then.
  bool End(int load) {
    if (number_ != load) {
      return false;
    }
    ++number_;
    handle_.reset();
    return true;
  }
  // The load may have ended by the time that its handle is there.
  void Hold(int load, std::shared_ptr<AssetManagement::IAssetHandle> handle) {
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
