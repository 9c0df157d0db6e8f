#pragma once

#include <string>

namespace Brumbold::Localisation {

// Turns keys into texts of the active language.
class ILocalisationConverter {
 public:
  virtual ~ILocalisationConverter() = default;

  // "fr"
  virtual const std::string& GetLanguage() const = 0;
  // "fr-FR"
  virtual const std::string& GetLanguageCode() const = 0;
  // A key that no table has comes back as it is.
  virtual std::string ConvertLocalisationText(const std::string& key) const = 0;
};

}  // namespace Brumbold::Localisation
