#include "engine/display/world_painter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/geometric.hpp>
#include <numbers>
#include <string>
#include <tuple>

#include "engine/base/services.h"
#include "engine/display/shading.h"
#include "engine/maths/rotation.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "engine/world/light.h"
#include "engine/world/sorting_group.h"

namespace engine {

namespace {

// For closed meshes (without holes) in plain colours, the vertex shader calculates how much a
// surface faces the sun. For all others, the fragment shader does. The shadow map is read slightly
// above a surface, so that the surface doesn't cast a shadow on itself.
constexpr const char* worldVertexShader = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 vertexNormal;
layout(location = 2) in vec2 vertexUv;
layout(location = 3) in vec4 vertexColour;
layout(location = 4) in mat4 toWorld;
layout(location = 8) in vec4 tint;
uniform mat4 worldToClip;
uniform mat4 worldToMap;
uniform float shadowPixel;
uniform vec3 towardsSun;
uniform vec4 materialColour;
uniform float lit;
// x is the height to which the crowd jumps, and y is the time.
uniform vec2 jumps;
#ifdef CLOSED
// rgb is the colour. The alpha isn't needed, so it holds how much of the sky's light reaches the
// surface, or a negative number if the surface is unlit.
out vec4 colour;
// xyz is the position in the shadow map, w is how much the surface faces the sun.
out vec4 mapPlaceAndSun;
#else
out vec3 place;
out vec3 normal;
out vec2 uv;
out vec4 colour;
#endif
void main() {
  vec4 world = toWorld * vec4(position, 1);
  // Each fan jumps in their own rhythm, and only now and then.
  float rhythm = fract(dot(toWorld[3].xz, vec2(0.73, 1.37))) * 6.28;
  world.y += jumps.x * abs(sin(6 * jumps.y + rhythm)) * smoothstep(0.3, 0.6, sin(0.8 * jumps.y + 5 * rhythm));
  // Divide by the squared scale, so that normals stay perpendicular to the surface under
  // non-uniform scaling.
  vec3 scale = vec3(dot(toWorld[0], toWorld[0]), dot(toWorld[1], toWorld[1]), dot(toWorld[2], toWorld[2]));
  vec3 turned = mat3(toWorld) * (vertexNormal / max(scale, vec3(1e-9)));
#ifdef CLOSED
  float size = length(turned);
  vec3 facing = turned / max(size, 1e-9);
  colour = vec4((vertexColour * tint * materialColour).rgb, lit > 0 && size > 0 ? 0.8 + 0.2 * facing.y : -1);
  mapPlaceAndSun = vec4((worldToMap * vec4(world.xyz + facing * (2 * shadowPixel), 1)).xyz, dot(facing, towardsSun));
#else
  place = world.xyz;
  normal = turned;
  uv = vertexUv;
  colour = vertexColour * tint;
#endif
  gl_Position = worldToClip * world;
}
)";

constexpr const char* worldFragmentShaderHead = R"(
uniform sampler2DShadow shadowMap;
out vec4 result;

// Returns how much of the sunlight reaches the spot, from 0 to 1. Shadows have soft edges.
float GetSunlight(vec3 spot) {
#ifdef FAST
  return texture(shadowMap, spot);
#else
  // Take the average of four places around the spot.
  vec2 step = 0.75 / vec2(textureSize(shadowMap, 0));
  return (texture(shadowMap, spot + vec3(-step.x, -step.y, 0)) + texture(shadowMap, spot + vec3(step.x, -step.y, 0)) +
          texture(shadowMap, spot + vec3(-step.x, step.y, 0)) + texture(shadowMap, spot + vec3(step.x, step.y, 0))) / 4;
#endif
}

vec3 GetLight(float sky, float sun, vec3 spot) {
  return MixLight(sky, sun > 0 ? sun * GetSunlight(spot) : 0);
}
)";

constexpr const char* closedFragmentShader = R"(
in vec4 colour;
in vec4 mapPlaceAndSun;
void main() {
  vec3 light = colour.a < 0 ? vec3(1) : GetLight(colour.a, mapPlaceAndSun.w, mapPlaceAndSun.xyz);
  result = vec4(colour.rgb * light, 1);
}
)";

