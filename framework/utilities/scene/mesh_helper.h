#pragma once

#include <glm/vec3.hpp>
#include <string>

#include "engine/world/mesh.h"
#include "framework/utilities/maths/angle.h"
#include "framework/utilities/maths/normal.h"

// Builds simple solids. Each stands on the upright axis, is turned so that this axis points along
// the generation axis, and is then moved to the origin. The mesh's former content is replaced; an
// empty mesh stands for a new one. All return the mesh, whose owner is the caller.
namespace Brumbold::Helper::MeshHelper {

using MeshReference = engine::Ref<engine::Mesh>;

inline constexpr Maths::Normal defaultGenerationAxis = Maths::Normal::up;

MeshReference GenerateCuboid(const MeshReference& mesh, const glm::vec3& size,
                             const glm::vec3& origin, const Maths::Normal& generationAxis,
                             const std::string& name);

// From the height `near` to the height `far`. Fewer than three sides give no closed solid, fewer
// than one an argument-out-of-range error.
MeshReference GenerateCone(const MeshReference& mesh, float near, float nearRadius, float far,
                           float farRadius, int numSides, const glm::vec3& origin,
                           const Maths::Normal& generationAxis, const std::string& name);
// The radii are the sine of the angle times the heights.
MeshReference GenerateCone(const MeshReference& mesh, float near, float far, Maths::Angle fov,
                           int numSides, const glm::vec3& origin,
                           const Maths::Normal& generationAxis, const std::string& name);
MeshReference GenerateCylinder(const MeshReference& mesh, float height, float radius, int nbSides,
                               const glm::vec3& origin, const Maths::Normal& generationAxis,
                               const std::string& name);
// A cone with four sides.
MeshReference GenerateFrustum(const MeshReference& mesh, float near, float far, Maths::Angle fov,
                              const glm::vec3& origin, const Maths::Normal& generationAxis,
                              const std::string& name);

// A ring of radius 1, with a tube of radius 0.3.
MeshReference GenerateTorus(const MeshReference& mesh, const glm::vec3& origin,
                            const Maths::Normal& generationAxis, const std::string& name);

// Always upright.
MeshReference GenerateSphere(const MeshReference& mesh, float radius, const glm::vec3& origin,
                             const std::string& name);

}  // namespace Brumbold::Helper::MeshHelper
