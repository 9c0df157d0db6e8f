/*
 * Declares the gem row, which adds a progress bar and a set of images that take their colours from
 * a theme to the general upgrade row.
 */
#pragma once

#include <vector>

#include "framework/ui/scrolling/progress_bar_scaler.h"
#include "game/menus/base/theme_collection.h"
#include "game/menus/base/upgrade_cell.h"

namespace Game {

// The row of an item that the player upgrades with hard currency (gems).
class IapUpgradeCell final : public UpgradeCell {
 public:
  static void Describe(engine::TypeBuilder<IapUpgradeCell>& type);

  bool IsAffordable() const override;
  void OnInstantiate() override;
  void ThemeCell(const IAPThemeData::Theme& theme);

  engine::Ref<Brumbold::Ui::ProgressBarScaler> progressBar;

 private:
  struct ThemedImage {
    static void Describe(engine::TypeBuilder<ThemedImage>& type);

    engine::Ref<Brumbold::Ui::BrumboldImage> image;
    IAPThemeData::ColourEnum colourEnum = IAPThemeData::ColourEnum::Primary;
  };

  // Each entry names the theme colour that its image takes, so one theme can colour several images
  // differently.
  std::vector<ThemedImage> themedImages_;
};

}  // namespace Game
