#include "engine/world/mesh.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <map>
#include <set>

#include "engine/assets/authored_data.h"
#include "engine/assets/resource_library.h"
#include "engine/base/errors.h"
#include "tests/application_fixture.h"

namespace engine {
namespace MeshTests {

class MeshTest : public tests::ApplicationFixture {
 protected:
  Ref<Mesh> Load(const std::string& members) {
    const std::string name = "Thing" + std::to_string(++count_);
    WriteData("resources/" + name + ".json", R"({ "type": "Mesh", )" + members + " }");
    // AuthoredData lists the files only once, and would not find the new file.
    GetService<AuthoredData>() = AuthoredData();
    return GetService<ResourceLibrary>().Load<Mesh>(name);
  }

 private:
  int count_ = 0;
};

void ExpectTrianglesToFaceOutwards(const MeshPart& part) {
  MeshTriangles mesh;
  part.AddTo(mesh);
  ASSERT_FALSE(mesh.indices.empty());
  for (std::size_t first = 0; first < mesh.indices.size(); first += 3) {
    const MeshVertex& a = mesh.vertices.at(mesh.indices[first]);
    const MeshVertex& b = mesh.vertices.at(mesh.indices[first + 1]);
    const MeshVertex& c = mesh.vertices.at(mesh.indices[first + 2]);
    // The triangle is visible from this direction.
    const glm::vec3 front = glm::cross(b.position - a.position, c.position - a.position);
    // Triangles at a tip may have no area, because two of their corners coincide.
    const float minimum = part.top == 0 ? -1e-6f : 1e-6f;
    EXPECT_GE(glm::dot(front, a.normal + b.normal + c.normal), minimum)
        << GetEnumerationName(part.shape) << ", rounding " << part.rounding << ", top " << part.top
        << ", scale " << part.scale.x << ", index " << first;
  }
}

// Back-face culling and lighting depend on this.
TEST(MeshPartTest, TrianglesAndNormalsOfAllShapesFaceOutwards) {
  for (const MeshShape shape : {MeshShape::Cube, MeshShape::Sphere, MeshShape::Cylinder,
                                MeshShape::Plane, MeshShape::Quad, MeshShape::Lathe}) {
    for (const float rounding : {0.0f, 0.2f}) {
      for (const float top : {0.0f, 0.5f, 1.0f}) {
        MeshPart part;
        part.shape = shape;
        part.rounding = rounding;
        part.top = top;
        part.scale = {2, 1, 0.8f};
        part.rotation = {20, 70, 130};
        part.profile = {{0, 0}, {0.4f, 0}, {0.1f, 0.5f}, {0.3f, 0.8f}, {0, 1}};
        ExpectTrianglesToFaceOutwards(part);
        // A negative scale mirrors the part.
        part.scale.x = -2;
        ExpectTrianglesToFaceOutwards(part);
      }
    }
  }
  ExpectTrianglesToFaceOutwards({.shape = MeshShape::Sphere, .cut = 0.5f});
}

TEST_F(MeshTest, LoadsBoxWithSizeRoundingAndColours) {
  const Ref<Mesh> box = Load(R"("parts": [ { "shape": "Cube", "position": [0, 1, 0],
    "scale": [1, 2, 4], "rounding": 0.1, "colour": "#ffffff", "footColour": "#ff0000" } ])");
  EXPECT_EQ(box->GetBounds(), (Bounds{{0, 1, 0}, {0.5f, 1, 2}}));
  // The box is 2 high. Its rounded edges are 0.1 from the bottom and the top, so their colours are
  // 5 % and 95 % of the way from red to white.
  std::map<long, std::set<int>> greenByPercentOfHeight;
  for (const MeshVertex& vertex : box->GetVertices()) {
    greenByPercentOfHeight[std::lround(vertex.position.y / 2 * 100)].insert(vertex.colour.green);
  }
  EXPECT_EQ(greenByPercentOfHeight,
            (std::map<long, std::set<int>>{{0, {0}}, {5, {13}}, {95, {242}}, {100, {255}}}));
}

TEST_F(MeshTest, LoadsRoundPartsWithTheirNumberOfSides) {
  const Ref<Mesh> cone = Load(R"("parts": [ { "shape": "Cylinder", "sides": 4, "top": 0 } ])");
  // Each side has two triangles in the wall, one at the bottom and one at the top. The tip of a
  // cone is a top that has shrunk to a point, so its triangles still exist.
  EXPECT_EQ(cone->GetIndices().size(), 3 * 4 * (2 + 1 + 1));

  const Ref<Mesh> lathe = Load(R"("parts": [ { "shape": "Lathe", "sides": 8,
    "profile": [ [0, 0], [1, 0], [1, 2] ] } ])");
  // This shape is open at the top, so it only has the wall and the bottom.
  EXPECT_EQ(lathe->GetIndices().size(), 3 * 8 * (2 + 1));
  EXPECT_FLOAT_EQ(lathe->GetBounds().extents.x, 1);
}

TEST_F(MeshTest, RefusesInvalidParts) {
  EXPECT_THROW(Load(R"("parts": [ { "shape": "Lathe" } ])"), FormatError) << "no profile";
  EXPECT_THROW(Load(R"("parts": [ { "shape": "Sphere", "sides": 2 } ])"), FormatError);
  EXPECT_THROW(Load(R"("parts": [ { "colour": "red" } ])"), FormatError);
}

TEST_F(MeshTest, SharesVerticesOnlyWhenNormalsAreGiven) {
  const std::string square =
      R"("positions": [[0, 0, 0], [0, 0, 1], [1, 0, 1], [1, 0, 0]], "indices": [0, 1, 2, 0, 2, 3])";
  const Ref<Mesh> smooth =
      Load(square + R"(, "normals": [[0, 1, 0], [0, 1, 0], [0, 1, 0], [0, 1, 0]])");
  EXPECT_EQ(smooth->GetVertices().size(), 4);
  const Ref<Mesh> flat = Load(square);
  ASSERT_EQ(flat->GetVertices().size(), 2 * 3) << "Each triangle must have its own vertices.";
  EXPECT_EQ(flat->GetVertices()[5].normal, glm::vec3(0, 1, 0));
}

TEST_F(MeshTest, ErrorsNameTheInvalidMember) {
  for (const auto& [members, invalidMember] :
       {std::pair(R"("positions": [[0, 0, 0]], "indices": [0, 0, 1])", "indices[2]"),
        std::pair(R"("positions": [[0, 0, 0]], "indices": [0, 0])", "indices"),
        std::pair(R"("positions": [[0, 0, 0]], "uvs": [[0, 0], [1, 1]])", "uvs")}) {
    try {
      Load(members);
      ADD_FAILURE() << "This mesh must be rejected: " << members;
    } catch (const FormatError& error) {
      const std::string expected = std::string(".json: ") + invalidMember + ": ";
      EXPECT_NE(std::string(error.what()).find(expected), std::string::npos) << error.what();
    }
  }
}

}  // namespace MeshTests
}  // namespace engine
