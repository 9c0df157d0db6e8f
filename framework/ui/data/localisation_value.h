#pragma once

#include <memory>
#include <string>

#include "framework/persistence/tables/localisation_string.h"
#include "framework/ui/data/data_value.h"

namespace Brumbold::Ui {

// A slot for a text that is translated. A write changes the key of the text that the slot has: its
// old and new value are the same object, and so it never counts as changed.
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

  // Has the texts translated again, after a change of the language.
  void Refresh();

 private:
  engine::Ref<Localisation::ILocalisationConverter> converter_;
};

}  // namespace Brumbold::Ui
