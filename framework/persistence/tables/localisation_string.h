#pragma once

#include <optional>
#include <string>
#include <utility>

#include "engine/base/ref.h"
#include "engine/type/value_storage.h"
#include "framework/persistence/tables/localisation_converter.h"

namespace Brumbold::Localisation {

// A text in the player's language. It is translated when it is first read, and the translation is
// cached. So call Refresh after a change of language. Data files contain only the key.
class LocalisationString final {
 public:
  LocalisationString() = default;
  LocalisationString(std::string key)  // NOLINT: implicit on purpose.
      : localisationKey_(std::move(key)) {}
  LocalisationString(const engine::Ref<ILocalisationConverter>& converter, std::string key)
      : localisationKey_(std::move(key)), converter_(converter) {}

  const std::string& GetKey() const { return localisationKey_; }
  void SetKey(std::string key);

  // Returns "*" and the key if there is no converter.
  const std::string& GetValue() const;
  operator std::string() const { return GetValue(); }  // NOLINT: implicit on purpose.

  void Initialise(const engine::Ref<ILocalisationConverter>& converter);
  void Initialise(const LocalisationString& other) { Initialise(other.converter_); }

  // Copies only the key.
  void Copy(const LocalisationString& other) { SetKey(other.localisationKey_); }

  void Refresh() { localisationValue_.reset(); }

 private:
  std::string localisationKey_;
  mutable std::optional<std::string> localisationValue_;
  engine::Ref<ILocalisationConverter> converter_;
};

}  // namespace Brumbold::Localisation

template <>
struct engine::ValueTraits<Brumbold::Localisation::LocalisationString> {
  using Text = Brumbold::Localisation::LocalisationString;

  static Json Write(const Text& value, JsonContext& context);
  static void Read(Text& value, const Json& json, JsonContext& context);
  static std::string ToText(const Text& value) { return value.GetValue(); }
};
