#pragma once

#include <glm/vec2.hpp>

#include "engine/ui/graphic.h"

namespace engine {

// Draws the graphic on the same object a second time, behind the original and in one colour.
class Shadow : public MeshEffect {
 public:
  static void Describe(TypeBuilder<Shadow>& type);

  const Colour& GetEffectColour() const { return effectColour_; }
  void SetEffectColour(const Colour& colour) { Change(effectColour_, colour); }
  const glm::vec2& GetEffectDistance() const { return effectDistance_; }
  void SetEffectDistance(const glm::vec2& distance) { Change(effectDistance_, distance); }

  void ModifyMesh(UiMesh& mesh) override;

  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  // Adds copies of the whole mesh, which are drawn behind the original. The first copy is the
  // furthest back.
  void AddCopies(UiMesh& mesh, std::initializer_list<glm::vec2> offsets) const;

 private:
  template <typename Value>
  void Change(Value& member, const Value& value) {
    if (member != value) {
      member = value;
      MarkGraphicDirty();
    }
  }
  void MarkGraphicDirty() const;

  Colour effectColour_{0, 0, 0, 0.5f};
  glm::vec2 effectDistance_{1, -1};
  // Whether the shadow fades together with the graphic.
  bool useGraphicAlpha_ = true;
};

// Draws four shadows, one towards each corner, which together look like an outline.
class Outline : public Shadow {
 public:
  static void Describe(TypeBuilder<Outline>& type);

  void ModifyMesh(UiMesh& mesh) override;
};

}  // namespace engine
