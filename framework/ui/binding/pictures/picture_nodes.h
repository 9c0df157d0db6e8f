#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "framework/ui/data/ui_data_storage_node.h"

// Pictures that are more, or less, than one sprite.
namespace Brumbold::Ui {

class UiDataStorageNodeImageSequence final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeImageSequence>& type);

  SpriteArrayValue spriteArray;
  ColourValue colour;
  BooleanValue disabled;
  // Sprites per second, for those that run by themselves.
  FloatValue speed;
  // For those that are led by hand.
  IntegerValue index;
};

class UiDataStorageNodeRawImage : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeRawImage>& type);

  TextureValue texture;
};

class UiDataStorageNodeOutline final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeOutline>& type);

  ColourValue colour;
};

// Properties of the material of a graphic. Those that are not assigned stay as they were authored.
class UiDataStorageNodeMaterial final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeMaterial>& type);

  // The first slot for the material's property of this name; nullptr when there is none.
  template <typename TSlot>
  static TSlot* FindShader(std::vector<TSlot>& slots, std::string_view name) {
    const auto found = std::ranges::find(slots, name, &TSlot::GetShaderName);
    return found != slots.end() ? &*found : nullptr;
  }

  std::vector<ColourShaderValue> colourShaderValue;
  std::vector<FloatShaderValue> floatShaderValue;
};

// Colours of the material of a mesh in the world.
class UiDataStorageNodeMesh final : public UiDataStorageNode {
 public:
  struct ShaderColour {
    static void Describe(engine::TypeBuilder<ShaderColour>& type);

    // The name of the material's property.
    std::string id;
    ColourValue colour;
  };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeMesh>& type);

  // The slots by their properties, good until the list below changes.
  std::map<std::string, ColourValue*> GetShaderColourMap();

  // Each property only once.
  std::vector<ShaderColour> shaderColourList;
};

}  // namespace Brumbold::Ui
