#pragma once

#include <string>

#include "engine/base/errors.h"

namespace Brumbold {

// Checks that an object is set up exactly once before it is used. After a shutdown, it may be set
// up again. Throws InvalidOperationError if this rule is broken.
class BehaviourSetupHandler {
 public:
  // If false, Validate does nothing.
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
