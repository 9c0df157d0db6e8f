#pragma once

#include <string>
#include <utility>

#include "engine/base/ref.h"
#include "engine/type/type.h"

namespace engine {
class RectTransform;
}

// Values of slots that are made of several parts.
namespace Brumbold::Ui {

// An element named by its place: the root, or the first one below it that is called like this.
struct RectTransformChild {
  static void Describe(engine::TypeBuilder<RectTransformChild>& type);

  RectTransformChild() = default;
  RectTransformChild(
      const engine::Ref<engine::RectTransform>& root,  // NOLINT: an element by itself
      std::string childName = {})
      : rootRectTransform(root), child(std::move(childName)) {}

  // The root when none is called so. Searches the tree: keep the result.
  engine::Ref<engine::RectTransform> GetRectTransform() const;

  bool operator==(const RectTransformChild& other) const = default;

  engine::Ref<engine::RectTransform> rootRectTransform;
  std::string child;
};

template <typename T>
struct StringPair {
  static void Describe(engine::TypeBuilder<StringPair>& type);

  std::string key;
  T value{};
};

using StringBoolPair = StringPair<bool>;
using StringIntPair = StringPair<int>;
using StringFloatPair = StringPair<float>;

}  // namespace Brumbold::Ui
