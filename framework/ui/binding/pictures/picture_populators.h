/*
 * Declares four components that bring values from data nodes to pictures and meshes. The template
 * argument of each base class names the type of node it reads, and each class holds a reference to
 * the engine object it works on. All of them override Setup and Refresh; the material populator
 * also overrides Shutdown, as it is the one that works with its own copy of an engine object.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/shadow.h"
#include "engine/world/renderer.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/pictures/picture_nodes.h"

namespace Brumbold::Ui {

class UiRawImagePopulator final : public BoundPopulator<UiDataStorageNodeRawImage> {
 public:
  static void Describe(engine::TypeBuilder<UiRawImagePopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  engine::Ref<engine::RawImage> rawImage_;
  TextureValue texture_;
};

class UiOutlinePopulator final : public BoundPopulator<UiDataStorageNodeOutline> {
 public:
  static void Describe(engine::TypeBuilder<UiOutlinePopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  engine::Ref<engine::Outline> outline_;
  ColourValue colorValue_;
};

// Sets properties of a graphic's material. Gives the graphic its own copy of the material, so that
// other graphics with the same material don't change.
class UIMaterialPopulator final : public BoundPopulator<UiDataStorageNodeMaterial> {
 public:
  static void Describe(engine::TypeBuilder<UIMaterialPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;
  void Shutdown() override;

 private:
  engine::Ref<engine::Graphic> graphics_;
  engine::Ref<engine::Material> material_;
};

class Ui3dMeshPopulator final : public BoundPopulator<UiDataStorageNodeMesh> {
 public:
  static void Describe(engine::TypeBuilder<Ui3dMeshPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  // Pairs an id with its own bound colour, so that one mesh renderer can have several colours that
  // change independently.
  struct ShaderColour {
    std::string id;
    ColourValue colour;
  };

  engine::Ref<engine::MeshRenderer> meshRenderer_;
  std::vector<ShaderColour> shaderColours_;
};

}  // namespace Brumbold::Ui
