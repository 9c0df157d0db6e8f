#pragma once

#include <optional>

#include "engine/base/event.h"
#include "engine/fonts/text_layout.h"
#include "engine/fonts/ui_mesh.h"
#include "engine/world/renderer.h"

namespace engine {

// The triangles of one text of the scene, in the space of its object. Whoever draws the text keeps
// one for it; the texture, and the material of texts without one, are those of the GlyphAtlas.
class TextMesh {
 public:
  TextMesh() = default;
  TextMesh(const TextMesh&) = delete;
  TextMesh& operator=(const TextMesh&) = delete;

  // Brings the mesh up to date. Answers whether it has changed.
  bool Update(const TextRenderer& text);
  const UiMesh& GetMesh() const { return mesh_; }

 private:
  // What the mesh was made from.
  struct Source {
    std::string text;
    Ref<Font> font;
    float fontSize = 0;
    glm::vec2 room{0};
    TextAnchor anchor = TextAnchor::MiddleCenter;
    bool richText = false;
    Colour colour;
  };

  std::optional<Source> source_;
  TextLayout layout_;
  UiMesh mesh_;
  Subscription glyphsMoved_;
};

}  // namespace engine
