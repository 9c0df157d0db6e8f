#pragma once

#include <string>

#include "framework/ui/binding/latest_load.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"

namespace Brumbold::Ui {

// Its sprite is loaded by the name of the SpriteReference that holds it.
class UiDataStorageNodeImageReference final : public UiDataStorageNodeImage {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeImageReference>& type);

  // The previous sprite stays until the new one is there. A load that fails takes back both the
  // name and the sprite.
  void SetReference(const std::string& name);
  void Unset();

  void OnShutdown() override;

  // Read it here, set it above.
  StringValue imageReference;

 private:
  LatestLoad load_;
};

}  // namespace Brumbold::Ui
