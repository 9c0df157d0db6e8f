#include "engine/ui/sprite_mesh.h"

#include <glm/geometric.hpp>

#include "engine/assets/resource_library.h"
#include "engine/ui/fill_origins.h"
#include "tests/application_fixture.h"

namespace engine {
namespace SpriteMeshTests {

class SpriteMeshTest : public tests::ApplicationFixture {
 protected:
  SpriteMeshTest() {
    StartEmptyScene();
    WriteData("resources/Plain.json", R"({ "type": "Sprite" })");
    WriteData("resources/Framed.json", R"({ "type": "Sprite", "border": [10, 10, 10, 10] })");
    settings_.rectangle = {-50, -25, 100, 50};
    settings_.elementSize = {100, 50};
  }

  // 30 by 30 pixels.
  static Ref<Sprite> MakeSprite(const std::string& name) {
    const Ref<Sprite> sprite = GetService<ResourceLibrary>().Load<Sprite>(name);
    const Ref<Texture> texture = CreateDataAsset<Texture>();
    texture->SetPixels(30, 30, std::vector<ByteColour>(900));
    sprite->SetTexture(texture);
    return sprite;
  }

  TileCount Build(const Ref<Sprite>& sprite) {
    mesh_.Clear();
    return BuildSpriteMesh(*sprite, settings_, sprite->GetOuterUv(), mesh_);
  }

  // The part of the rectangle that the triangles cover, from 0 to 1.
  float GetCoveredFraction() const {
    float area = 0;
    for (std::size_t index = 0; index < mesh_.indices.size(); index += 3) {
      const glm::vec3& corner = mesh_.vertices[mesh_.indices[index]].position;
      area += glm::length(glm::cross(mesh_.vertices[mesh_.indices[index + 1]].position - corner,
                                     mesh_.vertices[mesh_.indices[index + 2]].position - corner)) /
              2;
    }
    return area / (settings_.rectangle.width * settings_.rectangle.height);
  }

