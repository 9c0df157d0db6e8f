#pragma once

#include <string>

#include "framework/ui/data/value_nodes.h"

namespace Template {

// A sprite with a name, which only helps people who edit the data files.
class UiDataStorageNodeNamedSpriteValue final : public Brumbold::Ui::UiDataStorageNodeSpriteValue {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeNamedSpriteValue>& type);

  std::string GetDisplayName(int index, const List& nodeList) const override {
    return UiDataStorageNodeSpriteValue::GetDisplayName(index, nodeList) + " (" + spriteName + ")";
  }

  std::string spriteName;
};

}  // namespace Template
