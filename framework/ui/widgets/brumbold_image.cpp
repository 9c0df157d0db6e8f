/*
 * Draws a sprite on a UI element and decides which clicks hit it. The getters resolve overrides
 * first, and GetActiveSprite is where the size, texture coordinates, mesh and hit test get their
 * sprite. GetPixelsPerUnit scales the borders for both PopulateMesh and MapToSprite, so that a
 * click is tested against the pixel drawn there. settings_ holds the stored choices as well as
 * values that PopulateMesh fills in before it builds a mesh.
 */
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

namespace {

// The resolution of sprites and canvases, unless they set their own.
constexpr float defaultPixelsPerUnit = 100;

// One axis of a sliced or tiled image. `size` and the drawn borders are in units of the element,
// the other values in pixels of the sprite.
struct ImageAxis {
  float size;
  // The drawn borders can differ from the sprite's, because MapToSprite scales them and adjusts
  // them to the element.
  float drawnStartBorder;
  float drawnEndBorder;
  float spriteSize;
  float startBorder;
  float endBorder;
};

// Converts a distance from the start of the image to pixels of the sprite.
float MapAxisToSprite(float distance, const ImageAxis& axis, ImageType type) {
  if (distance <= axis.drawnStartBorder) {
    // In the borders, one unit counts as one pixel.
    return distance;
  }
  const float distanceFromEnd = axis.size - distance;
  if (distanceFromEnd <= axis.drawnEndBorder) {
    // Counts back from the sprite's end. If the image is 200 long and the sprite 50, a distance of
    // 195 gives pixel 45, which is 5 from the end in both.
    return distance - (axis.size - axis.spriteSize);
  }
  // With an image size of 200, a sprite size of 50 and borders of 10, the centre has 30 pixels. A
  // sliced image maps the distance 100, halfway along, to 10 + 15 = 25. A tiled one maps 105 to 10
  // + 5 = 15, because 95 is three repeats and 5 more.
  const float centrePixels = axis.spriteSize - axis.startBorder - axis.endBorder;
  if (type == ImageType::Sliced) {
    // The centre is stretched.
    const float centreEnd = axis.size - axis.drawnEndBorder;
    return axis.startBorder +
           centrePixels * engine::InverseLerp(axis.drawnStartBorder, centreEnd, distance);
  }
  // The centre is repeated.
  const float centrePixel =
      centrePixels > 0 ? engine::Repeat(distance - axis.drawnStartBorder, centrePixels) : 0;
  // If the borders fill the whole sprite, there is nothing to repeat, and the result is the end of
  // the start border.
  return axis.startBorder + centrePixel;
}

}  // namespace

void BrumboldImage::Describe(engine::TypeBuilder<BrumboldImage>& type) {
  type.Base<Graphic>();
  type.Base<ILayoutElement>();
  // The properties have the same names as those of engine::Image. Older panels use the former
  // names.
  type.Property("sprite", &BrumboldImage::GetSprite, &BrumboldImage::SetSprite)
      .FormerName("m_Sprite");
  // Changes of the following members and settings redraw the image.
  const auto addMember = [&type]<typename Value>(const char* name, Value BrumboldImage::*member) {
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
  addMember("alpha", &BrumboldImage::alphaFactor_);
  addSetting("imageType", &SpriteMeshSettings::type).FormerName("m_Type");
  addSetting("preserveAspect", &SpriteMeshSettings::preserveAspect).FormerName("m_PreserveAspect");
  addSetting("fillCentre", &SpriteMeshSettings::fillCentre).FormerName("m_FillCenter");
  // This bypasses SetFillMethod, which would reset fillOrigin to 0 and could discard a stored
  // origin. OnCreated checks the origin instead.
  addSetting("fillMethod", &SpriteMeshSettings::fillMethod).FormerName("m_FillMethod");
  // Unlike the other fill settings, this goes through its setter, which limits the amount to the
  // range from 0 to 1.
  type.Property("fillAmount", &BrumboldImage::GetFillAmount, &BrumboldImage::SetFillAmount)
      .FormerName("m_FillAmount");
  addSetting("fillClockwise", &SpriteMeshSettings::fillClockwise).FormerName("m_FillClockwise");
  addSetting("fillOrigin", &SpriteMeshSettings::fillOrigin).FormerName("m_FillOrigin");
  addMember("autoPixelsPerUnit", &BrumboldImage::autoPixelsPerUnit_)
      .FormerName("m_AutoPixelsPerUnit");
  addMember("pixelScale", &BrumboldImage::pixelScale_);
  addMember("spritePixelScale", &BrumboldImage::spritePixelScale_);
  addMember("alphaHitTestMinimumThreshold", &BrumboldImage::alphaHitTestMinimumThreshold_)
      .FormerName("m_AlphaHitTestMinimumThreshold");
}
ENGINE_REGISTER_TYPE(BrumboldImage);

void BrumboldImage::SetSprite(const Ref<Sprite>& sprite) {
  ChangeAll(sprite_, sprite);
}

// The sprite from SetSprite is kept, and shows again once the override is null.
void BrumboldImage::SetOverrideSprite(const Ref<Sprite>& sprite) {
  ChangeAll(overrideSprite_, sprite);
}

// An empty optional brings back the image's own colour.
void BrumboldImage::SetOverrideColour(const std::optional<engine::Colour>& colour) {
  ChangeAll(overrideColour_, colour);
}

void BrumboldImage::SetOverrideMaterial(const Ref<engine::Material>& material) {
  ChangeAll(overrideMaterial_, material);
}

// Wins over both sprites without clearing them, so passing false restores what was shown before.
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
    // An origin of 3 exists for a radial fill but not for a horizontal one, so a new method starts
    // at 0. Setting the current method again keeps the origin.
    settings_.fillOrigin = 0;
    SetVerticesDirty();
  }
}

