/*
 * Gives each OpenGL object one owner, which deletes it on destruction. The factories generate a
 * name and pair it with the matching delete function, so the destructor needn't know the kind of
 * object. The name 0 stands for owning nothing: default-constructed and moved-from handles have
 * it, and the destructor then skips the release.
 */
#pragma once

#include <epoxy/gl.h>

#include <utility>

namespace engine {

// Owns an OpenGL object. The context in which the object was created must still be current when the
// handle is destroyed.
class GlHandle {
 public:
  using Release = void (*)(GLuint name);

  GlHandle() = default;
  GlHandle(GLuint name, Release release) : name_(name), release_(release) {}
  GlHandle(GlHandle&& other) noexcept
      : name_(std::exchange(other.name_, 0)), release_(other.release_) {}
  GlHandle& operator=(GlHandle&& other) noexcept {
    // Nothing is deleted here. The object that this handle owned passes to `other` and is released
    // when `other` is destroyed, which for a temporary is at the end of the statement.
    std::swap(name_, other.name_);
    std::swap(release_, other.release_);
    return *this;
  }
  ~GlHandle() {
    if (name_ != 0) {
      release_(name_);
    }
  }

  GLuint Get() const { return name_; }

  static GlHandle MakeBuffer() {
    GLuint name = 0;
    glGenBuffers(1, &name);
    return {name, [](GLuint old) { glDeleteBuffers(1, &old); }};
  }
  static GlHandle MakeVertexArray() {
    GLuint name = 0;
    glGenVertexArrays(1, &name);
    return {name, [](GLuint old) { glDeleteVertexArrays(1, &old); }};
  }
  static GlHandle MakeTexture() {
    GLuint name = 0;
    glGenTextures(1, &name);
    return {name, [](GLuint old) { glDeleteTextures(1, &old); }};
  }
  static GlHandle MakeFramebuffer() {
    GLuint name = 0;
    glGenFramebuffers(1, &name);
    return {name, [](GLuint old) { glDeleteFramebuffers(1, &old); }};
  }
  static GlHandle MakeRenderbuffer() {
    GLuint name = 0;
    glGenRenderbuffers(1, &name);
    return {name, [](GLuint old) { glDeleteRenderbuffers(1, &old); }};
  }

 private:
  GLuint name_ = 0;
  Release release_ = nullptr;
};

}  // namespace engine
