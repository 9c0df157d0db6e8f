#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// Gives a UI element an ID, so that a tutorial can find the element.
class UiDataStorageNodeOnboarding final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeOnboarding>& type);

  StringValue onboardingElementId;
};

}  // namespace Brumbold::Ui
