#include "engine/pictures/sprite.h"

#include "engine/type/type_builder.h"

namespace engine {

void Sprite::Describe(TypeBuilder<Sprite>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(Sprite, texture_, alphaTexture_, area_, border_, margins_, pivot_, pixelsPerUnit_,
                 packed_);
}
ENGINE_REGISTER_TYPE(Sprite);

glm::vec2 Sprite::GetSize() const {
  return GetArea().Size() + glm::vec2(margins_.x + margins_.z, margins_.y + margins_.w);
}

glm::vec4 Sprite::GetOuterUv() const {
  if (!texture_ || texture_->GetWidth() == 0 || texture_->GetHeight() == 0) {
    return glm::vec4(0);
  }
  const Rectangle area = GetArea();  // In pixels.
  const glm::vec2 size(texture_->GetWidth(), texture_->GetHeight());
  return {area.Min() / size, area.Max() / size};
}

glm::vec4 Sprite::GetInnerUv() const {
  if (!texture_ || texture_->GetWidth() == 0 || texture_->GetHeight() == 0) {
    return glm::vec4(0);
  }
  const glm::vec2 size(texture_->GetWidth(), texture_->GetHeight());
  // The borders are measured from the edges of the original picture. Subtract that picture's
  // transparent margins, because the texture does not contain them.
  const glm::vec4 inset = glm::max(border_ - margins_, glm::vec4(0));
  const glm::vec4 outer = GetOuterUv();
  return {outer.x + inset.x / size.x, outer.y + inset.y / size.y, outer.z - inset.z / size.x,
          outer.w - inset.w / size.y};
}

Rectangle Sprite::GetArea() const {
  // By default, a sprite shows its whole texture.
  const bool isDefault = area_ == Rectangle();
  if (isDefault && texture_) {
    return {0, 0, static_cast<float>(texture_->GetWidth()),
            static_cast<float>(texture_->GetHeight())};
  }
  return area_;
}

}  // namespace engine
