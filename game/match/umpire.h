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

// Announces what has happened, in a bubble above him; the main screen repeats it while he is out of
// view.
class Umpire final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Umpire>& type);

  void Setup(const engine::Ref<IdleGame>& game, const engine::Ref<FieldManager>& field, Ball& ball);

  // The calls, in the colours of the side that bats.
  enum class Call { Safe, Ball, Strike, Walk, Out, FoulBall, HomeRun };
  void Announce(Call call, bool homeIsBatting);
  void ChangeTeams();
  void HideCallout();

  // A line above the umpire that says how the ball and the match stand.
  void SetDebugState(bool enabled);
  std::string GetStatusText() const;

  void OnLateFrame() override;

 private:
  struct Gradient {
    engine::Colour top;
    engine::Colour bottom;
  };
  bool IsInView() const;
  void Speak(const std::string& key, const Gradient& gradient, const char* bubble);
  void WriteCall();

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
  engine::Ref<engine::TextRenderer> state_;
  engine::Subscription ballPitched_;
  engine::Subscription languageChanges_;
  // Of the text that was spoken last.
  std::string call_;
  bool isSpeaking_ = false;
  bool isCalloutShown_ = false;
};

}  // namespace Game
