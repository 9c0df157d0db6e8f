#pragma once

#include <array>
#include <glm/mat4x4.hpp>
#include <glm/vec4.hpp>
#include <span>
#include <unordered_map>

#include "engine/display/gl_handle.h"
#include "engine/world/mesh.h"

namespace engine {

// One copy of a mesh in the world.
struct MeshInstance {
  glm::mat4 toWorld{1};
  glm::vec4 colour{1};

  bool operator==(const MeshInstance&) const = default;
};

// The graphics card's copies of meshes: made when one is first drawn, renewed after it has changed,
// and gone with it.
class MeshStore {
 public:
  MeshStore();

  // Takes over the instances for the draws that follow.
  void SetInstances(std::span<const MeshInstance> instances);
  void Draw(const Ref<Mesh>& mesh, MeshDetail detail, std::size_t firstInstance,
            std::size_t instanceCount);

  // Triangles that are used only once, in the world's own space.
  void SetLoose(std::span<const MeshVertex> vertices, std::span<const std::uint32_t> indices);
  void DrawLoose(std::size_t firstIndex, std::size_t indexCount) const;

  // Frees the copies of meshes that were destroyed. Once a frame.
  void ForgetDestroyed();

 private:
  struct Copy {
    Copy();
    void Upload(std::span<const MeshVertex> vertices, std::span<const std::uint32_t> indices,
                GLenum usage) const;

    GlHandle layout;
    GlHandle vertices;
    GlHandle indices;
    int version = -1;
    GLsizei indexCount = 0;
  };

  // By the detail.
  std::array<std::unordered_map<Ref<Mesh>, Copy>, 2> copies_;
  Copy loose_;
  GlHandle instances_;
};

}  // namespace engine
