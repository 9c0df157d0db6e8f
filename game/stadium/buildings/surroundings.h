#pragma once

#include <cstddef>
#include <vector>

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/world/renderer.h"

namespace Game {

// Gives the town around the stadium a different look in each world. All worlds share one scene,
// which contains the meshes of the first town. In the other worlds, this component replaces them
// with the meshes of another town.
class Surroundings final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Surroundings>& type);

  struct Town {
    static void Describe(engine::TypeBuilder<Town>& type);

    std::vector<engine::Ref<engine::Mesh>> meshes;
  };

  void OnStart() override;

 private:
  struct ReplaceableMesh {
    engine::Ref<engine::MeshRenderer> renderer;
    // The position of this mesh, and of those that replace it, in Town::meshes.
    std::size_t meshIndex;
  };

  void ShowTown(int world) const;

  std::vector<Town> towns_;

  std::vector<ReplaceableMesh> replaceableMeshes_;
  engine::Subscription worldChanges_;
};

}  // namespace Game
