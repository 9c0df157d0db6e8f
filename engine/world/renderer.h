#pragma once

#include <glm/vec4.hpp>
#include <string>

#include "engine/maths/colour.h"
#include "engine/scene/component.h"
#include "engine/ui/font.h"
#include "engine/ui/text_anchor.h"
#include "engine/world/material.h"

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

  void OnDestroyed() override;

 private:
  Ref<Material> sharedMaterial_;
  Ref<Material> ownMaterial_;
};

class MeshRenderer final : public Renderer {
 public:
  static void Describe(TypeBuilder<MeshRenderer>& type);

  // The baked light map that lights the mesh; -1 for none.
  int lightmapIndex = -1;
  // The mesh's area in the light map: the scale on both axes, then the offset.
  glm::vec4 lightmapScaleOffset{1, 1, 0, 0};
};

class SpriteRenderer final : public Renderer {
 public:
  static void Describe(TypeBuilder<SpriteRenderer>& type);

  Colour colour = white;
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
  // Which point of the text is at the object's place.
  TextAnchor anchor = TextAnchor::MiddleCenter;
  bool richText = true;
};

}  // namespace engine
