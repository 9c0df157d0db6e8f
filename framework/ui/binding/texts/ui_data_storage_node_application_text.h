#pragma once

#include <string>

#include "framework/ui/binding/texts/ui_data_storage_node_text.h"

// Texts that the application itself knows. With bypassFormatting they show their slot instead.
namespace Brumbold::Ui {

class UiDataStorageNodeApplicationNameText final : public UiDataStorageNodeRawText {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeApplicationNameText>& type);

  bool IsAssigned() const override { return true; }
  std::string GetAssignedText() const override;

 protected:
  std::string FormatText(std::string originalText) const override;
};

class UiDataStorageNodeVersionText : public UiDataStorageNodeRawText {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeVersionText>& type);

  bool IsAssigned() const override { return true; }
  // "1.4.2.57": the version, the build and the suffix.
  std::string GetAssignedText() const override;

 protected:
  std::string FormatText(std::string originalText) const override;
  virtual std::string GetSuffix() const { return {}; }
};

}  // namespace Brumbold::Ui
