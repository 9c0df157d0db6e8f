#pragma once

#include <optional>

#include "engine/base/event.h"
#include "engine/fonts/text_layout.h"
#include "engine/fonts/ui_mesh.h"
#include "engine/world/renderer.h"

namespace engine {

// The triangles of a TextRenderer's text, in the local space of its scene object. The code that
// draws the texts keeps a TextMesh for each of them. The texture comes from the GlyphAtlas.
class TextMesh {
 public:
  TextMesh() = default;
  TextMesh(const TextMesh&) = delete;
  TextMesh& operator=(const TextMesh&) = delete;

  // Updates the mesh. Returns whether it has changed.
  bool Update(const TextRenderer& text);
  const UiMesh& GetMesh() const { return mesh_; }

 private:
  // The settings from which the mesh was built.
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
