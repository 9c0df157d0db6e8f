/*
 * Gives text nodes their source text, either the stored string as it is or the string behind a
 * localisation value. Both nodes override GetAssignedText, and formatting comes from the base
 * classes. The translated node also holds a subscription from OnInitialise to OnShutdown.
 */
#pragma once

#include <string>

#include "framework/ui/binding/texts/ui_data_storage_node_text_common.h"

namespace Brumbold::Ui {

// A text that isn't translated.
class UiDataStorageNodeRawText : public UiDataStorageNodeTextOf<DataValueTypes::StringValue> {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeRawText>& type);

  std::string GetAssignedText() const override { return text.GetValue(); }
};

// A translated text. It is updated when the player changes the language.
class UiDataStorageNodeText final
    : public UiDataStorageNodeTextOf<DataValueTypes::LocalisationValue> {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeText>& type);

  std::string GetAssignedText() const override { return Translate(text.GetValue()); }
  static const std::string& Translate(const LocalisationValue::Text& value) {
    // Stands in for a null value. It is static so that the returned reference stays valid.
    static const std::string none;
    return value != nullptr ? value->GetValue() : none;
  }

  void OnInitialise(const engine::Ref<UiDataStorageNode>& original) override;
  void OnShutdown() override;

 private:
  engine::Subscription languageSubscription_;
};

}  // namespace Brumbold::Ui
