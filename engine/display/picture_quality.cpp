#include "engine/display/picture_quality.h"

#include <epoxy/gl.h>

#include <string_view>

namespace engine {

PictureQuality ChooseQualityForDriver() {
  const GLubyte* const name = glGetString(GL_RENDERER);
  const std::string_view renderer = name != nullptr ? reinterpret_cast<const char*>(name) : "";
  // These drivers draw with the processor, which is slow.
  for (const std::string_view software : {"llvmpipe", "softpipe", "SwiftShader", "Software"}) {
    if (renderer.find(software) != std::string_view::npos) {
      return PictureQuality::Fast;
    }
  }
  return PictureQuality::Fine;
}

}  // namespace engine
