#pragma once

#include <vector>

#include "engine/fonts/font.h"
#include "framework/kernel/engine_data_asset.h"

namespace Brumbold::Ui {

// Fonts of one typeface, each made for a different size.
class FontGroup : public EngineDataAsset {
 public:
  static void Describe(engine::TypeBuilder<FontGroup>& type);

  // Sorted by native size, smallest first.
  const std::vector<engine::Ref<engine::Font>>& GetFonts() const { return fontsBySize_; }
  // Throw an ArgumentError if the group has no fonts.
  const engine::Ref<engine::Font>& GetSmallestFont() const;
  const engine::Ref<engine::Font>& GetLargestFont() const;

  // Returns the smallest font whose native size is at least fontSize, or the largest font if there
  // is none.
  const engine::Ref<engine::Font>& GetBestFontForSize(int fontSize) const;

 private:
  void ThrowIfEmpty() const;

  std::vector<engine::Ref<engine::Font>> fontsBySize_;
};

}  // namespace Brumbold::Ui
