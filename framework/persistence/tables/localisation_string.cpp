#include "framework/persistence/tables/localisation_string.h"

#include "engine/type/type_builder.h"
#include "engine/type/value_traits.h"

namespace Brumbold::Localisation {

void LocalisationString::SetKey(std::string key) {
  localisationKey_ = std::move(key);
  Refresh();
}

std::string LocalisationString::GetValue() const {
  if (!localisationValue_) {
    if (!converter_) {
      return "*" + localisationKey_;
    }
    localisationValue_ = converter_->ConvertLocalisationText(localisationKey_);
  }
  return *localisationValue_;
}

}  // namespace Brumbold::Localisation

namespace engine {

using Brumbold::Localisation::LocalisationString;

Json ValueTraits<LocalisationString>::Write(const LocalisationString& value, JsonContext& context) {
  return WriteValue(value.GetKey(), context);
}

void ValueTraits<LocalisationString>::Read(LocalisationString& value, const Json& json,
                                           JsonContext& context) {
  value.SetKey(ReadValue<std::string>(json, context));
}

}  // namespace engine
