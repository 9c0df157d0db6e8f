#include "game/menus/cards/star_level.h"

#include "engine/type/type_builder.h"

namespace Game {

void StarLevel::Describe(engine::TypeBuilder<StarLevel>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(StarLevel, starRadials_);
}
ENGINE_REGISTER_TYPE(StarLevel);

void StarLevel::SetStarRating(float starRating) const {
  // A rating of 2.5 fills two and a half stars, because SetFillAmount clamps its argument to 0..1.
  for (const auto& star : starRadials_) {
    star->SetFillAmount(starRating);
    starRating -= 1;
  }
}

}  // namespace Game
