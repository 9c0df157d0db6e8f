/*
 * Keeps one set of buffers for each mesh and detail level, and draws instances from a buffer that
 * all meshes share. Draw compares version numbers and uploads the mesh only if they differ.
 * SetInstances has to come before the Draw calls that use its data, since `firstInstance` counts
 * from the start of that buffer. Temporary triangles go through a separate Copy with no version,
 * so each SetTemporaryTriangles replaces the previous ones.
 */
#include "engine/display/mesh_store.h"

#include <cstddef>

namespace engine {

namespace {

// Attribute locations in the world shaders. A matrix takes four locations.
constexpr GLuint matrixAttribute = 4;
constexpr GLuint tintAttribute = 8;

const void* AsOffset(std::size_t bytes) {
  return reinterpret_cast<const void*>(bytes);
}

}  // namespace

MeshStore::Copy::Copy()
    : vertexArray(GlHandle::MakeVertexArray()),
      vertices(GlHandle::MakeBuffer()),
      indices(GlHandle::MakeBuffer()) {
  glBindVertexArray(vertexArray.Get());
  glBindBuffer(GL_ARRAY_BUFFER, vertices.Get());
  // The vertex array records this binding, so it must already be bound here. Binding the vertex
  // array later then also selects the index buffer.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices.Get());
  // `location` is the attribute's number in the vertex shader.
  const auto addAttribute = [](GLuint location, GLint count, GLenum type, std::size_t offset) {
    // Turns the bytes of a colour into numbers from 0 to 1.
    const GLboolean normalises = type == GL_UNSIGNED_BYTE ? GL_TRUE : GL_FALSE;
    glEnableVertexAttribArray(location);
    glVertexAttribPointer(location, count, type, normalises, sizeof(MeshVertex), AsOffset(offset));
  };
  addAttribute(0, 3, GL_FLOAT, offsetof(MeshVertex, position));
  addAttribute(1, 3, GL_FLOAT, offsetof(MeshVertex, normal));
  addAttribute(2, 2, GL_FLOAT, offsetof(MeshVertex, uv));
  addAttribute(3, 4, GL_UNSIGNED_BYTE, offsetof(MeshVertex, colour));
}

void MeshStore::Copy::Upload(std::span<const MeshVertex> newVertices,
                             std::span<const std::uint32_t> newIndices, GLenum usage) const {
  // This also brings back the index buffer for the upload below. The vertex array doesn't remember
  // the GL_ARRAY_BUFFER binding, so that one is set separately.
  glBindVertexArray(vertexArray.Get());
  glBindBuffer(GL_ARRAY_BUFFER, vertices.Get());
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(newVertices.size_bytes()), newVertices.data(), usage);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(newIndices.size_bytes()), newIndices.data(),
               usage);
}

MeshStore::MeshStore() : instances_(GlHandle::MakeBuffer()) {
}

void MeshStore::SetInstances(std::span<const MeshInstance> instances) {
  glBindBuffer(GL_ARRAY_BUFFER, instances_.Get());
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(instances.size_bytes()), instances.data(),
               GL_STREAM_DRAW);
}

void MeshStore::Draw(const Ref<Mesh>& mesh, MeshDetail detail, std::size_t firstInstance,
                     std::size_t instanceCount) {
  // The first drawing of a mesh creates its entry here, with version -1, so that any other version
  // number leads to an upload.
  Copy& copy = copies_[static_cast<std::size_t>(detail)][mesh];
  if (copy.version != mesh->GetVersion()) {
    const MeshTriangles& triangles = mesh->GetTriangles(detail);
    copy.Upload(triangles.vertices, triangles.indices, GL_STATIC_DRAW);
    copy.version = mesh->GetVersion();
    copy.indexCount = static_cast<GLsizei>(triangles.indices.size());
  }
  glBindVertexArray(copy.vertexArray.Get());
  // Must follow the upload, which binds the mesh's own vertex buffer: glVertexAttribPointer takes
  // its data from whichever buffer is bound when it is called.
  glBindBuffer(GL_ARRAY_BUFFER, instances_.Get());
  // A MeshInstance consists of five vectors: the four columns of the matrix, and the tint.
  for (GLuint part = 0; part < 5; ++part) {
    const GLuint place = part < 4 ? matrixAttribute + part : tintAttribute;
    glEnableVertexAttribArray(place);
    // The draw call below has no parameter for the first instance, so the offset selects it. An
    // instance takes 80 bytes, so for instance 10 the tint (part 4) starts at 10 * 80 + 4 * 16 =
    // 864.
    glVertexAttribPointer(
        place, 4, GL_FLOAT, GL_FALSE, sizeof(MeshInstance),
        AsOffset(firstInstance * sizeof(MeshInstance) + part * sizeof(glm::vec4)));
    // Advance once for each instance instead of for each vertex.
    glVertexAttribDivisor(place, 1);
  }
  glDrawElementsInstanced(GL_TRIANGLES, copy.indexCount, GL_UNSIGNED_INT, nullptr,
                          static_cast<GLsizei>(instanceCount));
}

void MeshStore::SetTemporaryTriangles(std::span<const MeshVertex> vertices,
                                      std::span<const std::uint32_t> indices) {
  temporary_.Upload(vertices, indices, GL_STREAM_DRAW);
  // These triangles aren't instances of a mesh, so give all of their vertices an identity matrix
  // and the colour white.
  for (GLuint column = 0; column < 4; ++column) {
    glm::vec4 unit(0);
    unit[static_cast<int>(column)] = 1;
    // Sets the constant value that a vertex shader input has while its array is disabled. The
    // vertex array of `temporary_` enables only locations 0 to 3, so these values apply to it.
    glVertexAttrib4f(matrixAttribute + column, unit.x, unit.y, unit.z, unit.w);
  }
  glVertexAttrib4f(tintAttribute, 1, 1, 1, 1);
}

void MeshStore::DrawTemporaryTriangles(std::size_t firstIndex, std::size_t indexCount) const {
  glBindVertexArray(temporary_.vertexArray.Get());
  // The offset is in bytes: starting at index 6 means skipping 24 bytes.
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indexCount), GL_UNSIGNED_INT,
                 AsOffset(firstIndex * sizeof(std::uint32_t)));
}

void MeshStore::FreeDestroyed() {
  for (auto& copies : copies_) {
    // A Ref to a destroyed mesh tests as false. Erasing the entry destroys its Copy, whose handles
    // delete the vertex array and both buffers.
    std::erase_if(copies, [](const auto& entry) { return !entry.first; });
  }
}

}  // namespace engine
