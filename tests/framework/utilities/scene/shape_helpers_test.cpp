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
  // Checks that all triangles face the same way as their normals, or the opposite way if `sense` is
  // -1.
  static void ExpectFacesAlongNormals(const engine::Mesh& mesh, float sense) {
    const auto& vertices = mesh.GetVertices();
    const auto& indices = mesh.GetIndices();
    for (std::size_t place = 0; place < indices.size(); place += 3) {
      const engine::MeshVertex& first = vertices[indices[place]];
      const glm::vec3 facing = glm::cross(vertices[indices[place + 1]].position - first.position,
                                          vertices[indices[place + 2]].position - first.position);
      if (glm::length(facing) > 1e-5f) {
        EXPECT_GT(glm::dot(facing, first.normal) * sense, 0) << mesh.GetName() << " " << place;
      }
    }
  }
};

TEST_F(MeshHelperTest, GeneratesSolidsThatFaceOutwards) {
  const glm::vec3 origin(1, 2, 3);
  const struct {
    MeshReference mesh;
    std::size_t vertices;
    std::size_t indices;
  } rows[] = {
      {Helper::MeshHelper::GenerateCuboid({}, {1, 2, 3}, origin, Normal::right, "cuboid"), 24, 36},
      {Helper::MeshHelper::GenerateCylinder({}, 2, 1, 8, origin, Normal::right, "cylinder"), 36,
       99},
      {Helper::MeshHelper::GenerateTorus({}, origin, Normal::right, "torus"), 475, 2850},
      {Helper::MeshHelper::GenerateSphere({}, 2, origin, "sphere"), 402, 2412},
  };
  for (const auto& row : rows) {
    EXPECT_EQ(row.mesh->GetVertices().size(), row.vertices) << row.mesh->GetName();
    EXPECT_EQ(row.mesh->GetIndices().size(), row.indices) << row.mesh->GetName();
    ExpectFacesAlongNormals(*row.mesh, 1);
  }
  EXPECT_EQ(rows[1].mesh->GetVertices()[0].position, origin);
  EXPECT_NEAR(glm::distance(rows[1].mesh->GetVertices()[9].position, origin + glm::vec3(2, 0, 0)),
              0, 1e-5f);
  for (const engine::MeshVertex& vertex : rows[3].mesh->GetVertices()) {
    EXPECT_NEAR(glm::distance(vertex.position, origin), 2, 1e-5f);
  }
  EXPECT_EQ(rows[3].mesh->GetVertices()[0].uv, glm::vec2(0, 1));
}

TEST_F(MeshHelperTest, CanOverwriteAnExistingMesh) {
  const MeshReference mesh = Helper::MeshHelper::GenerateCuboid({}, glm::vec3(1), glm::vec3(0),
                                                                defaultGenerationAxis, "box");
  EXPECT_EQ(mesh->GetBounds(), (engine::Bounds{glm::vec3(0), glm::vec3(0.5f)}));
  Helper::MeshHelper::GenerateFrustum(mesh, 1, 3, Angle::FromDegrees(30), glm::vec3(0),
                                      defaultGenerationAxis, "view");
  EXPECT_EQ(mesh->GetName(), "view");
  EXPECT_EQ(mesh->GetVertices().size(), 20u);
  EXPECT_NEAR(glm::distance(mesh->GetVertices()[1].position, glm::vec3(0, 1, 0)), 0.5f, 1e-5f);
  EXPECT_NEAR(glm::distance(mesh->GetVertices()[6].position, glm::vec3(0, 3, 0)), 1.5f, 1e-5f);
  EXPECT_THROW(Helper::MeshHelper::GenerateCylinder(mesh, 1, 1, 0, {}, Normal::up, "none"),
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
  EXPECT_EQ(corners[0], glm::vec3(1, 2, 1));
  EXPECT_EQ(corners[6], glm::vec3(-1, 0, -1));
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
    EXPECT_EQ(ColliderHelper::BoxCollidersIntersect(*unit, *other), row.intersects) << &row - rows;
    EXPECT_EQ(ColliderHelper::BoxCollidersIntersect(*other, *unit), row.intersects) << &row - rows;
  }
}

TEST_F(ColliderHelperTest, DetectsIntersectionsAtAnyEdge) {
  // The boxes lie across each other, and only one edge of each reaches into the other.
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
