#pragma once

namespace engine {

// A function for fragment shaders that reads a texture. The alpha channel may be in a separate
// texture. Textures have premultiplied alpha, so the colour is divided by the alpha.
inline constexpr const char* pictureShading = R"(
vec4 ReadPicture(sampler2D picture, sampler2D alphaPicture, vec2 uv) {
  vec4 pixel = texture(picture, uv);
  return vec4(pixel.rgb / max(pixel.a, 0.002), pixel.a * texture(alphaPicture, uv).r);
}
)";

// A function for fragment shaders that returns the light on a surface. `sky` and `sun` tell how
// much of the sky's and the sun's light reaches the surface, from 0 to 1.
inline constexpr const char* lightShading = R"(
uniform vec3 sunColour;
uniform vec3 ambient;
vec3 MixLight(float sky, float sun) {
  vec3 light = ambient * sky + sunColour * sun;
  // Compress bright light, so that white things don't lose their shading.
  vec3 bright = max(light - 0.9, 0);
  return light - bright + bright / (1 + 4 * bright);
}
)";

// A function for fragment shaders that draw text. The texture's alpha is a signed distance field,
// with 0.5 at the edges of the letters.
inline constexpr const char* textShading = R"(
vec4 ShadeText(sampler2D picture, vec2 uv, vec4 face, float outlineWidth, vec4 outline) {
  // Don't use mipmaps, because they would round off the corners of the letters.
  vec4 pixel = textureLod(picture, uv, 0);
  float inside = pixel.a - 0.5;
  float blur = max(length(vec2(dFdx(inside), dFdy(inside))), 0.0001);
  // The texture is white, except for sprites within the text. Divide by the alpha, because the
  // colours are premultiplied with it.
  face.rgb *= pixel.rgb / max(pixel.a, 0.002);
  float wholeCover = clamp((inside + outlineWidth) / blur + 0.5, 0, 1);
  float faceCover = clamp(inside / blur + 0.5, 0, 1);
  vec4 seen = outlineWidth > 0 ? mix(vec4(outline.rgb, outline.a * face.a), face, faceCover) : face;
  return vec4(seen.rgb, seen.a * wholeCover);
}
)";

}  // namespace engine
