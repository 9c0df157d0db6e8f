#pragma once

#include <string>

#include "engine/assets/data_asset.h"
#include "engine/type/type.h"
#include "framework/kernel/debug_log_type.h"
#include "framework/kernel/object_wrapper.h"

namespace Brumbold {

// Base of the framework's data assets. An asset can register for updates and start executors
// (asynchronous tasks) from OnEnabled until OnDisabled or Dispose.
class EngineDataAsset : public engine::DataAsset,
                        public EngineWrapper::WrappedObject,
                        public IDebugLogType {
 public:
  ENGINE_BASES(EngineDataAsset, engine::DataAsset, IDebugLogType);

  virtual std::string ToString() const;

  virtual void Dispose();

  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace Brumbold
