#include "framework/ui/widgets/brumbold_image.h"

#include <algorithm>

#include "engine/base/logger.h"
#include "engine/maths/interpolation.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "engine/ui/screen_points.h"

namespace Brumbold::Ui {

using engine::FillMethod;
using engine::ImageType;
using engine::Ref;
using engine::Sprite;
using engine::SpriteMeshSettings;

void BrumboldImage::Describe(engine::TypeBuilder<BrumboldImage>& type) {
  type.Base<Graphic>();
  type.Base<ILayoutElement>();
  // The properties have the same names as those of engine::Image. Older panels use the former
  // names.
  type.Property("sprite", &BrumboldImage::GetSprite, &BrumboldImage::SetSprite)
      .FormerName("m_Sprite");
  const auto add = [&type]<typename Value>(const char* name, Value BrumboldImage::*member) {
    return type.Property(
        name, [member](const BrumboldImage& image) { return image.*member; },
        [member](BrumboldImage& image, const Value& value) {
          image.ChangeSetting(image.*member, value);
        });
  };
  const auto addSetting = [&type]<typename Value>(const char* name,
                                                  Value SpriteMeshSettings::*setting) {
    return type.Property(
        name, [setting](const BrumboldImage& image) { return image.settings_.*setting; },
        [setting](BrumboldImage& image, const Value& value) {
          image.ChangeSetting(image.settings_.*setting, value);
        });
  };
  add("alpha", &BrumboldImage::alphaFactor_);
  addSetting("imageType", &SpriteMeshSettings::type).FormerName("m_Type");
  addSetting("preserveAspect", &SpriteMeshSettings::preserveAspect).FormerName("m_PreserveAspect");
  addSetting("fillCentre", &SpriteMeshSettings::fillCentre).FormerName("m_FillCenter");
  addSetting("fillMethod", &SpriteMeshSettings::fillMethod).FormerName("m_FillMethod");
  type.Property("fillAmount", &BrumboldImage::GetFillAmount, &BrumboldImage::SetFillAmount)
      .FormerName("m_FillAmount");
  addSetting("fillClockwise", &SpriteMeshSettings::fillClockwise).FormerName("m_FillClockwise");
  addSetting("fillOrigin", &SpriteMeshSettings::fillOrigin).FormerName("m_FillOrigin");
  add("autoPixelsPerUnit", &BrumboldImage::autoPixelsPerUnit_).FormerName("m_AutoPixelsPerUnit");
  add("pixelScale", &BrumboldImage::pixelScale_);
  add("spritePixelScale", &BrumboldImage::spritePixelScale_);
  add("alphaHitTestMinimumThreshold", &BrumboldImage::alphaHitTestMinimumThreshold_)
      .FormerName("m_AlphaHitTestMinimumThreshold");
}
ENGINE_REGISTER_TYPE(BrumboldImage);

void BrumboldImage::SetSprite(const Ref<Sprite>& sprite) {
  ChangeAll(sprite_, sprite);
}

void BrumboldImage::SetOverrideSprite(const Ref<Sprite>& sprite) {
  ChangeAll(overrideSprite_, sprite);
}

void BrumboldImage::SetOverrideColour(const std::optional<engine::Colour>& colour) {
  ChangeAll(overrideColour_, colour);
}

void BrumboldImage::SetOverrideMaterial(const Ref<engine::Material>& material) {
  ChangeAll(overrideMaterial_, material);
}

void BrumboldImage::SetOverrideEmptySprite(bool isEmpty) {
  ChangeAll(useEmptySprite_, isEmpty);
}

Ref<Sprite> BrumboldImage::GetActiveSprite() const {
  if (useEmptySprite_) {
    return {};
  }
  return overrideSprite_ ? overrideSprite_ : sprite_;
}

bool BrumboldImage::HasBorder() const {
  const Ref<Sprite> sprite = GetActiveSprite();
  return sprite && sprite->GetBorder() != glm::vec4(0);
}

void BrumboldImage::SetFillMethod(FillMethod method) {
  if (settings_.fillMethod != method) {
    settings_.fillMethod = method;
    settings_.fillOrigin = 0;
    SetVerticesDirty();
  }
}

void BrumboldImage::SetFillAmount(float amount) {
  ChangeSetting(settings_.fillAmount, engine::Clamp01(amount));
}

float BrumboldImage::GetPixelsPerUnit() const {
  const Ref<Sprite> sprite = GetActiveSprite();
  float spritePixels = 100;
  if (sprite && autoPixelsPerUnit_) {
    const glm::vec2 size = GetPixelAdjustedRectangle().Size();
    if (size.x > 0 && size.y > 0) {
      const glm::vec2 ratio = sprite->GetSize() / size;
      const float larger = std::max(ratio.x, ratio.y);
      if (larger > 1) {
        return larger / GetPixelScale();
      }
    }
  } else if (sprite) {
    spritePixels = sprite->GetPixelsPerUnit();
  }
  const Ref<engine::Canvas> canvas = GetCanvas();
  return spritePixels / (canvas ? canvas->GetReferencePixelsPerUnit() : 100) / GetPixelScale();
}

engine::Colour BrumboldImage::GetColour() const {
  engine::Colour colour = overrideColour_ ? *overrideColour_ : GetOwnColour();
  colour.alpha *= alphaFactor_;
  return colour;
}

Ref<engine::Material> BrumboldImage::GetMaterial() const {
  return overrideMaterial_ ? overrideMaterial_ : Graphic::GetMaterial();
}

Ref<engine::Texture> BrumboldImage::GetMainTexture() const {
  if (const Ref<Sprite> sprite = GetActiveSprite()) {
    return sprite->GetTexture() ? sprite->GetTexture() : Graphic::GetMainTexture();
  }
  const Ref<engine::Material> material = GetMaterial();
  return material && material->GetMainTexture() ? material->GetMainTexture()
                                                : Graphic::GetMainTexture();
}

void BrumboldImage::SetNativeSize() {
  if (const Ref<Sprite> sprite = GetActiveSprite()) {
    const glm::vec2 size = sprite->GetSize() / GetPixelsPerUnit();
    const Ref<engine::RectTransform> element = GetRectTransform();
    element->SetAnchorMax(element->GetAnchorMin());
    element->SetSizeDelta(size);
    SetAllDirty();
  }
}

glm::vec2 BrumboldImage::GetPreferredSize() const {
  const Ref<Sprite> sprite = GetActiveSprite();
  if (!sprite) {
    return glm::vec2(0);
  }
  const bool stretches = settings_.type == ImageType::Sliced || settings_.type == ImageType::Tiled;
  return (stretches ? sprite->GetMinimumSize() : sprite->GetSize()) / GetPixelsPerUnit();
}

void BrumboldImage::OnCreated() {
  const bool isLinear = settings_.fillMethod == FillMethod::Horizontal ||
                        settings_.fillMethod == FillMethod::Vertical;
  if (settings_.fillOrigin < 0 || settings_.fillOrigin > (isLinear ? 1 : 3)) {
    settings_.fillOrigin = 0;
  }
  if (!engine::Approximately(pixelScale_, 1) && engine::Approximately(spritePixelScale_, 1)) {
    spritePixelScale_ = 1 / pixelScale_;
    pixelScale_ = 1;
  }
}

glm::vec4 BrumboldImage::GetUv() const {
  const Ref<Sprite> sprite = GetActiveSprite();
  return sprite ? sprite->GetOuterUv() : glm::vec4(0);
}

glm::vec4 BrumboldImage::GetInnerUv() const {
  const Ref<Sprite> sprite = GetActiveSprite();
  return sprite ? sprite->GetInnerUv() : glm::vec4(0);
}

void BrumboldImage::PopulateMesh(engine::UiMesh& mesh) {
  const Ref<Sprite> sprite = GetActiveSprite();
  if (!sprite) {
    Graphic::PopulateMesh(mesh);
    return;
  }
  const Ref<engine::RectTransform> element = GetRectTransform();
  settings_.colour = engine::ToBytes(GetColour());
  settings_.rectangle = GetPixelAdjustedRectangle();
  settings_.elementSize = element->GetRectangle().Size();
  settings_.pivot = element->GetPivot();
  settings_.pixelsPerUnit = GetPixelsPerUnit();
  if (BuildSpriteMesh(*sprite, settings_, GetUv(), mesh) == engine::TileCount::Reduced) {
    engine::GetService<engine::Logger>().Log(
        engine::LogType::Error,
        "Too many sprite tiles on Image \"" + GetName() +
            "\". The tile size will be increased. To remove the limit on the number of tiles, "
            "convert the Sprite to an Advanced texture, remove the borders, clear the Packing tag "
            "and set the Wrap mode to Repeat.",
        Ref<engine::Object>(this));
  }
}

void BrumboldImage::UpdateMaterial() {
  Graphic::UpdateMaterial();
  const Ref<Sprite> sprite = GetActiveSprite();
  if (!sprite) {
    SetAlphaTexture({});
  } else if (sprite->GetAlphaTexture()) {
    SetAlphaTexture(sprite->GetAlphaTexture());
  }
}

bool BrumboldImage::IsRaycastLocationValid(const glm::vec2& screenPoint,
                                           const Ref<engine::Camera>& eventCamera) const {
  const Ref<Sprite> sprite = GetActiveSprite();
  if (alphaHitTestMinimumThreshold_ <= 0) {
    return true;
  }
  if (alphaHitTestMinimumThreshold_ > 1) {
    return false;
  }
  if (!sprite || !sprite->GetTexture()) {
    return true;
  }
  const engine::RectTransform& element = *GetRectTransform();
  const std::optional<glm::vec2> point =
      engine::ScreenPointToLocalPoint(element, screenPoint, eventCamera);
  if (!point) {
    return false;
  }
  const engine::Rectangle rectangle = GetPixelAdjustedRectangle();
  const glm::vec2 pixel =
      MapToSprite(*point + element.GetPivot() * rectangle.Size(), *sprite, rectangle);
  const engine::Texture& texture = *sprite->GetTexture();
  const glm::vec4 uv = sprite->GetOuterUv();
  const glm::vec2 min(uv.x, uv.y);
  const glm::vec2 max(uv.z, uv.w);
  const glm::vec2 fraction = pixel / glm::vec2(texture.GetWidth(), texture.GetHeight());
  return texture.Sample(glm::clamp(min + fraction, min, max)).alpha >=
         alphaHitTestMinimumThreshold_;
}

glm::vec2 BrumboldImage::MapToSprite(glm::vec2 point, const Sprite& sprite,
                                     const engine::Rectangle& rectangle) const {
  const glm::vec2 size = rectangle.Size();
  const glm::vec2 spriteSize = sprite.GetSize();
  if (settings_.type == ImageType::Simple || settings_.type == ImageType::Filled) {
    return point * spriteSize / size;
  }
  const glm::vec4& border = sprite.GetBorder();
  const glm::vec4 drawnBorder = engine::AdjustBorders(border / GetPixelsPerUnit(), rectangle,
                                                      GetRectTransform()->GetRectangle().Size());
  for (int axis = 0; axis < 2; ++axis) {
    const float low = drawnBorder[axis];
    const float high = drawnBorder[axis + 2];
    const float between = spriteSize[axis] - border[axis] - border[axis + 2];
    if (point[axis] <= low) {
      continue;
    }
    if (size[axis] - point[axis] <= high) {
      point[axis] -= size[axis] - spriteSize[axis];
    } else if (settings_.type == ImageType::Sliced) {
      point[axis] =
          border[axis] + between * engine::InverseLerp(low, size[axis] - high, point[axis]);
    } else {
      point[axis] =
          border[axis] + (between > 0 ? engine::Repeat(point[axis] - low, between) : 0.0f);
    }
  }
  return point;
}

}  // namespace Brumbold::Ui
