#include "framework/kernel/status_logging_manager.h"

#include "engine/type/type_builder.h"

namespace Brumbold {

void DummyStatusLogging::SetKeyValue(const std::string& key,
                                     const std::optional<std::string>& value) {
  if (value) {
    valuesByKey_[key] = *value;
  } else {
    valuesByKey_.erase(key);
  }
}

void StatusLoggingManager::OnActivate(bool firstActivation) {
  Manager::OnActivate(firstActivation);
  if (firstActivation) {
    handler_ = std::make_unique<DummyStatusLogging>();
  }
}

}  // namespace Brumbold
