#pragma once

#include <string>
#include <utility>

#include "engine/base/ref.h"
#include "engine/type/type.h"

namespace engine {
class RectTransform;
}

// Types that consist of several members, for use in a DataValue.
namespace Brumbold::Ui {

// Refers to the first element below the root that is named `child`, or to the root itself if there
// is none.
struct RectTransformChild {
  static void Describe(engine::TypeBuilder<RectTransformChild>& type);

  RectTransformChild() = default;
  RectTransformChild(
      const engine::Ref<engine::RectTransform>& root,  // NOLINT: implicit on purpose.
      std::string childName = {})
      : rootRectTransform(root), child(std::move(childName)) {}

  // Returns the first element below rootRectTransform that is named `child`, or rootRectTransform
  // if there is none. Cache the result, because this searches the hierarchy.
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
