#pragma once

#include <string>

namespace Brumbold::Ui {

// Provides the text that replaces a token in another text. A token is an identifier in braces, such
// as "{playerName}".
class IUiDataStorageTextSubstitution {
 public:
  // Whether there is a text to replace the token with. Otherwise, the token stays as it is.
  virtual bool IsAssigned() const = 0;
  virtual std::string GetAssignedText() const = 0;
  virtual const std::string& GetSubstitutionIdentifier() const = 0;
  // Formats a text, for example by adding a prefix and a suffix. Takes the text by value to reuse
  // its memory.
  virtual std::string Format(std::string originalText) const = 0;

 protected:
  ~IUiDataStorageTextSubstitution() = default;
};

}  // namespace Brumbold::Ui
