/*
 * Translates a key when its value is first needed and keeps the result until the key changes or
 * the cache is dropped. JSON holds only the key, so a text that was just read into a new object
 * shows "*" and the key until Initialise provides a converter.
 */
#include "framework/persistence/tables/localisation_string.h"

#include "engine/type/type_builder.h"
#include "engine/type/value_traits.h"

namespace Brumbold::Localisation {

void LocalisationString::SetKey(std::string key) {
  localisationKey_ = std::move(key);
  Refresh();
}

// The reference points into the cache, so SetKey and Refresh invalidate it.
const std::string& LocalisationString::GetValue() const {
  if (!localisationValue_) {
    localisationValue_ =
        converter_ ? converter_->ConvertLocalisationText(localisationKey_) : "*" + localisationKey_;
  }
  return *localisationValue_;
}

// If a converter was already set, the cached translation survives the exchange until Refresh or
// SetKey is called.
void LocalisationString::Initialise(const engine::Ref<ILocalisationConverter>& converter) {
  if (!converter_) {
    // Drop the cached value. Without a converter, it was only "*" and the key.
    Refresh();
  }
  converter_ = converter;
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
