#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// Gives an element an ID, so that a guided tour can find it.
class UiDataStorageNodeOnboarding final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeOnboarding>& type);

  StringValue onboardingElementId;
};

}  // namespace Brumbold::Ui