constexpr const char* openFragmentShader = R"(
in vec3 place;
in vec3 normal;
in vec2 uv;
in vec4 colour;
uniform sampler2D picture;
uniform sampler2D alphaPicture;
uniform mat4 worldToMap;
uniform float shadowPixel;
uniform vec4 eye;
uniform vec3 towardsSun;
uniform vec4 materialColour;
uniform float lit;
uniform float cutOff;
vec4 Shade();
void main() {
  result = Shade();
#ifdef PICTURED
  if (result.a <= cutOff) {
    discard;
  }
#endif
  if (lit > 0 && dot(normal, normal) > 0) {
    // Both sides of an open surface are visible. Use the normal of the side that the camera sees.
    vec3 facing = normalize(normal);
    if (dot(facing, eye.xyz - place * eye.w) < 0) {
      facing = -facing;
    }
    // Read the shadow map slightly above the surface, so that the surface doesn't shade itself.
    vec3 spot = (worldToMap * vec4(place + facing * (2 * shadowPixel), 1)).xyz;
    result.rgb *= GetLight(0.8 + 0.2 * facing.y, dot(facing, towardsSun), spot);
  }
}
)";

// Closed meshes have plain colours, so closedFragmentShader doesn't call Shade.
constexpr const char* withoutShade = nullptr;

constexpr const char* shadeColour = R"(
vec4 Shade() {
  return colour * materialColour;
}
)";

constexpr const char* shadePicture = R"(
vec4 Shade() {
  return ReadPicture(picture, alphaPicture, uv) * colour * materialColour;
}
)";

constexpr const char* shadeWorldText = R"(
vec4 Shade() {
  return ShadeText(picture, uv, colour * materialColour, 0, vec4(0));
}
)";

// The texture units that the shaders' samplers read.
constexpr int pictureUnit = 0;
constexpr int alphaPictureUnit = 1;
constexpr int shadowUnit = 2;

// The sun's direction in worlds without a light: it shines from behind the viewer's left shoulder.
const glm::vec3 defaultSunDirection = GetForward(RotationFromEuler({41, 32, 0}));

glm::vec4 ToVector(const Colour& colour) {
  return {colour.red, colour.green, colour.blue, colour.alpha};
}

std::string GetQualityDefine(PictureQuality quality) {
  return quality == PictureQuality::Fast ? "#define FAST\n" : "";
}

bool IsTransparent(const MeshRenderer& renderer) {
  const Ref<Material>& material = renderer.GetMaterial();
  return renderer.colour.alpha < 1 ||
         (material && (material->GetColour().alpha < 1 || material->GetShader() == "transparent"));
}

// Whether the material belongs to the crowd in the stands, which the vertex shader makes jump.
bool IsCrowd(const Ref<Material>& material) {
  return material && material->GetShader() == "crowd";
}

// Unlit materials ignore light and shadows.
bool IsUnlit(const Ref<Material>& material) {
  return material && material->GetShader() == "unlit";
}

// Returns the time for the crowd's jumps in the vertex shader. Restarts at 0 when the jumps would
// repeat anyway, because a float would become too imprecise after some days.
float GetJumpTime() {
  // After this time, both sin(0.8 * time) and abs(sin(6 * time)) repeat.
  constexpr double period = 2.5 * std::numbers::pi;
  return static_cast<float>(std::fmod(GetService<FrameTime>().preciseTime, period));
}

LightSettings GetLightSettings() {
  const Ref<Light> sun = Light::GetSun();
  return sun ? static_cast<const LightSettings&>(*sun) : LightSettings();
}

glm::vec3 GetSunDirection() {
  const Ref<Light> sun = Light::GetSun();
  return sun ? sun->GetTransform()->GetForward() : defaultSunDirection;
}

