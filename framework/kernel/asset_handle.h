#pragma once

#include <memory>

#include "framework/kernel/handle.h"

namespace Brumbold::AssetManagement {

// Represents the loading of an asset. Further loads can be started as its children. It is finalised
// once the load itself and all of its descendants have ended.
class IAssetHandle : public IHandle {
 public:
  virtual bool IsFinalised() const = 0;
};

}  // namespace Brumbold::AssetManagement
