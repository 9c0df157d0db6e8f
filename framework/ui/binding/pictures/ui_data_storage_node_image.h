#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// A sprite, and how it is drawn.
class UiDataStorageNodeImage : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeImage>& type);

  SpriteValue sprite;
  ColourValue colour;
  BooleanValue disabled;
  MaterialValue material;
  // From 0 to 1.
  FloatValue fillAmount;
};

}  // namespace Brumbold::Ui
