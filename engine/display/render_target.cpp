#include "engine/display/render_target.h"

#include <algorithm>

#include "engine/base/errors.h"

namespace engine {

namespace {

constexpr GLint fineSamples = 4;

GlHandle MakePlane(GLenum form, GLenum attachment, const glm::ivec2& size, int samples) {
  GlHandle plane = GlHandle::MakeRenderbuffer();
  glBindRenderbuffer(GL_RENDERBUFFER, plane.Get());
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, form, size.x, size.y);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, plane.Get());
  return plane;
}

}  // namespace

void RenderTarget::Begin(const glm::ivec2& size) {
  if (size_ != size) {
    Create(size);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, drawn_.Get());
  glViewport(0, 0, size.x, size.y);
}

void RenderTarget::Stretch(const RenderTarget& source, const glm::ivec2& sourceSize,
                           const Rectangle& area) {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, source.drawn_.Get());
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, drawn_.Get());
  const auto copy = [&](GLbitfield part, GLenum filter) {
    glBlitFramebuffer(0, 0, sourceSize.x, sourceSize.y, GLint(area.x), GLint(area.y),
                      GLint(area.MaxX()), GLint(area.MaxY()), part, filter);
  };
  copy(GL_COLOR_BUFFER_BIT, GL_LINEAR);
  copy(GL_DEPTH_BUFFER_BIT, GL_NEAREST);
}

void RenderTarget::Create(const glm::ivec2& size) {
  GLint maximumSamples = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &maximumSamples);
  drawn_ = GlHandle::MakeFramebuffer();
  glBindFramebuffer(GL_FRAMEBUFFER, drawn_.Get());
  const int samples = quality_ == PictureQuality::Fine ? std::min(fineSamples, maximumSamples) : 0;
  drawnColour_ = MakePlane(GL_RGBA8, GL_COLOR_ATTACHMENT0, size, samples);
  drawnDepth_ = MakePlane(GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT, size, samples);
  const GLenum drawnState = glCheckFramebufferStatus(GL_FRAMEBUFFER);
  if (samples > 0) {
    finished_ = GlHandle::MakeFramebuffer();
    glBindFramebuffer(GL_FRAMEBUFFER, finished_.Get());
    finishedColour_ = MakePlane(GL_RGBA8, GL_COLOR_ATTACHMENT0, size, 0);
  }
  if (drawnState != GL_FRAMEBUFFER_COMPLETE ||
      glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
    throw InvalidOperationError("The graphics driver cannot draw pictures of this size.");
  }
  size_ = size;
}

GLuint RenderTarget::Resolve() const {
  if (finished_.Get() == 0) {
    return drawn_.Get();
  }
  glBindFramebuffer(GL_READ_FRAMEBUFFER, drawn_.Get());
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, finished_.Get());
  glBlitFramebuffer(0, 0, size_.x, size_.y, 0, 0, size_.x, size_.y, GL_COLOR_BUFFER_BIT,
                    GL_NEAREST);
  return finished_.Get();
}

std::vector<ByteColour> RenderTarget::ReadPixels() {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, Resolve());
  std::vector<ByteColour> pixels(std::size_t(size_.x) * std::size_t(size_.y));
  glReadPixels(0, 0, size_.x, size_.y, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  return pixels;
}

void RenderTarget::CopyToWindow(const glm::ivec2& windowSize) {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, Resolve());
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glBlitFramebuffer(0, 0, size_.x, size_.y, 0, 0, windowSize.x, windowSize.y, GL_COLOR_BUFFER_BIT,
                    size_ == windowSize ? GL_NEAREST : GL_LINEAR);
}

}  // namespace engine
