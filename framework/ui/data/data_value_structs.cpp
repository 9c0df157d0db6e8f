/*
 * Describes the members of two struct types to the type system and looks up the element that a
 * RectTransformChild stands for.
 */
#include "framework/ui/data/data_value_structs.h"

#include "engine/type/type_builder.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold::Ui {

void RectTransformChild::Describe(engine::TypeBuilder<RectTransformChild>& type) {
  ENGINE_MEMBERS(RectTransformChild, rootRectTransform, child);
}

engine::Ref<engine::RectTransform> RectTransformChild::GetRectTransform() const {
  if (child.empty()) {
    return rootRectTransform;
  }
  // The root must not be null here, whereas an empty name returns even a null root. Inactive
  // elements can match too.
  for (const engine::Ref<engine::RectTransform>& element :
       rootRectTransform->GetSceneObject()->GetComponentsInChildren<engine::RectTransform>(
           engine::Inactive::Include)) {
    if (element->GetName() == child) {
      return element;
    }
  }
  // A name that no descendant has means the root, too.
  return rootRectTransform;
}

template <typename T>
void StringPair<T>::Describe(engine::TypeBuilder<StringPair>& type) {
  ENGINE_MEMBERS(StringPair, key, value);
}

// Each T needs a line here, because Describe is defined only in this source file.
template struct StringPair<bool>;
template struct StringPair<int>;
template struct StringPair<float>;

}  // namespace Brumbold::Ui
