#pragma once

#include <string>

#include "framework/ui/binding/texts/ui_data_storage_node_text.h"

// Text nodes for the name and the version of the application. If bypassFormatting is set, they show
// the value of `text` instead.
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
  // The version and build number, such as "1.4.2.57". If there is a suffix, it follows after
  // another dot.
  std::string GetAssignedText() const override;

 protected:
  std::string FormatText(std::string originalText) const override;
  virtual std::string GetSuffix() const { return {}; }
};

}  // namespace Brumbold::Ui
