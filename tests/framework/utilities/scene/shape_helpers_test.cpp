#include <glm/geometric.hpp>

#include "engine/maths/rotation.h"
#include "framework/utilities/scene/collider_helper.h"
#include "framework/utilities/scene/mesh_helper.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace ShapeHelpersTests {

using Helper::MeshHelper::defaultGenerationAxis;
using Helper::MeshHelper::MeshReference;
using Maths::Angle;
using Maths::Normal;

class MeshHelperTest : public tests::ApplicationFixture {
 protected:
  // Checks that all triangles face the same way as their normals. Ignores triangles without area.
  static void ExpectFacesAlongNormals(const engine::Mesh& mesh) {
    const auto& vertices = mesh.GetVertices();
    const auto& indices = mesh.GetIndices();
    for (std::size_t place = 0; place < indices.size(); place += 3) {
      const engine::MeshVertex& first = vertices[indices[place]];
      const glm::vec3 facing = glm::cross(vertices[indices[place + 1]].position - first.position,
                                          vertices[indices[place + 2]].position - first.position);
      if (glm::length(facing) > 1e-5f) {
        EXPECT_GT(glm::dot(facing, first.normal), 0)
            << mesh.GetName() << ", triangle " << place / 3;
      }
    }
  }
};

constexpr glm::vec3 solidOrigin(1, 2, 3);

TEST_F(MeshHelperTest, GeneratesSolidsThatFaceOutwards) {
  const struct {
    MeshReference mesh;
    std::size_t vertices;
    std::size_t triangles;
  } rows[] = {
      // Six faces, each with its own corners.
      {Helper::MeshHelper::GenerateCuboid({}, {1, 2, 3}, solidOrigin, Normal::right, "cuboid"),
       6 * 4, 6 * 2},
      // With 8 sides, each cap has a centre and 8 vertices. The curved surface has two rings of 9.
      // One of the far cap's triangles has no area.
      {Helper::MeshHelper::GenerateCylinder({}, 2, 1, 8, solidOrigin, Normal::right, "cylinder"),
       2 * (1 + 8) + 2 * 9, 8 + (8 + 1) + 8 * 2},
      // 25 rings of 19 vertices. There are always two triangles for each vertex.
      {Helper::MeshHelper::GenerateTorus({}, solidOrigin, Normal::right, "torus"), 25 * 19,
       25 * 19 * 2},
      // 16 rings of 25 vertices, and two poles. There are always two triangles for each vertex.
      {Helper::MeshHelper::GenerateSphere({}, 2, solidOrigin, "sphere"), 16 * 25 + 2,
       (16 * 25 + 2) * 2},
  };
  for (const auto& row : rows) {
    EXPECT_EQ(row.mesh->GetVertices().size(), row.vertices) << row.mesh->GetName();
    EXPECT_EQ(row.mesh->GetIndices().size(), 3 * row.triangles) << row.mesh->GetName();
    ExpectFacesAlongNormals(*row.mesh);
  }
}

TEST_F(MeshHelperTest, ACylinderExtendsAlongItsAxis) {
  constexpr float height = 2;
  constexpr int sides = 8;
  const MeshReference cylinder = Helper::MeshHelper::GenerateCylinder(
      {}, height, 1, sides, solidOrigin, Normal::right, "cylinder");
  const glm::vec3 nearCentre = cylinder->GetVertices()[0].position;
  const glm::vec3 farCentre = cylinder->GetVertices()[1 + sides].position;
  EXPECT_EQ(nearCentre, solidOrigin);
  EXPECT_NEAR(glm::distance(farCentre, solidOrigin + glm::vec3(height, 0, 0)), 0, 1e-5f);
}

TEST_F(MeshHelperTest, AllVerticesOfASphereAreOnItsSurface) {
  const MeshReference sphere = Helper::MeshHelper::GenerateSphere({}, 2, solidOrigin, "sphere");
  for (const engine::MeshVertex& vertex : sphere->GetVertices()) {
    EXPECT_NEAR(glm::distance(vertex.position, solidOrigin), 2, 1e-5f);
  }
  EXPECT_EQ(sphere->GetVertices()[0].uv, glm::vec2(0, 1)) << "The first vertex is the top pole.";
}

TEST_F(MeshHelperTest, CanOverwriteAnExistingMesh) {
  const MeshReference mesh = Helper::MeshHelper::GenerateCuboid({}, glm::vec3(1), glm::vec3(0),
                                                                defaultGenerationAxis, "box");
  EXPECT_EQ(mesh->GetBounds(), (engine::Bounds{glm::vec3(0), glm::vec3(0.5f)}));
  Helper::MeshHelper::GenerateFrustum(mesh, 1, 3, Angle::FromDegrees(30), glm::vec3(0),
                                      defaultGenerationAxis, "view");
  EXPECT_EQ(mesh->GetName(), "view");
  EXPECT_NE(mesh->GetBounds(), (engine::Bounds{glm::vec3(0), glm::vec3(0.5f)}))
      << "The mesh must no longer have the shape of the box.";
}

