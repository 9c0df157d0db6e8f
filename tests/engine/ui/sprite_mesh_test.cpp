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

  // Builds the mesh for both directions of a fill, and checks how many quads it has and which
  // fraction of the rectangle they cover.
  void ExpectQuadsAndCoverage(const Ref<Sprite>& sprite, std::size_t quads, float coveredFraction) {
    for (const bool clockwise : {true, false}) {
      settings_.fillClockwise = clockwise;
      EXPECT_EQ(Build(sprite), TileCount::Exact);
      EXPECT_EQ(mesh_.vertices.size(), quads * verticesPerQuad)
          << GetEnumerationName(settings_.type);
      EXPECT_NEAR(GetCoveredFraction(), coveredFraction, 1e-5f)
          << GetEnumerationName(settings_.type);
    }
  }

  // The part of the rectangle that the triangles cover, from 0 to 1.
  float GetCoveredFraction() const {
    const auto getCorner = [this](std::size_t index) {
      return mesh_.vertices[mesh_.indices[index]].position;
    };
    float area = 0;
    for (std::size_t triangle = 0; triangle < mesh_.indices.size(); triangle += 3) {
      const glm::vec3 firstSide = getCorner(triangle + 1) - getCorner(triangle);
      const glm::vec3 secondSide = getCorner(triangle + 2) - getCorner(triangle);
      area += glm::length(glm::cross(firstSide, secondSide)) / 2;
    }
    return area / (settings_.rectangle.width * settings_.rectangle.height);
  }

  static constexpr std::size_t verticesPerQuad = 4;
  // The first and the third vertex of each quad.
  static constexpr std::size_t lowerLeft = 0;
  static constexpr std::size_t upperRight = 2;

  SpriteMeshSettings settings_;
  UiMesh mesh_;
};

TEST(AdjustBorders, ShrinksTheBordersOfAShortAxis) {
  // The lower and upper borders need 2 * 20 units, but the rectangle is only 20 units high.
  EXPECT_EQ(AdjustBorders({10, 20, 10, 20}, {0, 0, 100, 20}, {100, 20}), glm::vec4(10, 10, 10, 10));
  EXPECT_EQ(AdjustBorders({10, 20, 10, 20}, {0, 0, 100, 40}, {100, 40}), glm::vec4(10, 20, 10, 20));
}

TEST_F(SpriteMeshTest, BordersAndTilesHaveTheirOwnQuads) {
  const Ref<Sprite> sprite = MakeSprite("Framed");
  settings_.type = ImageType::Simple;
  ExpectQuadsAndCoverage(sprite, 1, 1);

  settings_.type = ImageType::Sliced;
  ExpectQuadsAndCoverage(sprite, 3 * 3, 1);
  // Between the borders of 10 units, there are 80 by 30 of the 100 by 50 units.
  constexpr float centre = 0.8f * 0.6f;
  settings_.fillCentre = false;
  ExpectQuadsAndCoverage(sprite, 3 * 3 - 1, 1 - centre);

  // The tiles are 10 by 10 units, so there are 8 by 3 in the centre and 22 at the edges.
  settings_.type = ImageType::Tiled;
  constexpr std::size_t edgesAndCorners = 2 * (8 + 3) + 4;
  ExpectQuadsAndCoverage(sprite, edgesAndCorners, 1 - centre);
  settings_.fillCentre = true;
  ExpectQuadsAndCoverage(sprite, 8 * 3 + edgesAndCorners, 1);
}

TEST_F(SpriteMeshTest, FillCoversItsFractionOfTheArea) {
  struct Case {
    FillMethod method;
    int origin;
    float fill;
    std::size_t quads;
  };
  const std::vector<Case> cases = {
      {FillMethod::Horizontal, int(OriginHorizontal::Right), 0.3f, 1},
      {FillMethod::Vertical, int(OriginVertical::Bottom), 0.3f, 1},
      {FillMethod::Radial90, int(Origin90::BottomLeft), 0.5f, 1},
      {FillMethod::Radial90, int(Origin90::BottomRight), 0.5f, 1},
      // A radial fill has a quad for each half or quarter that it has reached.
      {FillMethod::Radial180, int(Origin180::Bottom), 0.25f, 1},
      {FillMethod::Radial180, int(Origin180::Left), 0.75f, 2},
      {FillMethod::Radial180, int(Origin180::Top), 0.75f, 2},
      {FillMethod::Radial360, int(Origin360::Bottom), 0.25f, 1},
      {FillMethod::Radial360, int(Origin360::Right), 0.625f, 3},
      {FillMethod::Radial360, int(Origin360::Left), 0.875f, 4},
      // A complete fill is not divided.
      {FillMethod::Radial360, int(Origin360::Bottom), 1, 1},
  };
  const Ref<Sprite> sprite = MakeSprite("Framed");
  settings_.type = ImageType::Filled;
  for (const Case& each : cases) {
    SCOPED_TRACE(GetEnumerationName(each.method) + " from " + std::to_string(each.origin));
    settings_.fillMethod = each.method;
    settings_.fillOrigin = each.origin;
    settings_.fillAmount = each.fill;
    ExpectQuadsAndCoverage(sprite, each.quads, each.fill);
  }

  // Such a small part is not drawn.
  settings_.fillAmount = 0.0005f;
  ExpectQuadsAndCoverage(sprite, 0, 0);

  // Data files may contain an invalid origin.
  settings_.fillMethod = FillMethod::Radial90;
  settings_.fillOrigin = -7;
  settings_.fillAmount = 0.5f;
  ExpectQuadsAndCoverage(sprite, 1, 0.5f);
}

