#pragma once

#include <array>
#include <glm/mat4x4.hpp>
#include <glm/vec4.hpp>
#include <span>
#include <unordered_map>

#include "engine/display/gl_handle.h"
#include "engine/world/mesh.h"

namespace engine {

// The place and the colour of one copy of a mesh.
struct MeshInstance {
  glm::mat4 toWorld{1};
  glm::vec4 colour{1};

  bool operator==(const MeshInstance&) const = default;
};

// Keeps meshes on the graphics card. Uploads a mesh when it is first drawn, and again after it has
// changed.
class MeshStore {
 public:
  MeshStore();

  // Uploads the instances that the following calls of Draw refer to.
  void SetInstances(std::span<const MeshInstance> instances);
  void Draw(const Ref<Mesh>& mesh, MeshDetail detail, std::size_t firstInstance,
            std::size_t instanceCount);

  // Uploads the triangles that the following calls of DrawTemporaryTriangles draw. Their positions
  // are in world space.
  void SetTemporaryTriangles(std::span<const MeshVertex> vertices,
                             std::span<const std::uint32_t> indices);
  void DrawTemporaryTriangles(std::size_t firstIndex, std::size_t indexCount) const;

  // Frees the graphics memory of destroyed meshes. Call this once a frame.
  void FreeDestroyed();

 private:
  struct Copy {
    Copy();
    void Upload(std::span<const MeshVertex> vertices, std::span<const std::uint32_t> indices,
                GLenum usage) const;

    GlHandle vertexArray;
    GlHandle vertices;
    GlHandle indices;
    int version = -1;
    GLsizei indexCount = 0;
  };

  // One map for each MeshDetail.
  std::array<std::unordered_map<Ref<Mesh>, Copy>, 2> copies_;
  Copy temporary_;
  GlHandle instances_;
};

}  // namespace engine