// Describes the mesh for drawing, with full details.
MeshCopy MakeMeshCopy(const MeshRenderer& renderer, const Ref<Mesh>& mesh) {
  const glm::mat4& toWorld = renderer.GetTransform()->GetLocalToWorld();
  const glm::vec3 x(toWorld[0]);
  const glm::vec3 y(toWorld[1]);
  const glm::vec3 z(toWorld[2]);
  const Bounds& bounds = mesh->GetBounds();
  const Ref<Material>& material = renderer.GetMaterial();
  const Ref<Texture> texture = material ? material->GetMainTexture() : nullptr;
  MeshCopy copy{mesh, MeshDetail::Full, material};
  // Ignore changes of the crowd's material. It only changes when the crowd starts or stops jumping,
  // and the shadows don't show that.
  copy.versions = {mesh->GetVersion(), material && !IsCrowd(material) ? material->GetVersion() : 0,
                   texture ? texture->GetVersion() : 0};
  copy.castsShadow = renderer.castsShadow;
  copy.instance = {toWorld, ToVector(renderer.colour)};
  copy.centre = glm::vec3(toWorld * glm::vec4(bounds.centre, 1));
  // The mesh may be scaled differently along its axes, so use the largest scale.
  const float maxScale = std::sqrt(std::max({glm::dot(x, x), glm::dot(y, y), glm::dot(z, z)}));
  copy.radius = glm::length(bounds.extents) * maxScale;
  // A mirrored mesh is inside out, so its back faces must be drawn.
  copy.canCullBackFaces = mesh->CanCullBackFaces() && glm::dot(glm::cross(x, y), z) > 0;
  return copy;
}

}  // namespace

WorldPainter::Program::Program(const std::string& defines, const char* shade)
    : shader(defines + worldVertexShader,
             defines + lightShading + worldFragmentShaderHead +
                 (shade == withoutShade
                      ? closedFragmentShader
                      : std::string(openFragmentShader) + pictureShading + textShading + shade)),
      worldToClip(shader.Find("worldToClip")),
      worldToMap(shader.Find("worldToMap")),
      shadowPixel(shader.Find("shadowPixel")),
      eye(shader.Find("eye")),
      towardsSun(shader.Find("towardsSun")),
      light(shader),
      materialColour(shader.Find("materialColour")),
      lit(shader.Find("lit")),
      jumps(shader.Find("jumps")),
      cutOff(shader.Find("cutOff")) {
  shader.Use();
  SetUniform(shader.Find("picture"), pictureUnit);
  SetUniform(shader.Find("alphaPicture"), alphaPictureUnit);
  SetUniform(shader.Find("shadowMap"), shadowUnit);
}

WorldPainter::WorldPainter(TextureStore& textures, PictureQuality quality)
    : textures_(textures),
      quality_(quality),
      closed_(GetQualityDefine(quality) + "#define CLOSED\n", withoutShade),
      open_(GetQualityDefine(quality), shadeColour),
      textured_(GetQualityDefine(quality) + "#define PICTURED\n", shadePicture),
      text_(GetQualityDefine(quality) + "#define PICTURED\n", shadeWorldText) {
}

void WorldPainter::Prepare(const Camera& camera, const CameraView& view,
                           const std::optional<glm::ivec2>& staticLayerSize) {
  CameraCache& cache = cameraCaches_[&camera];
  cameraObjects_ = &cache.staticObjects;
  cameraLayer_ = staticLayerSize ? FindStaticLayer(cache, view, *staticLayerSize) : nullptr;
  cameraShadows_ = BeginShadows(cache, camera, view);
  // The shaders also read the map if there are no shadows, so one must always be bound.
  cameraShadows_->GetMap().Bind(shadowUnit);
  if (!GetLightSettings().castsShadows) {
    cameraShadows_ = nullptr;
  }
  Collect(camera, view);
  if (solids_.IsEmpty() && layerSolids_.IsEmpty()) {
    // Save the time for the shadows, because the camera sees nothing solid that they could fall on.
    cameraShadows_ = nullptr;
  }
  if (cameraShadows_ != nullptr) {
    cameraShadows_->Draw(meshes_, cameraObjects_->GetVersion());
  }
  solids_.Join();
  if (cameraLayer_ != nullptr) {
    UpdateStaticLayer(camera, view, *staticLayerSize);
  }
}

