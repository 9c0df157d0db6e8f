#pragma once

#include <string>

#include "engine/base/errors.h"

namespace Brumbold {

// Guards a class that must be set up exactly once before it is used, and may be after each
// shut-down. Each of its errors is an invalid-operation error.
class BehaviourSetupHandler {
 public:
  // Off, Validate lets everything pass.
  static inline bool enableValidation = true;

  void RegisterSetup(const std::string& type) {
    if (isSetUp_) {
      throw engine::InvalidOperationError("Cannot call Setup() more than once for " + type + ".");
    }
    type_ = type;
    isSetUp_ = true;
  }
  void UnregisterSetup() {
    if (!isSetUp_) {
      throw engine::InvalidOperationError("Cannot call Shutdown() while not initialised");
    }
    type_.clear();
    isSetUp_ = false;
  }
  void Validate(const std::string& objectName) const {
    if (enableValidation && !isSetUp_) {
      throw engine::InvalidOperationError("Setup() hasn't been called for " + type_ +
                                          " with name " + objectName + ".");
    }
  }

 private:
  std::string type_;
  bool isSetUp_ = false;
};

}  // namespace Brumbold
