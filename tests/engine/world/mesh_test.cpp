#include "engine/world/mesh.h"

#include <glm/geometric.hpp>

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

// Backface culling and lighting depend on this.
TEST_F(MeshTest, TrianglesAndNormalsOfAllShapesFaceOutwards) {
  std::vector<MeshPart> parts;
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
        parts.push_back(part);
        part.scale.x = -2;
        parts.push_back(part);
      }
    }
  }
  parts.push_back(MeshPart{.shape = MeshShape::Sphere, .cut = 0.5f});
  for (const MeshPart& part : parts) {
    MeshTriangles mesh;
    part.AddTo(mesh);
    ASSERT_FALSE(mesh.indices.empty());
    for (std::size_t first = 0; first < mesh.indices.size(); first += 3) {
      const auto getCorner = [&](std::size_t corner) -> const MeshVertex& {
        return mesh.vertices.at(mesh.indices[first + corner]);
      };
      const glm::vec3 front = glm::cross(getCorner(1).position - getCorner(0).position,
                                         getCorner(2).position - getCorner(0).position);
      const glm::vec3 normals = getCorner(0).normal + getCorner(1).normal + getCorner(2).normal;
      // Triangles at a tip may have no area, because two of their corners coincide.
      EXPECT_GE(glm::dot(front, normals), part.top == 0 ? -1e-6f : 1e-6f)
          << GetEnumerationName(part.shape) << ", rounding " << part.rounding << ", top "
          << part.top << ", scale " << part.scale.x << ", index " << first;
    }
  }
}

TEST_F(MeshTest, LoadsPartsWithSizeRoundingAndColours) {
  const Ref<Mesh> box = Load(R"("parts": [ { "shape": "Cube", "position": [0, 1, 0],
    "scale": [1, 2, 4], "rounding": 0.1, "colour": "#ffffff", "footColour": "#ff0000" } ])");
  EXPECT_EQ(box->GetBounds(), (Bounds{{0, 1, 0}, {0.5f, 1, 2}}));
  for (const MeshVertex& vertex : box->GetVertices()) {
    const int green = vertex.colour.green;
    EXPECT_EQ(green, vertex.position.y == 0   ? 0
                     : vertex.position.y == 2 ? 255
                     : vertex.position.y < 1  ? 13
                                              : 242);
  }

  const Ref<Mesh> cone =
      Load(R"("parts": [ { "shape": "Cylinder", "sides": 4, "top": 0, "rotation": [0, 45, 0] } ])");
  EXPECT_EQ(cone->GetIndices().size(), 3 * (4 + 8 + 4));

  const Ref<Mesh> lathe = Load(R"("parts": [ { "shape": "Lathe", "sides": 8,
    "profile": [ [0, 0], [1, 0], [1, 2] ] } ])");
  EXPECT_EQ(lathe->GetIndices().size(), 3 * (8 + 16));
  EXPECT_FLOAT_EQ(lathe->GetBounds().extents.x, 1);

  EXPECT_THROW(Load(R"("parts": [ { "shape": "Lathe" } ])"), FormatError);
  EXPECT_THROW(Load(R"("parts": [ { "shape": "Sphere", "sides": 2 } ])"), FormatError);
  EXPECT_THROW(Load(R"("parts": [ { "colour": "red" } ])"), FormatError);
}

TEST_F(MeshTest, SharesVerticesOnlyWhenNormalsAreGiven) {
  const std::string square =
      R"("positions": [[0, 0, 0], [0, 0, 1], [1, 0, 1], [1, 0, 0]], "indices": [0, 1, 2, 0, 2, 3])";
  EXPECT_EQ(Load(square + R"(, "normals": [[0, 1, 0], [0, 1, 0], [0, 1, 0], [0, 1, 0]])")
                ->GetVertices()
                .size(),
            4);
  const Ref<Mesh> flat = Load(square);
  ASSERT_EQ(flat->GetVertices().size(), 6);
  EXPECT_EQ(flat->GetVertices()[5].normal, glm::vec3(0, 1, 0));
  for (const auto& [members, place] :
       {std::pair(R"("positions": [[0, 0, 0]], "indices": [0, 0, 1])", "indices[2]: "),
        std::pair(R"("positions": [[0, 0, 0]], "indices": [0, 0])", "indices: "),
        std::pair(R"("positions": [[0, 0, 0]], "uvs": [[0, 0], [1, 1]])", "uvs: ")}) {
    try {
      Load(members);
      ADD_FAILURE() << members;
    } catch (const FormatError& error) {
      EXPECT_NE(std::string(error.what()).find(std::string(".json: ") + place), std::string::npos)
          << error.what();
    }
  }
}

}  // namespace MeshTests
}  // namespace engine