StaticLayer* WorldPainter::FindStaticLayer(CameraCache& cache, const CameraView& view,
                                           const glm::ivec2& size) {
  if (!cache.layer) {
    cache.layer.emplace();
  }
  // While the camera moves, the layer would have to be redrawn in every frame.
  const bool isCameraUnchanged = cache.layer->TrackCamera(view.worldToClip, size);
  return isCameraUnchanged ? &*cache.layer : nullptr;
}

SunShadows* WorldPainter::BeginShadows(CameraCache& cache, const Camera& camera,
                                       const CameraView& view) const {
  if (!cache.shadows) {
    cache.shadows.emplace(quality_);
  }
  const VisibleGround ground = GetVisibleGround(camera, view);
  cache.shadows->Begin(GetSunDirection(), ground.centre, ground.radius);
  return &*cache.shadows;
}

void WorldPainter::UpdateStaticLayer(const Camera& camera, const CameraView& view,
                                     const glm::ivec2& size) {
  StaticLayer::Look look;
  look.worldToClip = view.worldToClip;
  look.size = size;
  look.objectsVersion = cameraObjects_->GetVersion();
  look.background = camera.clearColour;
  look.light = GetLightSettings();
  look.sunDirection = GetSunDirection();
  if (cameraShadows_ != nullptr) {
    look.worldToMap = cameraShadows_->GetMap().GetWorldToMap();
    cameraShadows_->GetMap().BindStaticLayer(shadowUnit);
  }
  if (cameraLayer_->Begin(look)) {
    layerSolids_.Join();
    DrawSolids(layerSolids_, view);
  }
}

// Finds where the corners of the view meet the ground, which has height 0. Leaves out distant
// ground, because the shadows near the camera would be coarser if the shadow map covered more.
WorldPainter::VisibleGround WorldPainter::GetVisibleGround(const Camera& camera,
                                                           const CameraView& view) {
  const float halfHeight = camera.GetHalfHeight(1);
  const float halfWidth = halfHeight * camera.GetAspect();
  std::array<glm::vec3, 4> corners;
  for (int corner = 0; corner < 4; ++corner) {
    const bool isLeft = corner % 2 == 0;
    const bool isLower = corner / 2 == 0;
    const glm::vec3 offset = view.right * (isLeft ? -halfWidth : halfWidth) +
                             view.up * (isLower ? -halfHeight : halfHeight);
    // The line of sight through this corner of the view.
    const glm::vec3 start = view.orthographic ? view.position + offset : view.position;
    const glm::vec3 direction = view.orthographic ? view.forward : view.forward + offset;
    // Used if the line of sight doesn't meet the ground, for example above the horizon. If it does,
    // twice this value is the limit.
    const float defaultReach = std::max(2 * std::abs(start.y), 20.0f);
    const bool meetsGround = direction.y < 0 && start.y > 0;
    const float reach =
        meetsGround ? std::min(-start.y / direction.y, 2 * defaultReach) : defaultReach;
    corners[std::size_t(corner)] = start + direction * std::min(reach, camera.farClipPlane);
  }
  VisibleGround seen;
  for (const glm::vec3& corner : corners) {
    seen.centre += corner / 4.0f;
  }
  for (const glm::vec3& corner : corners) {
    seen.radius = std::max(seen.radius, glm::distance(corner, seen.centre));
  }
  return seen;
}

