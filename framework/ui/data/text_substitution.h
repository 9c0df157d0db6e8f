#pragma once

#include <string>

namespace Brumbold::Ui {

// Whatever can stand in for a token, its identifier between "{" and "}", in a text.
class IUiDataStorageTextSubstitution {
 public:
  // Without a text the token stays as it is.
  virtual bool IsAssigned() const = 0;
  virtual std::string GetAssignedText() const = 0;
  virtual const std::string& GetSubstitutionIdentifier() const = 0;
  // Turns a raw text into the one that is shown, in the same memory where it can.
  virtual std::string Format(std::string originalText) const = 0;

 protected:
  ~IUiDataStorageTextSubstitution() = default;
};

}  // namespace Brumbold::Ui
