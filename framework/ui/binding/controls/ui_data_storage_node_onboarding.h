#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// Names an element for a guided tour.
class UiDataStorageNodeOnboarding final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeOnboarding>& type);

  StringValue onboardingElementId;
};

}  // namespace Brumbold::Ui
