#pragma once

#include <string>

#include "engine/base/event.h"
#include "engine/maths/colour.h"
#include "engine/scene/component.h"

namespace engine {
class Animator;
class Canvas;
class MeshText;
class TextRenderer;
}  // namespace engine

namespace Game {

class Ball;
class FieldManager;
class IdleGame;

// Announces the umpire's calls, such as "Out", in a speech bubble beside the umpire, and on the
// main screen.
class Umpire final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Umpire>& type);

  void Setup(const engine::Ref<IdleGame>& game, const engine::Ref<FieldManager>& field, Ball& ball);

  enum class Call { Safe, Ball, Strike, Walk, Out, FoulBall, HomeRun };
  // Shows the call in the colours of the batting team.
  void Announce(Call call, bool homeIsBatting);
  void ChangeTeams();
  void HideCallout();

  // For debugging: shows or hides a text above the umpire, with the state of the ball and the
  // match.
  void SetDebugState(bool enabled);
  std::string GetStatusText() const;

  void OnLateFrame() override;

 private:
  struct Gradient {
    engine::Colour top;
    engine::Colour bottom;
  };
  void Speak(const std::string& key, const Gradient& gradient, const char* bubble);
  void UpdateDebugText();

  // The speech bubble beside the umpire, and the colours of its text.
  engine::Ref<engine::Canvas> canvas_;
  engine::Ref<engine::MeshText> speechText_;
  engine::Ref<engine::Animator> speechController_;
  engine::Colour homeColourTop_;
  engine::Colour homeColourBottom_;
  engine::Colour awayColourTop_;
  engine::Colour awayColourBottom_;
  engine::Colour neutralColourTop_;
  engine::Colour neutralColourBottom_;

  engine::Ref<IdleGame> game_;
  engine::Ref<FieldManager> field_;
  engine::Ref<engine::Animator> controller_;
  engine::Ref<engine::TextRenderer> debugText_;
  engine::Subscription ballPitched_;
};

}  // namespace Game
