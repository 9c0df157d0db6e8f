#pragma once

#include <vector>

#include "framework/ui/widgets/brumbold_image.h"

namespace Game {

// A row of stars, the last of which may be there in part.
class StarLevel final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<StarLevel>& type);

  // 2.4 shows two stars and two fifths of a third.
  void SetStarRating(float starRating) const;

 private:
  std::vector<engine::Ref<Brumbold::Ui::BrumboldImage>> starRadials_;
};

}  // namespace Game
