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

// The base of all components that draw something in the world.
class Renderer : public Component {
 public:
  static void Describe(TypeBuilder<Renderer>& type);

  // Returns this renderer's own copy of the shared material. The copy is created by the first call
  // and destroyed with the renderer. Empty if there is no shared material.
  const Ref<Material>& GetOwnMaterial();
  // The material that the renderer draws with. Does not make a copy.
  const Ref<Material>& GetMaterial() const { return ownMaterial_ ? ownMaterial_ : sharedMaterial_; }
  // Sets the shared material and destroys the renderer's own copy.
  void SetMaterial(const Ref<Material>& material);

  // Returns the space that the object fills in the world, or only its position if the size is not
  // known before it is drawn.
  virtual Bounds GetBounds() const;

  // Returns all active renderers in no particular order.
  static const std::vector<Renderer*>& GetAllActive();

  // An override must call the base class's method.
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

  // Each camera draws transparent objects with a lower number first, even if they are closer to the
  // camera than others.
  int sortingOrder = 0;

 private:
  Ref<Material> sharedMaterial_;
  Ref<Material> ownMaterial_;
  // The index in the list of active renderers.
  std::size_t activeIndex_ = 0;
};

class MeshRenderer final : public Renderer {
 public:
  static void Describe(TypeBuilder<MeshRenderer>& type);

  // Returns the mesh, or the simple shape if there is none.
  Ref<Mesh> GetShownMesh() const { return mesh ? mesh : Mesh::GetShape(shape); }
  Bounds GetBounds() const override;

  Ref<Mesh> mesh;
  MeshShape shape = MeshShape::None;
  // Multiplied with the material's colour, so that renderers with different colours can share a
  // material.
  Colour colour = white;
  bool castsShadow = true;
  // The index of the mesh's baked light map; -1 for none. Only stored, because the engine doesn't
  // draw light maps.
  int lightmapIndex = -1;
  // The mesh's area in the light map: the scale on both axes, then the offset.
  glm::vec4 lightmapScaleOffset{1, 1, 0, 0};
};

class SpriteRenderer final : public Renderer {
 public:
  static void Describe(TypeBuilder<SpriteRenderer>& type);

  Bounds GetBounds() const override;

  // Shown at its natural size, with its pivot at the object's position.
  Ref<Sprite> sprite;
  Colour colour = white;
  bool flipX = false;
};

// A text in the world instead of on a canvas.
class TextRenderer final : public Renderer {
 public:
  static void Describe(TypeBuilder<TextRenderer>& type);

  std::string text;
  Colour colour = white;
  // If empty, the default font is used.
  Ref<Font> font;
  // In world units.
  float fontSize = 1;
  // The width and height that the text must fit into, for example on a sign. A longer text is
  // wrapped and gets smaller. 0 means no limit.
  glm::vec2 room{0};
  // Which point of the text is at the object's position.
  TextAnchor anchor = TextAnchor::MiddleCenter;
  bool richText = true;
};

}  // namespace engine
