/*
 * Presents the umpire's calls in two places at once: a speech bubble on the umpire's own canvas
 * and a callout on the match HUD. Announce and ChangeTeams choose the wording, the colours and the
 * bubble, and both finish in Speak, which localises the text once for the two displays. Setup must
 * run before any call, since it stores the game and the field and connects the pitching gesture to
 * the ball. Separately, an optional debug text above the umpire shows the state of the field and
 * is refreshed each late frame while it exists.
 */
#include "game/match/umpire.h"

#include "engine/animation/animator.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/maths/rotation.h"
#include "engine/scene/scenes.h"
#include "engine/text/culture.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "engine/ui/mesh_text.h"
#include "engine/world/camera.h"
#include "engine/world/renderer.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/idle/match_hud.h"
#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/match/text_gradient.h"

namespace Game {

namespace {

constexpr const char* pitchGesture = "Umpire01";
constexpr const char* safeBubble = "UmpireSafe";
constexpr const char* strikeBubble = "UmpireStrike";
constexpr const char* ballBubble = "UmpireBall";
constexpr const char* outBubble = "UmpireOut";
constexpr const char* homeRunBubble = "UmpireHomerun";

constexpr float debugTextHeight = 3;

struct Wording {
  const char* key;
  const char* bubble;
};

// Pairs the text key of a call with the animator trigger of its bubble. Home runs leave the switch
// and use the return at the end, which also covers any value without a case.
Wording GetWording(Umpire::Call call) {
  switch (call) {
    case Umpire::Call::Safe:
      return {"callout_safe", safeBubble};
    case Umpire::Call::Ball:
      return {"callout_ball", ballBubble};
    case Umpire::Call::Strike:
      return {"callout_strike", strikeBubble};
    case Umpire::Call::Walk:
      // There is no bubble for walks, so they share the one for strikes.
      return {"callout_walk", strikeBubble};
    case Umpire::Call::Out:
      return {"callout_out", outBubble};
    case Umpire::Call::FoulBall:
      return {"callout_foulball", ballBubble};
    case Umpire::Call::HomeRun:
      break;
  }
  return {"callout_homerun", homeRunBubble};
}

}  // namespace

void Umpire::Describe(engine::TypeBuilder<Umpire>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Umpire, canvas_, speechText_, speechController_, homeColourTop_, homeColourBottom_,
                 awayColourTop_, awayColourBottom_, neutralColourTop_, neutralColourBottom_);
}
ENGINE_REGISTER_TYPE(Umpire);

void Umpire::Setup(const engine::Ref<IdleGame>& game, const engine::Ref<FieldManager>& field,
                   Ball& ball) {
  game_ = game;
  field_ = field;
  canvas_->SetWorldCamera(game->scene->GetMainCam());
  controller_ = GetSceneObject()->GetComponentInChildren<engine::Animator>();
  // The handler looks at controller_ on each pitch, so an umpire without an Animator simply makes
  // no gesture. It captures this, so the subscription mustn't outlive the umpire.
  ballPitched_ = ball.BallPitched().Subscribe([this] {
    if (controller_) {
      controller_->SetTrigger(pitchGesture);
    }
  });
}

void Umpire::Announce(Call call, bool homeIsBatting) {
  const Wording wording = GetWording(call);
  // Only a change of sides is a neutral call. See ChangeTeams.
  constexpr bool isNeutral = false;
  game_->matchHud->SetCallout(homeIsBatting, isNeutral);
  // The colours follow the batting side, even for a call that favours the fielders, such as an
  // out.
  Speak(wording.key,
        homeIsBatting ? Gradient{homeColourTop_, homeColourBottom_}
                      : Gradient{awayColourTop_, awayColourBottom_},
        wording.bubble);
}

