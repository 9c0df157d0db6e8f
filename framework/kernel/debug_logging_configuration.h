#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/base/logger.h"
#include "engine/type/type.h"

namespace Brumbold {

// Selects what is logged. Has no effect until it is activated.
class DebugLoggingConfiguration final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<DebugLoggingConfiguration>& type);

  // Applies the settings below. The log file is opened only once, even if this is called again.
  void Activate();

  // The categories whose plain messages (LogType::Log) are logged.
  std::vector<std::string> logEnabledCategoryList;
  std::vector<std::string> warningDisabledCategoryList;
  std::vector<std::string> errorDisabledCategoryList;
  // Whether the logged messages are also written to "Brumbold/DebugLogging.log" in the persistent
  // data folder. The file of the previous run is kept as "DebugLogging.log.old".
  bool logToFile = false;

 private:
  bool isLoggingToFile_ = false;
};

}  // namespace Brumbold
