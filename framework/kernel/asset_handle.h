#pragma once

#include <memory>

#include "framework/kernel/handle.h"

namespace Brumbold::AssetManagement {

// A load by the asset manager, which can be the parent of further loads. It is finalised once the
// load itself and all loads below it have ended.
class IAssetHandle : public IHandle {
 public:
  virtual bool IsFinalised() const = 0;
};

}  // namespace Brumbold::AssetManagement