TEST_F(MeshHelperTest, TheEndsOfAFrustumGrowWithTheirDistance) {
  constexpr float nearDistance = 1;
  constexpr float farDistance = 3;
  const MeshReference mesh =
      Helper::MeshHelper::GenerateFrustum({}, nearDistance, farDistance, Angle::FromDegrees(30),
                                          glm::vec3(0), defaultGenerationAxis, "view");
  // A frustum has 4 sides: each end has a centre and 4 vertices, and the sides two rings of 5.
  EXPECT_EQ(mesh->GetVertices().size(), 2u * (1 + 4) + 2 * 5);
  // The radius of each end is its distance, multiplied by the sine of 30 degrees.
  const glm::vec3 nearCorner = mesh->GetVertices()[1].position;
  const glm::vec3 farCorner = mesh->GetVertices()[6].position;
  EXPECT_NEAR(glm::distance(nearCorner, glm::vec3(0, nearDistance, 0)), nearDistance * 0.5f, 1e-5f);
  EXPECT_NEAR(glm::distance(farCorner, glm::vec3(0, farDistance, 0)), farDistance * 0.5f, 1e-5f);
}

TEST_F(MeshHelperTest, ACylinderNeedsAtLeastOneSide) {
  EXPECT_THROW(Helper::MeshHelper::GenerateCylinder({}, 1, 1, 0, {}, Normal::up, "none"),
               engine::ArgumentOutOfRangeError);
}

class ColliderHelperTest : public tests::ApplicationFixture {
 protected:
  ColliderHelperTest() { StartEmptyScene(); }

  static engine::Ref<engine::BoxCollider> CreateBox(const glm::vec3& size,
                                                    const glm::vec3& position = glm::vec3(0),
                                                    const glm::vec3& angles = glm::vec3(0)) {
    const auto box = engine::GetService<engine::Scenes>()
                         .CreateObject("Box")
                         ->AddComponent<engine::BoxCollider>();
    box->size = size;
    box->GetTransform()->SetPosition(position);
    box->GetTransform()->SetLocalAngles(angles);
    return box;
  }
};

TEST_F(ColliderHelperTest, ListsTheCornersOfABoxInOrder) {
  const auto box = CreateBox(glm::vec3(2));
  box->centre = {0, 1, 0};
  const ColliderHelper::Corners corners = ColliderHelper::GetBoxColliderWorldCorners(*box);
  constexpr std::size_t upperRightWithHighestZ = 0;
  constexpr std::size_t lowerLeftWithLowestZ = 6;
  EXPECT_EQ(corners[upperRightWithHighestZ], glm::vec3(1, 2, 1));
  EXPECT_EQ(corners[lowerLeftWithLowestZ], glm::vec3(-1, 0, -1));
}

TEST_F(ColliderHelperTest, DetectsIntersectingBoxes) {
  const auto unit = CreateBox(glm::vec3(1));
  const struct {
    glm::vec3 size;
    glm::vec3 position;
    glm::vec3 angles;
    bool intersects;
  } rows[] = {
      {glm::vec3(1), {0.9f, 0, 0}, {}, true},
      {glm::vec3(1), {1.1f, 0, 0}, {}, false},
      {glm::vec3(0.1f), {0, 0, 0}, {}, true},
      {glm::vec3(20), {0, 0, 0}, {0, 30, 0}, true},
      // Thin boxes that cross the unit box. No corner of either box is inside the other.
      {{9, 0.1f, 0.1f}, {0, 0, 0}, {}, true},
      {{0.1f, 9, 0.1f}, {0, 0, 0}, {}, true},
      // A plate that cuts off one corner of the unit box.
      {{9, 9, 0.01f}, {-0.4f, 0.4f, 0.4f}, {45, -45, 0}, true},
      // Only its bounds overlap the unit box, not the box itself.
      {{9, 0.1f, 0.1f}, {1, 0, 1}, {0, 45, 0}, false},
  };
  for (const auto& row : rows) {
    const auto other = CreateBox(row.size, row.position, row.angles);
    const auto index = &row - rows;
    EXPECT_EQ(ColliderHelper::BoxCollidersIntersect(*unit, *other), row.intersects)
        << "row " << index;
    EXPECT_EQ(ColliderHelper::BoxCollidersIntersect(*other, *unit), row.intersects)
        << "row " << index << ", with swapped boxes";
  }
}

TEST_F(ColliderHelperTest, DetectsIntersectionsAtAnyEdge) {
  // The boxes lie across each other, and only one edge of each reaches into the other. Each edge is
  // 0.707 units from the middle of its box, so the boxes touch if they are 1.414 units apart.
  for (const float below : {45.0f, 135.0f, 225.0f, 315.0f}) {
    for (const float above : {45.0f, 135.0f, 225.0f, 315.0f}) {
      const auto lower = CreateBox({9, 1, 1}, {0, 0, 0}, {below, 0, 0});
      const auto upper = CreateBox({1, 1, 9}, {0, 1.4f, 0}, {0, 0, above});
      EXPECT_TRUE(ColliderHelper::BoxCollidersIntersect(*lower, *upper)) << below << " " << above;
      upper->GetTransform()->SetPosition({0, 1.45f, 0});
      EXPECT_FALSE(ColliderHelper::BoxCollidersIntersect(*lower, *upper));
    }
  }
}

}  // namespace ShapeHelpersTests
}  // namespace Brumbold
