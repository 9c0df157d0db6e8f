#pragma once

#include <memory>

#include "framework/kernel/handle.h"

namespace Brumbold::AssetManagement {

// One load of the asset manager, and the parent of others: it is finalised when its own step and
// every load beneath it have ended.
class IAssetHandle : public IHandle {
 public:
  virtual bool IsFinalised() const = 0;
};

}  // namespace Brumbold::AssetManagement
