#pragma once

#include <vector>

#include "engine/maths/colour.h"
#include "engine/scene/component.h"
#include "framework/ui/widgets/brumbold_image.h"

namespace Game {

// Fades the panel at the top of a menu from one colour to another. If several fades overlap, the
// one that ends last determines the colour.
class TopPanelColourChanger final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TopPanelColourChanger>& type);

  void ChangeColour(const engine::Colour& newColour);
  void ResetColour();

  void OnStart() override { ResetColour(); }

 private:
  engine::Routine LerpColour(engine::Colour startColour, engine::Colour newColour, float speed);
  void FadeTo(const engine::Colour& newColour, float speed);

  std::vector<engine::Ref<Brumbold::Ui::BrumboldImage>> images_;
  engine::Colour defaultColour_ = engine::white;
};

}  // namespace Game
