#pragma once

#include <string>

namespace Brumbold::Localisation {

// Converts keys to texts in the current language.
class ILocalisationConverter {
 public:
  virtual ~ILocalisationConverter() = default;

  // "fr"
  virtual const std::string& GetLanguage() const = 0;
  // "fr-FR"
  virtual const std::string& GetLanguageCode() const = 0;
  // Returns the key itself if no table contains it.
  virtual std::string ConvertLocalisationText(const std::string& key) const = 0;
};

}  // namespace Brumbold::Localisation
