#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace engine {
class Material;
class Mesh;
class MeshRenderer;
class Renderer;
}  // namespace engine

namespace Game {

// What a team member wears and carries. Set by the prefab; any piece may be missing.
struct PlayerOutfit {
  static void Describe(engine::TypeBuilder<PlayerOutfit>& type);

  // The shirt has its own colours. All other clothes of the team get the material.
  void SetUniform(const engine::Ref<engine::Mesh>& shirtMesh,
                  const engine::Ref<engine::Material>& material) const;
  // Shows the clothes and the equipment for fielding or for batting.
  void Update(bool isFielding, bool isCatcher) const;
  void ShowBat(bool show) const { Show(bat, show); }

  engine::Ref<engine::SceneObject> batterHat;
  engine::Ref<engine::SceneObject> fielderCap;
  engine::Ref<engine::SceneObject> catcherCap;
  engine::Ref<engine::SceneObject> bat;
  engine::Ref<engine::SceneObject> glove;
  engine::Ref<engine::MeshRenderer> shirt;
  // The renderers of the other clothes that show the team's colours.
  std::vector<engine::Ref<engine::Renderer>> uniformChanges;

 private:
  static void Show(const engine::Ref<engine::SceneObject>& piece, bool show) {
    if (piece && piece->IsActiveSelf() != show) {
      piece->SetActive(show);
    }
  }
};

}  // namespace Game
