#include "engine/display/world_painter.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <string>
#include <tuple>

#include "engine/base/services.h"
#include "engine/display/shading.h"
#include "engine/maths/rotation.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "engine/world/light.h"
#include "engine/world/sorting_group.h"

namespace engine {

namespace {

constexpr const char* worldVertexShader = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 vertexNormal;
layout(location = 2) in vec2 vertexUv;
layout(location = 3) in vec4 vertexColour;
layout(location = 4) in mat4 toWorld;
layout(location = 8) in vec4 tint;
uniform mat4 worldToClip;
out vec3 place;
out vec3 normal;
out vec2 uv;
out vec4 colour;
void main() {
  vec4 world = toWorld * vec4(position, 1);
  place = world.xyz;
  // Right for uneven scales too.
  vec3 scale = vec3(dot(toWorld[0], toWorld[0]), dot(toWorld[1], toWorld[1]), dot(toWorld[2], toWorld[2]));
  normal = mat3(toWorld) * (vertexNormal / max(scale, vec3(1e-9)));
  uv = vertexUv;
  colour = vertexColour * tint;
  gl_Position = worldToClip * world;
}
)";

constexpr const char* worldFragmentShaderHead = R"(
in vec3 place;
in vec3 normal;
in vec2 uv;
in vec4 colour;
uniform sampler2D picture;
uniform sampler2D alphaPicture;
uniform sampler2DShadow shadowMap;
uniform mat4 worldToMap;
uniform vec4 eye;
uniform vec3 towardsSun;
uniform vec3 sunColour;
uniform vec3 ambient;
uniform vec4 materialColour;
uniform float lit;
uniform float cutOff;
out vec4 result;
)";

// The sky is brighter than the ground, and shadows have soft edges.
constexpr const char* worldFragmentShaderEnd = R"(
float GetSunlight() {
  vec3 spot = (worldToMap * vec4(place, 1)).xyz;
  if (any(lessThan(spot, vec3(0))) || any(greaterThan(spot, vec3(1)))) {
    return 1.0;
  }
  vec2 step = 0.75 / vec2(textureSize(shadowMap, 0));
  return (texture(shadowMap, spot + vec3(-step.x, -step.y, 0)) + texture(shadowMap, spot + vec3(step.x, -step.y, 0)) +
          texture(shadowMap, spot + vec3(-step.x, step.y, 0)) + texture(shadowMap, spot + vec3(step.x, step.y, 0))) / 4;
}
void main() {
  result = Shade();
  if (result.a <= cutOff) {
    discard;
  }
  if (lit > 0 && dot(normal, normal) > 0) {
    vec3 facing = normalize(normal);
    if (dot(facing, eye.xyz - place * eye.w) < 0) {
      facing = -facing;
    }
    float sun = max(dot(facing, towardsSun), 0);
    if (sun > 0) {
      sun *= GetSunlight();
    }
    result.rgb *= ambient * (0.8 + 0.2 * facing.y) + sunColour * sun;
  }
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

constexpr int pictureUnit = 0;
constexpr int alphaPictureUnit = 1;
constexpr int shadowUnit = 2;

// An ordinary afternoon, for worlds without a light.
const glm::vec3 usualSunDirection = glm::normalize(glm::vec3(-0.5f, -1, 0.6f));
constexpr Colour usualAmbient{0.45f, 0.5f, 0.6f, 1};

glm::vec4 ToVector(const Colour& colour) {
  return {colour.red, colour.green, colour.blue, colour.alpha};
}

bool IsSeeThrough(const MeshRenderer& renderer) {
  const Ref<Material>& material = renderer.GetMaterial();
  return renderer.colour.alpha < 1 ||
         (material && (material->GetColour().alpha < 1 || material->GetShader() == "transparent"));
}

glm::vec3 GetSunDirection() {
  const Ref<Light> sun = Light::GetSun();
  return sun ? sun->GetTransform()->GetForward() : usualSunDirection;
}

}  // namespace

