/*
 * Describes a carousel cell that keeps references to its graphics but not which rank it shows.
 */
#pragma once

#include <string>

#include "engine/ui/text_graphic.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/menus/base/ticket_swipe.h"

namespace Game {

// A rank in the league menu's carousel.
class RankCell final : public SwipeCell {
 public:
  static void Describe(engine::TypeBuilder<RankCell>& type);

  void Show(const engine::Ref<engine::Sprite>& image, const std::string& title,
            const std::string& requirements) const;

 private:
  engine::Ref<Brumbold::Ui::BrumboldImage> rankImage_;
  engine::Ref<engine::TextGraphic> rankTitle_;
  // Shows the ratings that belong to the rank, as a range or as a minimum with a plus sign.
  engine::Ref<engine::TextGraphic> rankRequirements_;
};

}  // namespace Game
