/*
 * Looks up the locations of two light uniforms once, on construction, and writes both colours in
 * each Set.
 */
#include "engine/display/light_uniforms.h"

namespace engine {

namespace {

glm::vec3 GetRgb(const Colour& colour) {
  return {colour.red, colour.green, colour.blue};
}

}  // namespace

LightUniforms::LightUniforms(const ShaderProgram& shader)
    : sunColour_(shader.Find("sunColour")), ambient_(shader.Find("ambient")) {
}

void LightUniforms::Set(const LightSettings& light) const {
  // The intensity scales only the sun's colour, not the ambient one.
  SetUniform(sunColour_, GetRgb(light.colour) * light.intensity);
  SetUniform(ambient_, GetRgb(light.ambient));
}

}  // namespace engine
