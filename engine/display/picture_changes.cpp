/*
 * Records what the overlay canvases and camera backgrounds would look like, and compares this with
 * the record of the frame before. Two records swap roles in each call, so calling Detect twice for
 * one frame would compare that frame with itself. Debug displays, cameras with a target texture
 * and visible parts of the world skip the comparison and count as a change.
 */
#include "engine/display/picture_changes.h"

#include <algorithm>
#include <utility>

#include "engine/base/services.h"
#include "engine/display/canvas_painter.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/immediate_gui.h"
#include "engine/ui/rect_mask.h"
#include "engine/world/debug_lines.h"
#include "engine/world/renderer.h"

namespace engine {

namespace {

template <typename Asset>
int GetVersion(const Ref<Asset>& asset) {
  // A missing asset counts as version 0. It can't be confused with an asset of version 0, because
  // the Ref itself is compared too.
  return asset ? asset->GetVersion() : 0;
}

// Whether the camera draws any of the world, or draws into a texture.
bool ShowsWorldOrTexture(const Camera& camera, const std::vector<Ref<Canvas>>& canvases) {
  if (camera.GetTargetTexture()) {
    return true;
  }
  if (camera.cullingMask == 0) {
    return false;
  }
  const auto isSeen = [&camera](const Component& part) {
    return HasLayer(camera.cullingMask, part.GetSceneObject()->GetLayer());
  };
  // Only the layer is checked, not the position, so an active renderer outside the camera's view
  // also counts.
  if (std::ranges::any_of(Renderer::GetAllActive(),
                          [&](const Renderer* renderer) { return isSeen(*renderer); })) {
    return true;
  }
  return std::ranges::any_of(
      canvases, [&](const Ref<Canvas>& canvas) { return !canvas->IsOverlay() && isSeen(*canvas); });
}

}  // namespace

bool PictureChanges::Detect(const glm::ivec2& screenSize) {
  // The frame that was next is now the last one. Its old place is filled again below.
  std::swap(next_, last_);
  // Clearing a vector keeps its capacity, so a frame with no more parts than before needs no new
  // memory for them.
  next_.backgrounds.clear();
  next_.parts.clear();
  const std::vector<Ref<Camera>> cameras = Camera::GetAllInOrder();
  const std::vector<Ref<Canvas>> canvases = Canvas::FindAllInOrder();
  const bool showsDebugThings =
      GetService<ImmediateGui>().visible || GetService<DebugLines>().visible;
  if (showsDebugThings || std::ranges::any_of(cameras, [&canvases](const Ref<Camera>& camera) {
        return ShowsWorldOrTexture(*camera, canvases);
      })) {
    // Store an impossible size, so that the next frame always differs from this one.
    next_.screenSize = glm::ivec2(0);
    return true;
  }
  next_.screenSize = screenSize;
  for (const Ref<Camera>& camera : cameras) {
    next_.backgrounds.push_back({camera->GetPixelRectangle(), camera->clear, camera->clearColour});
  }
  for (const Ref<Canvas>& canvas : canvases) {
    if (canvas->IsOverlay()) {
      Collect(*canvas);
    }
  }
  // The vectors are compared element by element, so the order matters: two graphics that swap
  // places count as a change, even if nothing else differs.
  return !(next_ == last_);
}

void PictureChanges::Collect(const Canvas& canvas) {
  for (const CanvasItem& item : canvas.GetItems()) {
    // Changes to an item that isn't drawn don't affect the picture, so they mustn't cause a new
    // frame.
    if (!IsDrawn(item)) {
      continue;
    }
    const Graphic& graphic = *item.graphic;
    Part& part = next_.parts.emplace_back();
    part.graphic = Ref<const Graphic>(&graphic);
    part.meshVersion = graphic.GetMeshVersion();
    part.toWorld = graphic.GetTransform()->GetLocalToWorld();
    // Only the product matters: alphas of 0.5 and 1 look the same as 1 and 0.5, and compare as
    // equal.
    part.alpha = graphic.GetAlpha() * item.groupAlpha;
    part.material = graphic.GetRenderedMaterial();
    // The Ref stays equal when the material's contents change, so the version is needed to notice
    // that. The same goes for both textures below.
    part.materialVersion = GetVersion(part.material);
    part.texture = graphic.GetRenderedTexture();
    part.textureVersion = GetVersion(part.texture);
    part.alphaTexture = graphic.GetAlphaTexture();
    part.alphaTextureVersion = GetVersion(part.alphaTexture);
    part.isClipped = item.clip != nullptr;
    // An unclipped part gets a fixed rectangle, so that equal parts compare as equal. `isClipped`
    // tells it apart from a part whose clip happens to be that same rectangle.
    part.clip = part.isClipped ? item.clip->GetClipRectangle() : Rectangle();
    part.maskDepth = item.maskDepth;
    part.opensMask = item.opensMask;
    part.showsMaskGraphic = item.showsMaskGraphic;
  }
}

}  // namespace engine
