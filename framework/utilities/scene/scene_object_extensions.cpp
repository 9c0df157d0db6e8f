/*
 * Measures, relabels, searches and removes parts of the scene. The functions keep no state and
 * don't check their references, so callers must pass ones that aren't empty. Both removal
 * functions share one template, which takes the condition for a child. Layer changes and name
 * searches call themselves to reach deeper levels.
 */
#include "framework/utilities/scene/scene_object_extensions.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/base/object_heap.h"
#include "framework/utilities/values/list_extensions.h"

namespace Brumbold {

namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Transform;

// Tests direct children only. A child whose transform is in `exceptions` stays even if it meets
// the condition.
template <typename Condition>
void DestroyChildrenIf(const Ref<Transform>& transform,
                       const ExtensionMethods::TransformList& exceptions, Condition condition) {
  const Ref<SceneObject>& parent = transform->GetSceneObject();
  // The children stay in place while this loop runs, because they are destroyed at the end of the
  // frame.
  for (std::size_t index = 0; index < parent->GetChildCount(); ++index) {
    const Ref<SceneObject> child = parent->GetChild(index);
    if (condition(*child) && !ExtensionMethods::Contains(exceptions, child->GetTransform())) {
      engine::Destroy(child);
    }
  }
}

}  // namespace

glm::vec3 ExtensionMethods::DotProduct(const Ref<Transform>& transform, const glm::vec3& facing) {
  const glm::vec3 dots(glm::dot(transform->GetRight(), facing),
                       glm::dot(transform->GetUp(), facing),
                       glm::dot(transform->GetForward(), facing));
  // Dots of 0.6, -0.5 and 0.8 become 1, 0 and 1, because a half rounds to the even neighbour. The
  // sign limits larger values, which occur if `facing` is longer than 1: 2.7 becomes 3, then 1.
  return glm::sign(glm::roundEven(dots));
}

engine::Bounds ExtensionMethods::TotalBounds(const Ref<engine::Collider>& collider) {
  engine::Bounds bounds = collider->GetBounds();
  for (const Ref<engine::Collider>& each :
       collider->GetSceneObject()->GetComponentsInChildren<engine::Collider>()) {
    bounds.Enclose(each->GetBounds());
  }
  return bounds;
}

float ExtensionMethods::GetPathLength(const engine::NavigationPath& path) {
  float length = 0;
  if (path.status != engine::NavigationPath::Status::Invalid) {
    // Starts at 1 to pair each corner with the one before it, so a path with fewer than two
    // corners has length 0.
    for (std::size_t index = 1; index < path.corners.size(); ++index) {
      length += glm::distance(path.corners[index - 1], path.corners[index]);
    }
  }
  return length;
}

void ExtensionMethods::SetLayer(const Ref<SceneObject>& object, int layer, Children children) {
  object->SetLayer(layer);
  if (children == Children::Include) {
    for (std::size_t index = 0; index < object->GetChildCount(); ++index) {
      SetLayer(object->GetChild(index), layer, children);
    }
  }
}

void ExtensionMethods::DestroyChildren(const Ref<Transform>& transform,
                                       const TransformList& exceptions) {
  DestroyChildrenIf(transform, exceptions, [](const SceneObject&) { return true; });
}

void ExtensionMethods::DestroyActiveChildren(const Ref<Transform>& transform,
                                             const TransformList& exceptions) {
  DestroyChildrenIf(transform, exceptions,
                    [](const SceneObject& child) { return child.IsActiveInHierarchy(); });
}

Ref<SceneObject> ExtensionMethods::ReturnDecendantOfParent(const Ref<SceneObject>& parent,
                                                           std::string_view descendantName) {
  for (std::size_t index = 0; index < parent->GetChildCount(); ++index) {
    const Ref<SceneObject> child = parent->GetChild(index);
    if (child->GetName() == descendantName) {
      return child;
    }
    // Searches below this child before trying its next sibling, so a match deep under the first
    // child wins over a second child with the same name.
    if (const Ref<SceneObject> found = ReturnDecendantOfParent(child, descendantName)) {
      return found;
    }
  }
  return {};
}

}  // namespace Brumbold