TEST_F(SpriteMeshTest, RadialFillFollowsItsDirection) {
  const Ref<Sprite> sprite = MakeSprite("Plain");
  settings_.type = ImageType::Filled;
  settings_.fillAmount = 0.25f;
  // A quarter that is filled clockwise from the bottom is the lower left one.
  Build(sprite);
  EXPECT_EQ(mesh_.vertices[lowerLeft].position, glm::vec3(-50, -25, 0));
  EXPECT_EQ(mesh_.vertices[upperRight].position, glm::vec3(0, 0, 0));
  EXPECT_EQ(mesh_.vertices[upperRight].uv, glm::vec2(0.5f));
  // In the other direction, it is the lower right one.
  settings_.fillClockwise = false;
  Build(sprite);
  EXPECT_EQ(mesh_.vertices[lowerLeft].position, glm::vec3(0, -25, 0));
  EXPECT_EQ(mesh_.vertices[upperRight].position, glm::vec3(50, 0, 0));
}

TEST_F(SpriteMeshTest, FillStartsAtItsOrigin) {
  const struct {
    FillMethod method;
    int origin;
    float fill;
    // The middle of the filled part. The whole rectangle reaches from (-50, -25) to (50, 25).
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
    ASSERT_EQ(mesh_.vertices.size(), verticesPerQuad);
    const glm::vec3 centre =
        (mesh_.vertices[lowerLeft].position + mesh_.vertices[upperRight].position) / 2.0f;
    EXPECT_EQ(glm::vec2(centre), row.centre) << GetEnumerationName(row.method) << row.origin;
  }
}

TEST_F(SpriteMeshTest, CropsTheLastTileAtTheEdge) {
  settings_.type = ImageType::Tiled;
  settings_.rectangle = {0, 0, 95, 50};
  settings_.elementSize = {95, 50};
  Build(MakeSprite("Framed"));
  // Between the borders, there are 75 units for tiles of 10. So each row has eight tiles, and only
  // half of the last one fits.
  constexpr std::size_t lastTileOfFirstRow = 7 * verticesPerQuad;
  const UiVertex& corner = mesh_.vertices[lastTileOfFirstRow + upperRight];
  EXPECT_EQ(corner.position, glm::vec3(95 - 10, 10 + 10, 0));
  // The tile shows the sprite's centre, from 10 to 20 of its 30 pixels. Its right half is cut off.
  EXPECT_NEAR(corner.uv.x, 15 / 30.0f, 1e-6f);
  EXPECT_NEAR(corner.uv.y, 20 / 30.0f, 1e-6f);
}

TEST_F(SpriteMeshTest, RepeatingTextureNeedsOnlyOneQuad) {
  settings_.type = ImageType::Tiled;
  settings_.rectangle = {0, 0, 95, 50};
  settings_.elementSize = {95, 50};
  const Ref<Sprite> plain = MakeSprite("Plain");
  Build(plain);
  // Tiles of 30 by 30 units fill the rectangle in 4 columns and 2 rows.
  EXPECT_EQ(mesh_.vertices.size(), 4 * 2 * verticesPerQuad);
  plain->GetTexture()->wrap = TextureWrap::Repeat;
  Build(plain);
  ASSERT_EQ(mesh_.vertices.size(), verticesPerQuad);
  EXPECT_NEAR(mesh_.vertices[upperRight].uv.x, 95 / 30.0f, 1e-5f);
}

TEST_F(SpriteMeshTest, UsesLargerTilesIfThereAreTooMany) {
  constexpr std::size_t maxVertices = 65000;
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
      EXPECT_LE(mesh_.vertices.size(), maxVertices) << size.x;
      EXPECT_GT(mesh_.vertices.size(), 1000u) << "There are far fewer tiles than allowed.";
    }
    settings_.fillCentre = true;
    EXPECT_EQ(Build(plain), TileCount::Reduced);
    EXPECT_LE(mesh_.vertices.size(), maxVertices) << size.x;
    EXPECT_NEAR(GetCoveredFraction(), 1, 1e-2f);
  }
}

}  // namespace SpriteMeshTests
}  // namespace engine