void BrumboldImage::SetFillAmount(float amount) {
  ChangeSetting(settings_.fillAmount, engine::Clamp01(amount));
}

float BrumboldImage::GetPixelsPerUnit() const {
  const Ref<Sprite> sprite = GetActiveSprite();
  if (sprite && autoPixelsPerUnit_) {
    // Shrink a sprite that is larger than the element, so that its borders fit.
    const glm::vec2 elementSize = GetPixelAdjustedRectangle().Size();
    if (elementSize.x > 0 && elementSize.y > 0) {
      const glm::vec2 ratio = sprite->GetSize() / elementSize;
      const float largerRatio = std::max(ratio.x, ratio.y);
      if (largerRatio > 1) {
        // A 200 × 100 sprite on a 100 × 100 element has a larger ratio of 2. At a pixel scale of
        // 1, a border of 20 pixels is then drawn 10 units wide. The canvas plays no part in this
        // case.
        return largerRatio / GetPixelScale();
      }
    }
  }
  // A sprite that fits has the default resolution if autoPixelsPerUnit_ is set.
  const bool hasOwnResolution = sprite && !autoPixelsPerUnit_;
  const float spritePixels = hasOwnResolution ? sprite->GetPixelsPerUnit() : defaultPixelsPerUnit;
  const Ref<engine::Canvas> canvas = GetCanvas();
  const float canvasPixels = canvas ? canvas->GetReferencePixelsPerUnit() : defaultPixelsPerUnit;
  // A sprite with 200 pixels per unit on a canvas with 100 gives 2, so 64 pixels cover 32 units. A
  // pixel scale of 2 would make it 64 units again.
  return spritePixels / canvasPixels / GetPixelScale();
}

engine::Colour BrumboldImage::GetColour() const {
  engine::Colour colour = overrideColour_ ? *overrideColour_ : GetOwnColour();
  // The factor also applies to an override colour: an alpha of 0.8 and a factor of 0.5 give 0.4.
  colour.alpha *= alphaFactor_;
  return colour;
}

Ref<engine::Material> BrumboldImage::GetMaterial() const {
  return overrideMaterial_ ? overrideMaterial_ : Graphic::GetMaterial();
}

Ref<engine::Texture> BrumboldImage::GetMainTexture() const {
  Ref<engine::Texture> texture;
  // The material's texture is used only if there is no active sprite. A sprite without a texture
  // leads straight to the base class's texture.
  if (const Ref<Sprite> sprite = GetActiveSprite()) {
    texture = sprite->GetTexture();
  } else if (const Ref<engine::Material> material = GetMaterial()) {
    texture = material->GetMainTexture();
  }
  return texture ? texture : Graphic::GetMainTexture();
}

