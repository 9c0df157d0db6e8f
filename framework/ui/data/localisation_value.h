#pragma once

#include <memory>
#include <string>

#include "framework/persistence/tables/localisation_string.h"
#include "framework/ui/data/data_value.h"

namespace Brumbold::Ui {

// A DataValue for a translated text. SetValue changes the key of the existing text object. It never
// raises OnChanged, because the old and the new value are the same object.
class LocalisationValue final
    : public DataValue<std::shared_ptr<Localisation::LocalisationString>> {
 public:
  using Text = std::shared_ptr<Localisation::LocalisationString>;

  void Initialise(const engine::Ref<Localisation::ILocalisationConverter>& converter);
  const engine::Ref<Localisation::ILocalisationConverter>& GetConverter() const {
    return converter_;
  }

  void SetValue(const Localisation::LocalisationString& value) { SetValue(value.GetKey()); }
  void SetValue(const std::string& key);
  void SetEmpty() { SetValue(std::string()); }

  // Translates the text again after the language has changed.
  void Refresh();

 private:
  engine::Ref<Localisation::ILocalisationConverter> converter_;
};

}  // namespace Brumbold::Ui