WorldPainter::Program::Program(const char* shade)
    : shader(worldVertexShader, std::string(pictureShading) + worldFragmentShaderHead +
                                    textShading + shade + worldFragmentShaderEnd),
      worldToClip(shader.Find("worldToClip")),
      worldToMap(shader.Find("worldToMap")),
      eye(shader.Find("eye")),
      towardsSun(shader.Find("towardsSun")),
      sunColour(shader.Find("sunColour")),
      ambient(shader.Find("ambient")),
      materialColour(shader.Find("materialColour")),
      lit(shader.Find("lit")),
      cutOff(shader.Find("cutOff")) {
  shader.Use();
  SetUniform(shader.Find("picture"), pictureUnit);
  SetUniform(shader.Find("alphaPicture"), alphaPictureUnit);
  SetUniform(shader.Find("shadowMap"), shadowUnit);
}

WorldPainter::WorldPainter(TextureStore& textures)
    : textures_(textures), plain_(shadePicture), text_(shadeWorldText) {
}

void WorldPainter::Prepare(const Camera& camera, const CameraView& view) {
  Collect(camera, view);
  std::sort(solids_.begin(), solids_.end(), [](const Solid& first, const Solid& second) {
    const auto getPlace = [](const Solid& solid) {
      return std::tuple(solid.material.Get(), solid.mesh.Get());
    };
    return getPlace(first) < getPlace(second);
  });
  instances_.clear();
  for (const Solid& solid : solids_) {
    instances_.push_back(solid.instance);
  }
  if (!solids_.empty()) {
    meshes_.SetInstances(instances_);
    DrawShadows(view);
  }
}

void WorldPainter::Collect(const Camera& camera, const CameraView& view) {
  solids_.clear();
  seeThrough_.clear();
  for (const Renderer* const renderer : Renderer::GetAllActive()) {
    if (!HasLayer(camera.cullingMask, renderer->GetSceneObject()->GetLayer())) {
      continue;
    }
    const Transform& place = *renderer->GetTransform();
    const auto* const mesh = dynamic_cast<const MeshRenderer*>(renderer);
    if (mesh != nullptr && !IsSeeThrough(*mesh)) {
      if (const Ref<Mesh> shown = mesh->GetShownMesh(); shown && !shown->GetIndices().empty()) {
        solids_.push_back(
            {shown, mesh->GetMaterial(), {place.GetLocalToWorld(), ToVector(mesh->colour)}});
      }
    } else {
      const auto getDistance = [&view](const Transform& seen) {
        return glm::dot(seen.GetPosition() - view.position, view.forward);
      };
      const float distance = getDistance(place);
      const SortingGroup* const group = SortingGroup::Find(*renderer->GetSceneObject());
      seeThrough_.push_back({group != nullptr ? group->sortingOrder : renderer->sortingOrder,
                             group != nullptr ? getDistance(*group->GetTransform()) : distance,
                             renderer->sortingOrder, distance, renderer});
    }
  }
}

template <typename Function>
void WorldPainter::ForEachBatch(const Function& draw) const {
  for (std::size_t first = 0, end = 0; first < solids_.size(); first = end) {
    const Solid& solid = solids_[first];
    while (end < solids_.size() && solids_[end].mesh == solid.mesh &&
           solids_[end].material == solid.material) {
      ++end;
    }
    draw(solid, first, end - first);
  }
}

void WorldPainter::DrawShadows(const CameraView& view) {
  const Ref<Light> sun = Light::GetSun();
  if (sun && !sun->castsShadows) {
    return;
  }
  Bounds world;
  bool isFirst = true;
  for (const Solid& solid : solids_) {
    const Bounds placed = solid.mesh->GetBounds().Transform(solid.instance.toWorld);
    if (isFirst) {
      world = placed;
    } else {
      world.Enclose(placed);
    }
    isFirst = false;
  }
  // Fine shadows near what the camera looks at are worth more than coarse ones everywhere.
  constexpr float viewPart = 1.2f;
  float radius = std::max(glm::length(world.extents), 0.1f);
  glm::vec3 centre = world.centre;
  const float distance = std::max(glm::dot(centre - view.position, view.forward), 0.0f);
  if (!view.orthographic && distance * viewPart < radius) {
    radius = std::max(distance * viewPart, 1.0f);
    centre = view.position + view.forward * distance;
  }
  shadows_.Begin(GetSunDirection(), centre, radius);
  ForEachBatch([this](const Solid& solid, std::size_t first, std::size_t count) {
    meshes_.Draw(solid.mesh, first, count);
  });
  shadows_.End();
}

