/*
 * Picks a font from a list by its native size. Each lookup first rejects an empty list, and the
 * binary search by size relies on the list being in ascending order.
 */
#include "framework/ui/widgets/font_group.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void FontGroup::Describe(engine::TypeBuilder<FontGroup>& type) {
  type.Base<EngineDataAsset>();
  ENGINE_MEMBERS(FontGroup, fontsBySize_);
}
ENGINE_REGISTER_TYPE(FontGroup);

const engine::Ref<engine::Font>& FontGroup::GetSmallestFont() const {
  ThrowIfEmpty();
  return fontsBySize_.front();
}

const engine::Ref<engine::Font>& FontGroup::GetLargestFont() const {
  ThrowIfEmpty();
  return fontsBySize_.back();
}

const engine::Ref<engine::Font>& FontGroup::GetBestFontForSize(int fontSize) const {
  ThrowIfEmpty();
  const auto font = std::lower_bound(fontsBySize_.begin(), fontsBySize_.end(), fontSize,
                                     [](const engine::Ref<engine::Font>& candidate, int size) {
                                       return candidate->GetNativeSize() < size;
                                     });
  // With native sizes 16, 24 and 32, a request for 20 gives 24, and a request for 40 gives 32.
  return font == fontsBySize_.end() ? fontsBySize_.back() : *font;
}

void FontGroup::ThrowIfEmpty() const {
  // Calling front or back on an empty vector is undefined, so the lookups run this test first.
  if (fontsBySize_.empty()) {
    throw engine::ArgumentError("The font group \"" + GetName() + "\" has no fonts.");
  }
}

}  // namespace Brumbold::Ui
