/*
 * Keeps a slot's text objects in step with the converter, the key and the language. Initialise and
 * Refresh reach both the data file's text and the one set by code.
 */
#include "framework/ui/data/localisation_value.h"

namespace Brumbold::Ui {

void LocalisationValue::Initialise(
    const engine::Ref<Localisation::ILocalisationConverter>& converter) {
  converter_ = converter;
  for (const Text& text : {constantValue_, currentValue_}) {
    if (text != nullptr) {
      text->Initialise(converter);
    }
  }
}

void LocalisationValue::SetValue(const std::string& key) {
  // Null before the first call and again after Unset, which puts back the default null pointer.
  if (currentValue_ == nullptr) {
    currentValue_ = std::make_shared<Localisation::LocalisationString>(converter_, key);
  } else if (currentValue_->GetKey() != key) {
    currentValue_->SetKey(key);
  }
  // Call this even if the object is the same, because it raises OnAssigned.
  DataValue::SetValue(currentValue_);
}

void LocalisationValue::Refresh() {
  for (const Text& text : {constantValue_, currentValue_}) {
    if (text != nullptr) {
      text->Refresh();
    }
  }
}

}  // namespace Brumbold::Ui
