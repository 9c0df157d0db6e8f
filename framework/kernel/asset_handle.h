#pragma once

#include <memory>

#include "framework/kernel/handle.h"

namespace Brumbold::AssetManagement {

// Represents the loading of an asset. Other loads can be started as children of this load. The load
// is finalised once it and all of its descendants have ended.
class IAssetHandle : public IHandle {
 public:
  virtual bool IsFinalised() const = 0;
};

}  // namespace Brumbold::AssetManagement
