#pragma once

#include <glm/vec3.hpp>
#include <string>

#include "engine/world/mesh.h"
#include "framework/utilities/maths/angle.h"
#include "framework/utilities/maths/normal.h"

// These functions create simple solids. Each solid is built upright, turned so that its vertical
// axis points along the generation axis, then moved to `origin`. The functions replace the content
// of `mesh`, or create a new mesh if `mesh` is empty. They return the mesh, which the caller owns.
namespace Brumbold::Helper::MeshHelper {

using MeshReference = engine::Ref<engine::Mesh>;

inline constexpr Maths::Normal defaultGenerationAxis = Maths::Normal::up;

MeshReference GenerateCuboid(const MeshReference& mesh, const glm::vec3& size,
                             const glm::vec3& origin, const Maths::Normal& generationAxis,
                             const std::string& name);

// `near` and `far` are the distances from `origin` to the two ends of the cone. With only one or
// two sides, the cone has no volume. Throws ArgumentOutOfRangeError if `numSides` is less than 1.
MeshReference GenerateCone(const MeshReference& mesh, float near, float nearRadius, float far,
                           float farRadius, int numSides, const glm::vec3& origin,
                           const Maths::Normal& generationAxis, const std::string& name);
// The radii are `near` and `far`, each multiplied by the sine of `fov`.
MeshReference GenerateCone(const MeshReference& mesh, float near, float far, Maths::Angle fov,
                           int numSides, const glm::vec3& origin,
                           const Maths::Normal& generationAxis, const std::string& name);
MeshReference GenerateCylinder(const MeshReference& mesh, float height, float radius, int nbSides,
                               const glm::vec3& origin, const Maths::Normal& generationAxis,
                               const std::string& name);
// A truncated pyramid with four sides.
MeshReference GenerateFrustum(const MeshReference& mesh, float near, float far, Maths::Angle fov,
                              const glm::vec3& origin, const Maths::Normal& generationAxis,
                              const std::string& name);

// A ring of radius 1, with a tube of radius 0.3.
MeshReference GenerateTorus(const MeshReference& mesh, const glm::vec3& origin,
                            const Maths::Normal& generationAxis, const std::string& name);

// The sphere's poles are always at its top and bottom.
MeshReference GenerateSphere(const MeshReference& mesh, float radius, const glm::vec3& origin,
                             const std::string& name);

}  // namespace Brumbold::Helper::MeshHelper