void WorldPainter::BeginProgram(const Program& program, const CameraView& view) const {
  const Ref<Light> sun = Light::GetSun();
  const Colour sunColour = sun ? sun->colour : white;
  const float intensity = sun ? sun->intensity : 1;
  program.shader.Use();
  SetUniform(program.worldToClip, view.worldToClip);
  // A matrix of zeros and a depth in front of everything leaves all in the light.
  SetUniform(program.worldToMap,
             sun && !sun->castsShadows ? glm::mat4(0) : shadows_.GetWorldToMap());
  SetUniform(program.eye,
             view.orthographic ? glm::vec4(-view.forward, 0) : glm::vec4(view.position, 1));
  SetUniform(program.towardsSun, -GetSunDirection());
  SetUniform(program.sunColour, glm::vec3(ToVector(sunColour)) * intensity);
  SetUniform(program.ambient, glm::vec3(ToVector(sun ? sun->ambient : usualAmbient)));
  shadows_.Bind(shadowUnit);
}

void WorldPainter::SetLook(const Program& program, const Ref<Material>& material,
                           const Ref<Texture>& texture, const Ref<Texture>& alphaTexture) {
  SetUniform(program.materialColour, material ? ToVector(material->GetColour()) : glm::vec4(1));
  SetUniform(program.lit, material && material->GetShader() == "unlit" ? 0.0f : 1.0f);
  textures_.Bind(pictureUnit, texture);
  textures_.Bind(alphaPictureUnit, alphaTexture);
}

void WorldPainter::Draw(const CameraView& view) {
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glDepthMask(GL_TRUE);
  glDisable(GL_CULL_FACE);
  glDisable(GL_BLEND);
  if (!solids_.empty()) {
    BeginProgram(plain_, view);
    SetUniform(plain_.cutOff, 0.5f);
    ForEachBatch([this](const Solid& solid, std::size_t first, std::size_t count) {
      SetLook(plain_, solid.material, solid.material ? solid.material->GetMainTexture() : nullptr,
              nullptr);
      meshes_.Draw(solid.mesh, first, count);
    });
  }

  std::stable_sort(seeThrough_.begin(), seeThrough_.end(),
                   [](const SeeThrough& first, const SeeThrough& second) {
                     return std::tuple(first.groupOrder, -first.groupDistance, first.sortingOrder,
                                       -first.distance) <
                            std::tuple(second.groupOrder, -second.groupDistance,
                                       second.sortingOrder, -second.distance);
                   });
  triangles_.Clear();
  for (const SeeThrough& item : seeThrough_) {
    triangles_.Add(*item.renderer, view);
  }
  if (triangles_.GetIndices().empty()) {
    return;
  }
  meshes_.SetLoose(triangles_.GetVertices(), triangles_.GetIndices());
  glEnable(GL_BLEND);
  glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDepthMask(GL_FALSE);
  const Program* used = nullptr;
  for (const SeeThroughTriangles::Run& run : triangles_.GetRuns()) {
    const Program& program = run.material && run.material->GetShader() == "text" ? text_ : plain_;
    if (used != &program) {
      used = &program;
      BeginProgram(program, view);
      SetUniform(program.cutOff, 0.0f);
    }
    SetLook(program, run.material, run.texture, run.alphaTexture);
    meshes_.DrawLoose(run.firstIndex, run.indexCount);
  }
  glDepthMask(GL_TRUE);
}

void WorldPainter::ForgetDestroyed() {
  meshes_.ForgetDestroyed();
  triangles_.ForgetDestroyed();
}

}  // namespace engine
