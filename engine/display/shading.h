#pragma once

namespace engine {

// A function for fragment shaders: a picture's colour, whose alpha may stand in a picture of its
// own. Textures keep their colours weighted by the alpha.
inline constexpr const char* pictureShading = R"(
vec4 ReadPicture(sampler2D picture, sampler2D alphaPicture, vec2 uv) {
  vec4 pixel = texture(picture, uv);
  return vec4(pixel.rgb / max(pixel.a, 0.002), pixel.a * texture(alphaPicture, uv).r);
}
)";

// A function for fragment shaders: the light on a surface of which the sky and the sun reach these
// shares. Bright light grows ever slower, so that white things keep their shapes.
inline constexpr const char* lightShading = R"(
uniform vec3 sunColour;
uniform vec3 ambient;
vec3 MixLight(float sky, float sun) {
  vec3 light = ambient * sky + sunColour * sun;
  vec3 bright = max(light - 0.9, 0);
  return light - bright + bright / (1 + 4 * bright);
}
)";

// A function for fragment shaders that draw text. The picture's alpha holds distances to the
// letters' edges, 0.5 on the edge itself; its smaller copies would round the corners off. Its
// colours are white but for pictures within the text.
inline constexpr const char* textShading = R"(
vec4 ShadeText(sampler2D picture, vec2 uv, vec4 face, float outlineWidth, vec4 outline) {
  vec4 pixel = textureLod(picture, uv, 0);
  float inside = pixel.a - 0.5;
  float blur = max(length(vec2(dFdx(inside), dFdy(inside))), 0.0001);
  // Textures keep their colours weighted by the alpha.
  face.rgb *= pixel.rgb / max(pixel.a, 0.002);
  float wholeCover = clamp((inside + outlineWidth) / blur + 0.5, 0, 1);
  float faceCover = clamp(inside / blur + 0.5, 0, 1);
  vec4 seen = outlineWidth > 0 ? mix(vec4(outline.rgb, outline.a * face.a), face, faceCover) : face;
  return vec4(seen.rgb, seen.a * wholeCover);
}
)";

}  // namespace engine