void BrumboldImage::SetNativeSize() {
  if (const Ref<Sprite> sprite = GetActiveSprite()) {
    const glm::vec2 size = sprite->GetSize() / GetPixelsPerUnit();
    const Ref<engine::RectTransform> element = GetRectTransform();
    // The size doesn't depend on the parent if both anchors are at the same place.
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
  // Sliced and tiled images can fill extra space from their centre, so they ask only for the
  // sprite's minimum size. The other types ask for its full size.
  const bool stretches = settings_.type == ImageType::Sliced || settings_.type == ImageType::Tiled;
  return (stretches ? sprite->GetMinimumSize() : sprite->GetSize()) / GetPixelsPerUnit();
}

void BrumboldImage::OnCreated() {
  // A horizontal or vertical fill has two possible origins, and a radial fill has four.
  const bool isLinear = settings_.fillMethod == FillMethod::Horizontal ||
                        settings_.fillMethod == FillMethod::Vertical;
  const int lastOrigin = isLinear ? 1 : 3;
  // The fillOrigin property stores its value unchecked. An origin of 2 is kept for a radial fill,
  // but becomes 0 for a horizontal one.
  if (settings_.fillOrigin < 0 || settings_.fillOrigin > lastOrigin) {
    settings_.fillOrigin = 0;
  }
  // Older data sets pixelScale_ instead of spritePixelScale_.
  if (!engine::Approximately(pixelScale_, 1) && engine::Approximately(spritePixelScale_, 1)) {
    // A pixelScale_ of 4 becomes a spritePixelScale_ of 0.25. Since pixelScale_ is 1 afterwards, a
    // second call would change nothing.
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
  // These values depend on the element, the sprite and the overrides, so settings_ may still hold
  // outdated ones from the previous build. They must all be set before BuildSpriteMesh reads them.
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
  // Most sprites have no alpha texture. For these, this removes the previous sprite's.
  SetAlphaTexture(sprite ? sprite->GetAlphaTexture() : nullptr);
}

bool BrumboldImage::IsRaycastLocationValid(const glm::vec2& screenPoint,
                                           const Ref<engine::Camera>& eventCamera) const {
  // A threshold of 0 or less accepts every point without reading the texture. Above 1, no alpha
  // value can reach it, so every point is rejected.
  if (alphaHitTestMinimumThreshold_ <= 0) {
    return true;
  }
  if (alphaHitTestMinimumThreshold_ > 1) {
    return false;
  }
  const Ref<Sprite> sprite = GetActiveSprite();
  // Without a texture there is no alpha to test, so the whole element takes the click.
  if (!sprite || !sprite->GetTexture()) {
    return true;
  }
  const engine::RectTransform& element = *GetRectTransform();
  const std::optional<glm::vec2> point =
      engine::ScreenPointToLocalPoint(element, screenPoint, eventCamera);
  if (!point) {
    return false;
  }
  // With a pivot of (0.5, 0.5) and a size of 200 × 100, the local point (-100, -50) becomes (0,
  // 0), the lower left corner.
  const engine::Rectangle rectangle = GetPixelAdjustedRectangle();
  // `point` is measured from the pivot, but MapToSprite needs the distance from the lower left.
  const glm::vec2 fromLowerLeft = *point + element.GetPivot() * rectangle.Size();
  const glm::vec2 pixel = MapToSprite(fromLowerLeft, *sprite, rectangle);
  // The sprite may be only a part of its texture.
  const engine::Texture& texture = *sprite->GetTexture();
  const glm::vec4 spriteUv = sprite->GetOuterUv();
  const glm::vec2 minUv(spriteUv.x, spriteUv.y);
  const glm::vec2 maxUv(spriteUv.z, spriteUv.w);
  // Pixels are divided by the size of the whole texture: in one 1024 wide, pixel 256 lies 0.25 to
  // the right of the sprite's minimum u. The clamp below keeps the sample from reaching a
  // neighbouring sprite in the same texture.
  const glm::vec2 uv = minUv + pixel / glm::vec2(texture.GetWidth(), texture.GetHeight());
  return texture.Sample(glm::clamp(uv, minUv, maxUv)).alpha >= alphaHitTestMinimumThreshold_;
}

glm::vec2 BrumboldImage::MapToSprite(const glm::vec2& point, const Sprite& sprite,
                                     const engine::Rectangle& rectangle) const {
  const glm::vec2 size = rectangle.Size();
  const glm::vec2 spriteSize = sprite.GetSize();
  if (settings_.type == ImageType::Simple || settings_.type == ImageType::Filled) {
    // These types are mapped as one evenly stretched area: on an element 200 wide, x = 100 falls
    // on pixel 25 of a sprite 50 wide.
    return point * spriteSize / size;
  }
  // The left, lower, right and upper border, in pixels of the sprite and as they are drawn.
  const glm::vec4& border = sprite.GetBorder();
  // The borders are scaled by the same pixels per unit as in PopulateMesh. With another scale, a
  // click near a border would be tested against a pixel that isn't drawn there.
  const glm::vec4 drawnBorder = engine::AdjustBorders(border / GetPixelsPerUnit(), rectangle,
                                                      GetRectTransform()->GetRectangle().Size());
  const ImageAxis horizontal{.size = size.x,
                             .drawnStartBorder = drawnBorder.x,
                             .drawnEndBorder = drawnBorder.z,
                             .spriteSize = spriteSize.x,
                             .startBorder = border.x,
                             .endBorder = border.z};
  const ImageAxis vertical{.size = size.y,
                           .drawnStartBorder = drawnBorder.y,
                           .drawnEndBorder = drawnBorder.w,
                           .spriteSize = spriteSize.y,
                           .startBorder = border.y,
                           .endBorder = border.w};
  return {MapAxisToSprite(point.x, horizontal, settings_.type),
          MapAxisToSprite(point.y, vertical, settings_.type)};
}

}  // namespace Brumbold::Ui