void WorldPainter::Collect(const Camera& camera, const CameraView& view) {
  solids_.Clear();
  layerSolids_.Clear();
  transparentItems_.clear();
  cameraObjects_->Begin();
  const auto getDistance = [&view](const Transform& place) {
    return glm::dot(place.GetPosition() - view.position, view.forward);
  };
  for (const Renderer* const renderer : Renderer::GetAllActive()) {
    if (!HasLayer(camera.cullingMask, renderer->GetSceneObject()->GetLayer())) {
      continue;
    }
    const auto* const mesh = dynamic_cast<const MeshRenderer*>(renderer);
    if (mesh != nullptr && !IsTransparent(*mesh)) {
      AddSolid(*mesh, view);
      continue;
    }
    // Only leave out meshes that are out of view, because many other renderers don't know their
    // size.
    if (mesh != nullptr) {
      const Bounds bounds = mesh->GetBounds();
      if (!view.Sees(bounds.centre, glm::length(bounds.extents))) {
        continue;
      }
    }
    TransparentItem& item = transparentItems_.emplace_back();
    item.renderer = renderer;
    item.sortingOrder = renderer->sortingOrder;
    item.distance = getDistance(*renderer->GetTransform());
    const SortingGroup* const group = SortingGroup::Find(*renderer->GetSceneObject());
    item.groupOrder = group != nullptr ? group->sortingOrder : item.sortingOrder;
    item.groupDistance = group != nullptr ? getDistance(*group->GetTransform()) : item.distance;
  }
  cameraObjects_->End();
}

void WorldPainter::AddSolid(const MeshRenderer& renderer, const CameraView& view) {
  const Ref<Mesh> mesh = renderer.GetShownMesh();
  if (!mesh || mesh->GetIndices().empty()) {
    return;
  }
  MeshCopy copy = MakeMeshCopy(renderer, mesh);
  const bool isSeen = view.Sees(copy.centre, copy.radius);
  const bool isShadowSeen = cameraShadows_ != nullptr && cameraShadows_->Shows(copy);
  if (!isSeen && !isShadowSeen) {
    return;
  }
  const bool isStatic = cameraObjects_->Add(renderer, copy);
  if (isShadowSeen) {
    cameraShadows_->Add(copy, isStatic);
  }
  if (!isSeen) {
    return;
  }
  // Draw things with fewer triangles if they look smaller than this.
  const float minDetailedPixels = quality_ == PictureQuality::Fast ? 40 : 18;
  if (view.GetPixels(copy.centre, copy.radius) < minDetailedPixels) {
    copy.detail = MeshDetail::Coarse;
  }
  // Leave the crowd out of the static layer, because the vertex shader makes it jump. Leave out
  // unlit things, because the shadows that are drawn over the layer would darken them.
  const bool isInLayer =
      cameraLayer_ != nullptr && isStatic && !IsCrowd(copy.material) && !IsUnlit(copy.material);
  MeshBatches& solids = isInLayer ? layerSolids_ : solids_;
  solids.Add(copy);
}

const WorldPainter::Program& WorldPainter::GetProgram(const MeshCopy& look) const {
  if (look.material && look.material->GetMainTexture()) {
    return textured_;
  }
  return look.canCullBackFaces ? closed_ : open_;
}

const WorldPainter::Program& WorldPainter::GetProgram(const TransparentTriangles::Run& run) const {
  if (run.material && run.material->GetShader() == "text") {
    return text_;
  }
  return run.texture ? textured_ : open_;
}

void WorldPainter::BeginProgram(const Program& program, const CameraView& view) const {
  program.shader.Use();
  SetUniform(program.worldToClip, view.worldToClip);
  // Without shadows, use a matrix of zeros. Every point then seems to be closer to the sun than
  // everything else, and is fully lit.
  SetUniform(program.worldToMap,
             cameraShadows_ != nullptr ? cameraShadows_->GetMap().GetWorldToMap() : glm::mat4(0));
  SetUniform(program.shadowPixel,
             cameraShadows_ != nullptr ? cameraShadows_->GetMap().GetPixelSize() : 0);
  // An orthographic camera sees everything from the same direction, so pass a direction (w = 0)
  // instead of a position.
  SetUniform(program.eye,
             view.orthographic ? glm::vec4(-view.forward, 0) : glm::vec4(view.position, 1));
  SetUniform(program.towardsSun, -GetSunDirection());
  program.light.Set(GetLightSettings());
}

