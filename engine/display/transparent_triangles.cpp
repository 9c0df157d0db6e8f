/*
 * Turns renderers into world-space triangles in one shared list of vertices and one of indices,
 * and divides the indices into runs with the same material and textures. The public Add picks an
 * overload by the renderer's dynamic type. That overload calls BeginRun, appends its vertices and
 * indices at the end of the lists, and raises the last run's indexCount by the number of indices.
 * Things therefore stay in the order in which they were added. Clear empties the lists but keeps
 * the cached texts and the soft dot.
 */
#include "engine/display/transparent_triangles.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/base/services.h"
#include "engine/fonts/glyph_atlas.h"
#include "engine/maths/vectors.h"
#include "engine/scene/transform.h"

namespace engine {

// The three lists must be emptied together, because runs refer to positions in indices_, and
// indices to positions in vertices_.
void TransparentTriangles::Clear() {
  vertices_.clear();
  indices_.clear();
  runs_.clear();
}

// A renderer of any other type adds nothing.
void TransparentTriangles::Add(const Renderer& renderer, const CameraView& view) {
  if (const auto* const mesh = dynamic_cast<const MeshRenderer*>(&renderer)) {
    Add(*mesh);
  } else if (const auto* const sprite = dynamic_cast<const SpriteRenderer*>(&renderer)) {
    Add(*sprite);
  } else if (const auto* const particles = dynamic_cast<const ParticleSystem*>(&renderer)) {
    Add(*particles, view);
  } else if (const auto* const trail = dynamic_cast<const TrailRenderer*>(&renderer)) {
    Add(*trail, view);
  } else if (const auto* const text = dynamic_cast<const TextRenderer*>(&renderer)) {
    Add(*text);
  }
}

void TransparentTriangles::FreeDestroyed() {
  std::erase_if(texts_, [](const auto& entry) { return !entry.first; });
}

std::uint32_t TransparentTriangles::BeginRun(const Ref<Material>& material,
                                             const Ref<Texture>& texture,
                                             const Ref<Texture>& alphaTexture) {
  // Only the last run is compared, because joining an earlier one would change the drawing order.
  // Looks A, B, A give three runs.
  const bool continuesRun = !runs_.empty() && runs_.back().material == material &&
                            runs_.back().texture == texture &&
                            runs_.back().alphaTexture == alphaTexture;
  if (!continuesRun) {
    // The count starts at 0, and the caller must add to it whatever it appends to indices_.
    runs_.push_back({material, texture, alphaTexture, indices_.size(), 0});
  }
  return static_cast<std::uint32_t>(vertices_.size());
}

void TransparentTriangles::Add(const MeshRenderer& renderer) {
  const Ref<Mesh> mesh = renderer.GetShownMesh();
  if (!mesh) {
    return;
  }
  const Ref<Material>& material = renderer.GetMaterial();
  const std::uint32_t first =
      BeginRun(material, material ? material->GetMainTexture() : nullptr, nullptr);
  const glm::mat4& toWorld = renderer.GetTransform()->GetLocalToWorld();
  // The inverse transpose keeps normals perpendicular to surfaces under uneven scaling. If x is
  // doubled, the normal (1, 1, 0) becomes (0.5, 1, 0), still at a right angle to the surface
  // direction (1, -1, 0), which becomes (2, -1, 0).
  const glm::mat3 normalToWorld = glm::transpose(glm::inverse(glm::mat3(toWorld)));
  const Colour& tint = renderer.colour;
  for (MeshVertex vertex : mesh->GetVertices()) {
    vertex.position = glm::vec3(toWorld * glm::vec4(vertex.position, 1));
    // A zero normal has no direction to normalise. It stays zero, like the normals that the other
    // overloads write.
    if (vertex.normal != glm::vec3(0)) {
      vertex.normal = Normalised(normalToWorld * vertex.normal);
    }
    if (tint != white) {
      const Colour own = FromBytes(vertex.colour);
      vertex.colour = ToBytes({own.red * tint.red, own.green * tint.green, own.blue * tint.blue,
                               own.alpha * tint.alpha});
    }
    vertices_.push_back(vertex);
  }
  for (const std::uint32_t index : mesh->GetIndices()) {
    // The mesh counts from its own first vertex. If 100 vertices were there before, its index 2
    // becomes 102.
    indices_.push_back(first + index);
  }
  runs_.back().indexCount += mesh->GetIndices().size();
}

void TransparentTriangles::Add(const SpriteRenderer& renderer) {
  const Ref<Sprite>& sprite = renderer.sprite;
  // Return before BeginRun, so that a sprite that shows nothing doesn't leave an empty run between
  // two things with the same look.
  if (!sprite || !sprite->GetTexture()) {
    return;
  }
  BeginRun(renderer.GetMaterial(), sprite->GetTexture(), sprite->GetAlphaTexture());
  // Leave out the transparent margins, because the texture doesn't contain them.
  const glm::vec4& margins = sprite->GetMargins();
  const glm::vec2 size = sprite->GetSize();
  // For example, a size of 100 x 50 with the pivot in the middle gives the origin (50, 25). With
  // margins of 10 on the left and 20 on the right, and 100 pixels per unit, x goes from -0.4 to
  // 0.3.
  const glm::vec2 origin = size * sprite->GetPivot();
  // The corners of the drawn part, relative to the object's position.
  const glm::vec2 min = (glm::vec2(margins.x, margins.y) - origin) / sprite->GetPixelsPerUnit();
  const glm::vec2 max =
      (size - glm::vec2(margins.z, margins.w) - origin) / sprite->GetPixelsPerUnit();
  const glm::mat4& toWorld = renderer.GetTransform()->GetLocalToWorld();
  // Mirrors at the pivot, where x is 0. A part from -0.4 to 0.3 then starts at 0.4 and extends by
  // -0.7 to -0.3, while its texture coordinates stay the same. This also reverses the winding of
  // the triangles.
  const float mirror = renderer.flipX ? -1.0f : 1.0f;
  AddRectangle(glm::vec3(toWorld * glm::vec4(min.x * mirror, min.y, 0, 1)),
               glm::vec3(toWorld[0]) * ((max.x - min.x) * mirror),
               glm::vec3(toWorld[1]) * (max.y - min.y), sprite->GetOuterUv(), renderer.colour);
}

void TransparentTriangles::Add(const TextRenderer& renderer) {
  // Creates an empty entry when a text is added for the first time. FreeDestroyed removes it after
  // the text is gone.
  TextMesh& text = texts_[Ref<const TextRenderer>(&renderer)];
  text.Update(renderer);
  const UiMesh& mesh = text.GetMesh();
  const GlyphAtlas& glyphs = GetService<GlyphAtlas>();
  const std::uint32_t first =
      BeginRun(renderer.GetMaterial() ? renderer.GetMaterial() : glyphs.GetMaterial(),
               glyphs.GetTexture(), nullptr);
  const glm::mat4& toWorld = renderer.GetTransform()->GetLocalToWorld();
  for (const UiVertex& vertex : mesh.vertices) {
    vertices_.push_back({glm::vec3(toWorld * glm::vec4(vertex.position, 1)), glm::vec3(0),
                         vertex.uv, vertex.colour});
  }
  for (const std::uint32_t index : mesh.indices) {
    indices_.push_back(first + index);
  }
  runs_.back().indexCount += mesh.indices.size();
}

void TransparentTriangles::Add(const ParticleSystem& system, const CameraView& view) {
  if (system.GetParticles().empty()) {
    return;
  }
  const Ref<Sprite>& sprite = system.sprite;
  BeginRun(system.GetMaterial(), sprite ? sprite->GetTexture() : GetSoftDot(),
           sprite ? sprite->GetAlphaTexture() : nullptr);
  const glm::vec4 uv = sprite ? sprite->GetOuterUv() : glm::vec4(0, 0, 1, 1);
  for (const Particle& particle : system.GetParticles()) {
    const float size = system.GetCurrentSize(particle);
    // Sides along the camera's right and up vectors make the particle face the camera. Starting
    // half a side to the left and below keeps it centred on its position.
    AddRectangle(particle.position - (view.right + view.up) * (size / 2), view.right * size,
                 view.up * size, uv, system.GetCurrentColour(particle));
  }
}

void TransparentTriangles::Add(const TrailRenderer& trail, const CameraView& view) {
  const std::deque<TrailRenderer::Point>& points = trail.GetPoints();
  const Ref<Material>& material = trail.GetMaterial();
  std::uint32_t next = BeginRun(material, material ? material->GetMainTexture() : nullptr, nullptr);
  // Each point gets a vertex on either side of the trail.
  for (std::size_t index = 0; index < points.size(); ++index, next += 2) {
    const TrailRenderer::Point& point = points[index];
    const bool isFirst = index == 0 || point.startsSegment;
    const bool isLast = index + 1 == points.size() || points[index + 1].startsSegment;
    // At either end of a segment, the point itself replaces the missing neighbour, so the
    // direction comes from one side only. In between, it runs from the previous point to the next,
    // which smooths the bends.
    const TrailRenderer::Point& previousPoint = isFirst ? point : points[index - 1];
    const TrailRenderer::Point& nextPoint = isLast ? point : points[index + 1];
    const glm::vec3 along = nextPoint.position - previousPoint.position;
    // In an orthographic view all lines of sight are parallel, so the camera's position doesn't
    // matter.
    const glm::vec3 away = view.orthographic ? view.forward : point.position - view.position;
    // At a right angle to the line of sight, so that the camera sees the trail's full width.
    const glm::vec3 aside = Normalised(glm::cross(away, along)) * (trail.GetWidth(point) / 2);
    // From 0 at the end of the trail to 1 at the object. A trail always has at least two points.
    const float part = static_cast<float>(index) / static_cast<float>(points.size() - 1);
    const ByteColour colour = ToBytes(trail.GetColour(point));
    // The side at -aside must come first, because the corner numbers below rely on it. Along the
    // trail, u grows by index and not by length: five points get 0, 0.25, 0.5, 0.75 and 1, even
    // across segments.
    vertices_.push_back({point.position - aside, glm::vec3(0), {part, 0}, colour});
    vertices_.push_back({point.position + aside, glm::vec3(0), {part, 1}, colour});
    if (!isFirst) {
      // Connect the vertices with those of the previous point.
      for (const std::uint32_t corner : {0, 1, 3, 0, 3, 2}) {
        // If this point's vertices are 12 and 13, the triangles are 10, 11, 13 and 10, 13, 12.
        indices_.push_back(next - 2 + corner);
      }
      runs_.back().indexCount += 6;
    }
  }
}

// Call BeginRun first, because the indices are counted in the last run. The corners go from
// `corner` along `up`, then `across`, and back, and the two triangles share the diagonal from the
// first to the third.
void TransparentTriangles::AddRectangle(const glm::vec3& corner, const glm::vec3& across,
                                        const glm::vec3& up, const glm::vec4& uv,
                                        const Colour& colour) {
  const auto first = static_cast<std::uint32_t>(vertices_.size());
  const ByteColour bytes = ToBytes(colour);
  vertices_.push_back({corner, glm::vec3(0), {uv.x, uv.y}, bytes});
  vertices_.push_back({corner + up, glm::vec3(0), {uv.x, uv.w}, bytes});
  vertices_.push_back({corner + up + across, glm::vec3(0), {uv.z, uv.w}, bytes});
  vertices_.push_back({corner + across, glm::vec3(0), {uv.z, uv.y}, bytes});
  for (const std::uint32_t index : {0, 1, 2, 0, 2, 3}) {
    indices_.push_back(first + index);
  }
  runs_.back().indexCount += 6;
}

const Ref<Texture>& TransparentTriangles::GetSoftDot() {
  if (softDot_) {
    return softDot_;
  }
  constexpr int side = 32;
  std::vector<ByteColour> pixels;
  for (int row = 0; row < side; ++row) {
    for (int column = 0; column < side; ++column) {
      // Measure from the pixel's centre, so that the dot is symmetric. In row 15, column 3 is
      // about 0.78 from the middle, which gives an alpha of about 0.44. The corner pixels are
      // farther away than 1 and get 0.
      const glm::vec2 middle(static_cast<float>(column) + 0.5f, static_cast<float>(row) + 0.5f);
      // 1 in the centre of the dot, 0 at its edge.
      const float inside = std::clamp(1 - glm::length(middle / (side / 2.0f) - 1.0f), 0.0f, 1.0f);
      // The inner half is opaque.
      pixels.push_back(ToBytes({1, 1, 1, std::min(inside * 2, 1.0f)}));
    }
  }
  softDot_ = CreateDataAsset<Texture>();
  softDot_->SetPixels(side, side, std::move(pixels));
  return softDot_;
}

}  // namespace engine
