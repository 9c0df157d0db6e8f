#pragma once

#include <string>

#include "framework/ui/binding/latest_load.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"

namespace Brumbold::Ui {

// An image whose sprite is loaded by name. The name is that of a prefab with a SpriteReference
// component, which contains the sprite.
class UiDataStorageNodeImageReference final : public UiDataStorageNodeImage {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeImageReference>& type);

  // Loads the sprite. The previous sprite stays until the new one has loaded. If loading fails,
  // both the name and the sprite are unset.
  void SetReference(const std::string& name);
  void Unset();

  void OnShutdown() override;

  // Read-only: call SetReference to change it.
  StringValue imageReference;

 private:
  void LoadSprite(const std::string& name);

  LatestLoad load_;
};

}  // namespace Brumbold::Ui
