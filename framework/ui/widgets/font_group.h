#pragma once

#include <vector>

#include "engine/fonts/font.h"
#include "framework/kernel/engine_data_asset.h"

namespace Brumbold::Ui {

// One typeface drawn for several sizes.
class FontGroup : public EngineDataAsset {
 public:
  static void Describe(engine::TypeBuilder<FontGroup>& type);

  // By their native sizes, smallest first.
  const std::vector<engine::Ref<engine::Font>>& GetFonts() const { return fontsBySize_; }
  // An argument error in a group without fonts.
  const engine::Ref<engine::Font>& GetSmallestFont() const;
  const engine::Ref<engine::Font>& GetLargestFont() const;

  // The first font that is drawn for this size or a larger one, else the largest.
  const engine::Ref<engine::Font>& GetBestFontForSize(int fontSize) const;

 private:
  void RequireFonts() const;

  std::vector<engine::Ref<engine::Font>> fontsBySize_;
};

}  // namespace Brumbold::Ui
