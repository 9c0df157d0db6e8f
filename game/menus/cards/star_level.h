#pragma once

#include <vector>

#include "framework/ui/widgets/brumbold_image.h"

namespace Game {

// A row of stars, the last of which may be partly filled.
class StarLevel final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<StarLevel>& type);

  // Sets how many stars are filled. For example, 2.4 fills two stars and 40 % of the third.
  void SetStarRating(float starRating) const;

 private:
  std::vector<engine::Ref<Brumbold::Ui::BrumboldImage>> starRadials_;
};

}  // namespace Game
