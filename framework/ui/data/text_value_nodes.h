#pragma once

#include <memory>
#include <string>

#include "engine/type/enumeration.h"
#include "framework/ui/data/text_substitution.h"
#include "framework/ui/data/ui_data_storage_node_value.h"

// Value nodes whose text can also replace a token, such as "{playerName}", in another text.
namespace Brumbold::Ui {

template <typename T, typename TValueNode = UiDataStorageNodeValue<T>>
class UiDataStorageNodeTextValue : public TValueNode, public IUiDataStorageTextSubstitution {
 public:
  ENGINE_BASES(UiDataStorageNodeTextValue, TValueNode, IUiDataStorageTextSubstitution);

  bool IsAssigned() const override { return UiDataStorageNodeValueBase::IsAssigned(); }
  const std::string& GetSubstitutionIdentifier() const override { return this->identifier; }
  std::string Format(std::string originalText) const override { return originalText; }
};

class UiDataStorageNodeStringValue final : public UiDataStorageNodeTextValue<std::string> {
 public:
  ENGINE_BASES(UiDataStorageNodeStringValue, UiDataStorageNodeTextValue<std::string>);

  std::string GetAssignedText() const override { return GetAssignedValue(); }
};

class UiDataStorageNodeLocalisationValue final
    : public UiDataStorageNodeTextValue<std::shared_ptr<Localisation::LocalisationString>> {
 public:
  ENGINE_BASES(UiDataStorageNodeLocalisationValue,
               UiDataStorageNodeTextValue<std::shared_ptr<Localisation::LocalisationString>>);

  std::string GetAssignedText() const override;

  void OnInitialise(const engine::Ref<UiDataStorageNode>& original) override;
  void OnShutdown() override;

 private:
  engine::Subscription languageSubscription_;
};

// A text that comes from the application itself.
enum class ConstantStringValue { ApplicationName = 0, Version = 1 };
ENGINE_ENUMERATION(ConstantStringValue, ApplicationName, Version);

class UiDataStorageNodeConstantStringValue final
    : public UiDataStorageNodeTextValue<ConstantStringValue,
                                        UiDataStorageNodeEnumerationValue<ConstantStringValue>> {
 public:
  using ConstantValue = ConstantStringValue;

  ENGINE_BASES(UiDataStorageNodeConstantStringValue, UiDataStorageNodeTextValue);

  // Returns the text for the value from the data file. Ignores a value that was set with Override.
  std::string GetAssignedText() const override;
};

}  // namespace Brumbold::Ui
