#pragma once

#include <glm/vec4.hpp>
#include <string>
#include <vector>

#include "engine/fonts/font.h"
#include "engine/fonts/text_anchor.h"
#include "engine/maths/colour.h"
#include "engine/pictures/material.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/component.h"
#include "engine/world/mesh.h"

namespace engine {

// Draws its object into the scene.
class Renderer : public Component {
 public:
  static void Describe(TypeBuilder<Renderer>& type);

  // A copy of the shared material for this renderer alone, made when it is first asked for and gone
  // with the renderer. Empty without a shared one.
  const Ref<Material>& GetOwnMaterial();
  // What the renderer draws with, without making a copy.
  const Ref<Material>& GetMaterial() const { return ownMaterial_ ? ownMaterial_ : sharedMaterial_; }
  // Ends the renderer's own copy.
  void SetMaterial(const Ref<Material>& material);

  // What it fills in the world, as far as that is known without drawing; else its object's place.
  virtual Bounds GetBounds() const;
  // Whether any active camera shows it, others being in front or not.
  bool IsOnScreen() const;

  // All that are active, in no order.
  static const std::vector<Renderer*>& GetAllActive();

  // A derived class calls these from its own hooks of the same name.
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

  // Within one camera, see-through things with a lower number are drawn first, whatever their
  // distance.
  int sortingOrder = 0;

 private:
  Ref<Material> sharedMaterial_;
  Ref<Material> ownMaterial_;
  // Where it is among the active ones.
  std::size_t activeIndex_ = 0;
};

class MeshRenderer final : public Renderer {
 public:
  static void Describe(TypeBuilder<MeshRenderer>& type);

  // The mesh, else the simple shape.
  Ref<Mesh> GetShownMesh() const { return mesh ? mesh : Mesh::GetShape(shape); }
  Bounds GetBounds() const override;

  Ref<Mesh> mesh;
  MeshShape shape = MeshShape::None;
  // On top of the material's, so that many can share one.
  Colour colour = white;
  bool castsShadow = true;
  // The baked light map that lights the mesh; -1 for none.
  int lightmapIndex = -1;
  // The mesh's area in the light map: the scale on both axes, then the offset.
  glm::vec4 lightmapScaleOffset{1, 1, 0, 0};
};

class SpriteRenderer final : public Renderer {
 public:
  static void Describe(TypeBuilder<SpriteRenderer>& type);

  Bounds GetBounds() const override;

  // Of its own size in the world, around its pivot.
  Ref<Sprite> sprite;
  Colour colour = white;
  bool flipX = false;
};

// A text that stands among the objects of the scene.
class TextRenderer final : public Renderer {
 public:
  static void Describe(TypeBuilder<TextRenderer>& type);

  std::string text;
  Colour colour = white;
  // Empty for the default font.
  Ref<Font> font;
  // In the units of the scene.
  float fontSize = 1;
  // Breadth and height of a board, say: a longer text breaks into lines, and gets smaller until it
  // fits. 0 stands for no limit.
  glm::vec2 room{0};
  // Which point of the text is at the object's place.
  TextAnchor anchor = TextAnchor::MiddleCenter;
  bool richText = true;
};

}  // namespace engine
