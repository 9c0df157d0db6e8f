#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/base/logger.h"
#include "engine/type/type.h"

namespace Brumbold {

// Chooses what is logged. It changes nothing until it is activated.
class DebugLoggingConfiguration final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<DebugLoggingConfiguration>& type);

  // The first activation opens the log file; a later one only applies the lists again.
  void Activate();

  // Categories that may print plain messages.
  std::vector<std::string> logEnabledCategoryList;
  std::vector<std::string> warningDisabledCategoryList;
  std::vector<std::string> errorDisabledCategoryList;
  // Also writes all that passes to "Brumbold/DebugLogging.log" in the persistent data folder. The
  // file of the run before is kept beside it, with ".old" at the end.
  bool logToFile = false;

 private:
  bool isLoggingToFile_ = false;
};

}  // namespace Brumbold