// Has its own method because this call belongs to neither side: it uses the neutral colours and
// borrows the bubble of the safe call.
void Umpire::ChangeTeams() {
  constexpr bool homeIsBatting = false;
  constexpr bool isNeutral = true;
  game_->matchHud->SetCallout(homeIsBatting, isNeutral);
  Speak("callout_changesides", {neutralColourTop_, neutralColourBottom_}, safeBubble);
}

// Expects bubble to be one of the five bubble triggers that are reset below. The reset has to come
// before SetTrigger, or it would clear the new trigger as well.
void Umpire::Speak(const std::string& key, const Gradient& gradient, const char* bubble) {
  const std::string text = game_->Localise(key, "idle");
  canvas_->SetEnabled(true);
  speechText_->SetText(text);
  // The gradient is optional. Without the component, the text keeps the colours it has.
  if (const auto letters = speechText_->GetComponent<TextGradient>()) {
    letters->SetColours(gradient.top, gradient.bottom);
  }
  // The trigger of an earlier call may still be set. Without this, its bubble would appear, too.
  for (const char* other : {outBubble, strikeBubble, safeBubble, ballBubble, homeRunBubble}) {
    speechController_->ResetTrigger(other);
  }
  speechController_->SetTrigger(bubble);
  game_->matchHud->SetCalloutText(text);
  game_->matchHud->ShowCallout(true);
}

// Affects only the callout on the HUD. The canvas that Speak enabled isn't touched here.
void Umpire::HideCallout() {
  game_->matchHud->ShowCallout(false);
}

// Can be called repeatedly with the same value, because debugText_ shows whether the text already
// exists.
void Umpire::SetDebugState(bool enabled) {
  if (enabled && !debugText_) {
    const auto object = engine::GetService<engine::Scenes>().CreateObject("Debug");
    object->SetParent(GetSceneObject());
    object->GetTransform()->SetLocalPosition({0, debugTextHeight, 0});
    debugText_ = object->AddComponent<engine::TextRenderer>();
  } else if (!enabled && debugText_) {
    // Destroys the whole object, not just the text component, because the object was created only
    // to carry it. Clearing the reference then stops the updates in OnLateFrame.
    engine::Destroy(debugText_->GetSceneObject());
    debugText_ = nullptr;
  }
}

// Builds a compact line of codes, each after a semicolon. A paused field with a ball in play that
// is held at (1.2, 0.54, 3) gives ";||;BIP;H;1,0.5,3". Without a ball, the line ends after the
// second code.
std::string Umpire::GetStatusText() const {
  // Like the symbols on a music player: paused, or playing.
  std::string text = field_->IsPaused() ? ";||" : ";|>";
  // Ball in play, or ball not in play.
  text += field_->IsBallInPlay() ? ";BIP" : ";BNP";
  if (const engine::Ref<Ball>& ball = field_->GetBall()) {
    // Held, on the floor, fouled (hit outside the field).
    text += ball->IsHeld() ? ";H" : "";
    text += ball->IsOnFloor() ? ";OF" : "";
    text += field_->IsReplacingFoulBall() ? ";FLD" : "";
    // The invariant culture writes a decimal point everywhere. A decimal comma would be mistaken
    // for the commas between the coordinates.
    const engine::Culture& culture = engine::Culture::GetInvariant();
    const glm::vec3 position = ball->GetPosition();
    text += ";" + culture.FormatNumber(position.x, "0") + "," +
            culture.FormatNumber(position.y, "0.#") + "," + culture.FormatNumber(position.z, "0");
  }
  return text;
}

void Umpire::OnLateFrame() {
  if (debugText_) {
    UpdateDebugText();
  }
}

void Umpire::UpdateDebugText() {
  debugText_->text = GetStatusText();
  if (const engine::Ref<engine::Camera> camera = game_->scene->GetMainCam()) {
    // Turns the text in the direction in which the camera looks, so that it is seen straight on.
    // Without a main camera, it keeps its last rotation.
    debugText_->GetTransform()->SetRotation(
        engine::LookRotation(camera->GetTransform()->GetForward()));
  }
}

}  // namespace Game
