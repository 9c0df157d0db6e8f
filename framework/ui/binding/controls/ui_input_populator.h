#pragma once

#include "engine/ui/controls/input_field.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/controls/ui_data_storage_node_input.h"

namespace Brumbold::Ui {

class UiInputPopulator final : public BoundPopulator<UiDataStorageNodeInput> {
 public:
  static void Describe(engine::TypeBuilder<UiInputPopulator>& type);

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void Refresh() override;
  void RegisterObservers() override;

 private:
  engine::Ref<engine::InputField> inputField_;
  StringValue stringValue_;
  EnumerationValue<engine::InputContentType> contentType_;
  IntegerValue characterLimitValue_;
  IntegerValue lineLimitValue_;
  BooleanValue hideInputValue_;
  BooleanValue canEdit_;
};

}  // namespace Brumbold::Ui