  SpriteMeshSettings settings_;
  UiMesh mesh_;
};

TEST(AdjustBorders, ShrinksBordersEvenlyInSmallRectangles) {
  EXPECT_EQ(AdjustBorders({10, 20, 10, 20}, {0, 0, 100, 20}, {100, 20}), glm::vec4(5, 10, 5, 10));
  EXPECT_EQ(AdjustBorders({10, 20, 10, 20}, {0, 0, 100, 40}, {100, 40}), glm::vec4(10, 20, 10, 20));
}

TEST_F(SpriteMeshTest, BuildsTheExpectedQuadsForEachType) {
  struct Case {
    ImageType type;
    bool fillCentre;
    FillMethod method;
    float fill;
    int origin;
    std::size_t quads;
    float covered;
  };
  using enum ImageType;
  using enum FillMethod;
  const std::vector<Case> cases = {
      {Simple, true, Horizontal, 1, 0, 1, 1},
      {Sliced, true, Horizontal, 1, 0, 9, 1},
      {Sliced, false, Horizontal, 1, 0, 8, 1 - 0.8f * 0.6f},
      // 8 by 3 tiles in the centre, 22 at the edges, and the 4 corners.
      {Tiled, true, Horizontal, 1, 0, 24 + 22 + 4, 1},
      {Tiled, false, Horizontal, 1, 0, 22 + 4, 1 - 0.8f * 0.6f},
      {Filled, true, Horizontal, 0.3f, 1, 1, 0.3f},
      {Filled, true, Vertical, 0.3f, 0, 1, 0.3f},
      {Filled, true, Radial360, 1, 0, 1, 1},
      {Filled, true, Radial360, 0.0005f, 0, 0, 0},
      {Filled, true, Radial90, 0.5f, 0, 1, 0.5f},
      {Filled, true, Radial90, 0.5f, 3, 1, 0.5f},
      {Filled, true, Radial180, 0.25f, 0, 1, 0.25f},
      {Filled, true, Radial180, 0.75f, 1, 2, 0.75f},
      {Filled, true, Radial180, 0.75f, 2, 2, 0.75f},
      {Filled, true, Radial360, 0.25f, 0, 1, 0.25f},
      {Filled, true, Radial360, 0.625f, 1, 3, 0.625f},
      {Filled, true, Radial360, 0.875f, 3, 4, 0.875f},
      // Data files may hold an invalid origin.
      {Filled, true, Radial90, 0.5f, -7, 1, 0.5f},
  };
  const Ref<Sprite> sprite = MakeSprite("Framed");
  for (const Case& each : cases) {
    settings_.type = each.type;
    settings_.fillCentre = each.fillCentre;
    settings_.fillMethod = each.method;
    settings_.fillAmount = each.fill;
    settings_.fillOrigin = each.origin;
    for (const bool clockwise : {true, false}) {
      settings_.fillClockwise = clockwise;
      EXPECT_EQ(Build(sprite), TileCount::Exact);
      const std::string name = GetEnumerationName(each.type) + " " +
                               GetEnumerationName(each.method) + " " + std::to_string(each.fill) +
                               " from " + std::to_string(each.origin);
      EXPECT_EQ(mesh_.vertices.size(), each.quads * 4) << name;
      EXPECT_NEAR(GetCoveredFraction(), each.covered, 1e-5f) << name;
    }
  }
}

TEST_F(SpriteMeshTest, SlicedCentreIsCroppedInsteadOfSqueezed) {
  settings_.type = ImageType::Sliced;
  settings_.rectangle = {0, 0, 100, 25};
  settings_.elementSize = {100, 25};
  Build(MakeSprite("Framed"));
  constexpr std::size_t middle = 4 * 4;
  const glm::vec2 shown = mesh_.vertices[middle + 2].uv - mesh_.vertices[middle].uv;
  EXPECT_NEAR(shown.x, 10.0f / 30, 1e-5f);
  EXPECT_NEAR(shown.y, 5.0f / 30, 1e-5f);
}

TEST_F(SpriteMeshTest, RadialFillFollowsItsDirection) {
  const Ref<Sprite> sprite = MakeSprite("Plain");
  settings_.type = ImageType::Filled;
  settings_.fillAmount = 0.25f;
  // A quarter that is filled clockwise from the bottom is the lower left one.
  Build(sprite);
  EXPECT_EQ(mesh_.vertices[0].position, glm::vec3(-50, -25, 0));
  EXPECT_EQ(mesh_.vertices[2].position, glm::vec3(0, 0, 0));
  EXPECT_EQ(mesh_.vertices[2].uv, glm::vec2(0.5f));
  settings_.fillClockwise = false;
  Build(sprite);
  EXPECT_EQ(mesh_.vertices[0].position, glm::vec3(0, -25, 0));
  EXPECT_EQ(mesh_.vertices[2].position, glm::vec3(50, 0, 0));
}

TEST_F(SpriteMeshTest, FillStartsAtItsOrigin) {
  const struct {
    FillMethod method;
    int origin;
    float fill;
    glm::vec2 centre;
  } rows[] = {
      {FillMethod::Horizontal, int(OriginHorizontal::Left), 0.5f, {-25, 0}},
      {FillMethod::Horizontal, int(OriginHorizontal::Right), 0.5f, {25, 0}},
      {FillMethod::Vertical, int(OriginVertical::Top), 0.5f, {0, 12.5f}},
      {FillMethod::Radial180, int(Origin180::Bottom), 0.5f, {-25, 0}},
      {FillMethod::Radial180, int(Origin180::Left), 0.5f, {0, 12.5f}},
      {FillMethod::Radial180, int(Origin180::Top), 0.5f, {25, 0}},
      {FillMethod::Radial180, int(Origin180::Right), 0.5f, {0, -12.5f}},
      {FillMethod::Radial360, int(Origin360::Right), 0.25f, {25, -12.5f}},
      {FillMethod::Radial360, int(Origin360::Top), 0.25f, {25, 12.5f}},
      {FillMethod::Radial360, int(Origin360::Left), 0.25f, {-25, 12.5f}},
  };
  const Ref<Sprite> sprite = MakeSprite("Plain");
  settings_.type = ImageType::Filled;
  for (const auto& row : rows) {
    settings_.fillMethod = row.method;
    settings_.fillOrigin = row.origin;
    settings_.fillAmount = row.fill;
    Build(sprite);
    ASSERT_EQ(mesh_.vertices.size(), 4u);
    const glm::vec3 centre = (mesh_.vertices[0].position + mesh_.vertices[2].position) / 2.0f;
    EXPECT_EQ(glm::vec2(centre), row.centre) << GetEnumerationName(row.method) << row.origin;
  }
}

TEST_F(SpriteMeshTest, CropsTheLastTileAtTheEdge) {
  const Ref<Sprite> framed = MakeSprite("Framed");
  settings_.type = ImageType::Tiled;
  settings_.rectangle = {0, 0, 95, 50};
  settings_.elementSize = {95, 50};
  Build(framed);
  // Only half of the last tile in the lowest row fits.
  const UiVertex& corner = mesh_.vertices[7 * 4 + 2];
  EXPECT_EQ(corner.position, glm::vec3(85, 20, 0));
  EXPECT_NEAR(corner.uv.x, 0.5f, 1e-6f);
  EXPECT_NEAR(corner.uv.y, 2 / 3.0f, 1e-6f);

  const Ref<Sprite> plain = MakeSprite("Plain");
  Build(plain);
  EXPECT_EQ(mesh_.vertices.size(), 4u * 4 * 2)
      << "If the texture does not repeat, each tile needs its own quad.";
  plain->GetTexture()->wrap = TextureWrap::Repeat;
  Build(plain);
  ASSERT_EQ(mesh_.vertices.size(), 4u);
  EXPECT_NEAR(mesh_.vertices[2].uv.x, 95 / 30.0f, 1e-5f);
}

TEST_F(SpriteMeshTest, LimitsTheNumberOfTiles) {
  const Ref<Sprite> framed = MakeSprite("Framed");
  const Ref<Sprite> plain = MakeSprite("Plain");
  settings_.type = ImageType::Tiled;
  const std::vector<glm::vec2> sizes = {{1e5f, 1e5f}, {1e7f, 40}, {40, 1e7f}, {1e9f, 1e9f}};
  for (const glm::vec2& size : sizes) {
    settings_.rectangle = {0, 0, size.x, size.y};
    settings_.elementSize = size;
    for (const bool fillCentre : {true, false}) {
      settings_.fillCentre = fillCentre;
      EXPECT_EQ(Build(framed), TileCount::Reduced);
      EXPECT_LE(mesh_.vertices.size(), 65000u) << size.x;
      EXPECT_GT(mesh_.vertices.size(), 1000u) << size.x;
    }
    settings_.fillCentre = true;
    EXPECT_EQ(Build(plain), TileCount::Reduced);
    EXPECT_LE(mesh_.vertices.size(), 65000u) << size.x;
    EXPECT_NEAR(GetCoveredFraction(), 1, 1e-2f);
  }
}

}  // namespace SpriteMeshTests
}  // namespace engine
