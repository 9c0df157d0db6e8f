/*
 * Creates textures for cameras to draw into and supplies a plain renderer that refills a target
 * with one colour and keeps its size.
 */
#include "engine/world/render_texture.h"

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "engine/world/camera.h"

namespace engine {

ENGINE_REGISTER_TYPE(RenderTexture);

Ref<RenderTexture> RenderTexture::Create(int width, int height) {
  if (width < 1 || height < 1) {
    throw ArgumentError("A render texture must be at least 1 x 1 pixels.");
  }
  const Ref<RenderTexture> texture = CreateDataAsset<RenderTexture>();
  // Each side is widened before the multiplication, so that the product can't overflow an int.
  texture->SetPixels(
      width, height,
      std::vector<ByteColour>(std::size_t(width) * std::size_t(height), ToBytes(transparent)));
  return texture;
}

void TextureRenderer::Render(const Camera& camera, RenderTexture& target) {
  target.SetPixels(target.GetWidth(), target.GetHeight(),
                   std::vector<ByteColour>(target.GetPixels().size(), ToBytes(camera.clearColour)));
}

}  // namespace engine
