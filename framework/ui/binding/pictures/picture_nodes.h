#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "framework/ui/data/ui_data_storage_node.h"

// Data nodes through which the game controls image sequences, textures, outlines and materials.
namespace Brumbold::Ui {

class UiDataStorageNodeImageSequence final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeImageSequence>& type);

  SpriteArrayValue spriteArray;
  ColourValue colour;
  BooleanValue disabled;
  // The speed of the animation in sprites per second. Only used by UiImageSequencePopulator.
  FloatValue speed;
  // The index of the sprite to show. Only used by UiManualImageSequencePopulator.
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

// Values for properties of a graphic's material. Properties without a value stay unchanged.
class UiDataStorageNodeMaterial final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeMaterial>& type);

  // Returns the slot with the value of the material property `name`, or nullptr if there is none.
  template <typename TSlot>
  static TSlot* FindShader(std::vector<TSlot>& slots, std::string_view name) {
    const auto found = std::ranges::find(slots, name, &TSlot::GetShaderName);
    return found != slots.end() ? &*found : nullptr;
  }

  std::vector<ColourShaderValue> colourShaderValue;
  std::vector<FloatShaderValue> floatShaderValue;
};

// Colours in the material of a 3D mesh.
class UiDataStorageNodeMesh final : public UiDataStorageNode {
 public:
  struct ShaderColour {
    static void Describe(engine::TypeBuilder<ShaderColour>& type);

    // The name of the material's property.
    std::string id;
    ColourValue colour;
  };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeMesh>& type);

  // Maps the name of each property to its colour. The pointers are valid until shaderColourList
  // changes.
  std::map<std::string, ColourValue*> GetShaderColourMap();

  // Must not contain a property twice.
  std::vector<ShaderColour> shaderColourList;
};

}  // namespace Brumbold::Ui