void WorldPainter::SetLook(const Program& program, const Ref<Material>& material,
                           const Ref<Texture>& texture, const Ref<Texture>& alphaTexture) {
  SetUniform(program.materialColour, material ? ToVector(material->GetColour()) : glm::vec4(1));
  SetUniform(program.lit, IsUnlit(material) ? 0.0f : 1.0f);
  glm::vec2 jumps(0);
  if (IsCrowd(material)) {
    jumps = {material->GetVector("_texture").x, GetJumpTime()};
  }
  SetUniform(program.jumps, jumps);
  const TextureFilter filter =
      quality_ == PictureQuality::Fine ? TextureFilter::Anisotropic : TextureFilter::Flat;
  textures_.Bind(pictureUnit, texture, filter);
  textures_.Bind(alphaPictureUnit, alphaTexture, filter);
}

void WorldPainter::DrawSolids(const MeshBatches& solids, const CameraView& view) {
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glDepthMask(GL_TRUE);
  glFrontFace(GL_CW);
  glDisable(GL_BLEND);
  if (!solids.IsEmpty()) {
    meshes_.SetInstances(solids.GetInstances());
  }
  // Blending is off, so textures leave out the pixels that are at least half transparent.
  constexpr float cutOff = 0.5f;
  const Program* used = nullptr;
  for (const MeshBatch& batch : solids.GetBatches()) {
    const MeshCopy& look = *batch.look;
    const Program& program = GetProgram(look);
    if (used != &program) {
      used = &program;
      BeginProgram(program, view);
      SetUniform(program.cutOff, cutOff);
      // The back faces of closed meshes are never visible.
      if (&program == &closed_) {
        glEnable(GL_CULL_FACE);
      } else {
        glDisable(GL_CULL_FACE);
      }
    }
    SetLook(program, look.material, look.material ? look.material->GetMainTexture() : nullptr,
            nullptr);
    meshes_.Draw(look.mesh, look.detail, batch.firstInstance, batch.instanceCount);
  }
  glDisable(GL_CULL_FACE);
}

bool WorldPainter::ShowStaticLayer(RenderTarget& picture) {
  if (cameraLayer_ == nullptr) {
    return false;
  }
  cameraLayer_->Show(picture, cameraShadows_);
  return true;
}

void WorldPainter::Draw(const CameraView& view) {
  if (cameraShadows_ != nullptr) {
    cameraShadows_->GetMap().Bind(shadowUnit);
  }
  DrawSolids(solids_, view);
  DrawTransparentItems(view);
}

void WorldPainter::DrawTransparentItems(const CameraView& view) {
  // Sort by order first, then from back to front. The distances are negated because the farthest
  // item comes first.
  std::stable_sort(transparentItems_.begin(), transparentItems_.end(),
                   [](const TransparentItem& first, const TransparentItem& second) {
                     return std::tuple(first.groupOrder, -first.groupDistance, first.sortingOrder,
                                       -first.distance) <
                            std::tuple(second.groupOrder, -second.groupDistance,
                                       second.sortingOrder, -second.distance);
                   });
  triangles_.Clear();
  for (const TransparentItem& item : transparentItems_) {
    triangles_.Add(*item.renderer, view);
  }
  if (triangles_.GetIndices().empty()) {
    return;
  }
  meshes_.SetTemporaryTriangles(triangles_.GetVertices(), triangles_.GetIndices());
  glEnable(GL_BLEND);
  glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  // Don't write depths, so that transparent things never hide each other.
  glDepthMask(GL_FALSE);
  // Only leave out pixels that are fully transparent.
  constexpr float cutOff = 0;
  const Program* used = nullptr;
  for (const TransparentTriangles::Run& run : triangles_.GetRuns()) {
    const Program& program = GetProgram(run);
    if (used != &program) {
      used = &program;
      BeginProgram(program, view);
      SetUniform(program.cutOff, cutOff);
    }
    SetLook(program, run.material, run.texture, run.alphaTexture);
    meshes_.DrawTemporaryTriangles(run.firstIndex, run.indexCount);
  }
  glDepthMask(GL_TRUE);
}

void WorldPainter::FreeDestroyed() {
  meshes_.FreeDestroyed();
  std::erase_if(cameraCaches_, [](const auto& entry) { return !entry.first; });
  triangles_.FreeDestroyed();
}

}  // namespace engine
