/*
 * Plays a fixed script of taps and back key presses. RunScreenTour goes through the steps in
 * order, waits frame by frame for the time of each, and queues the input events for it. The tour's
 * touches carry their own finger number, by which IsPlayerTouching tells them from the player's.
 */
#include "game/sample/screen_tour.h"

#include "engine/base/services.h"
#include "engine/platform/input.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "framework/ui/layout/rect_transform_extensions.h"

namespace Game::Sample {

using engine::GetService;

namespace {

// No real finger may have this number, or the tour would take the player's touch for its own.
constexpr int tourFinger = 90;
constexpr double pressSeconds = 0.1;

struct Step {
  // Of the game's time.
  double time;
  // The back key when empty.
  const char* object;
};

// The times must not decrease: a step with an earlier time than its predecessor would follow it
// without a wait. Taps need more than pressSeconds between them, so that the finger is up before
// it goes down again. The two on Sign are 0.3 s apart.
constexpr Step steps[] = {
    {2.5, "OpenGates"},                                           // Coins count until 3.6.
    {4, "Sign"},        {4.3, "Sign"},                            // Two players more.
    {5, "Sort"},        {6, "Release"},                           // The best first, then away.
    {7, "NewsTab"},     {8, "Facts"},        {9.5, "HideFacts"},  // Slides for 0.35 s.
    {10.5, "Offer"},    {11.5, "OpenGates"},                      // Which the popup covers.
    {12.5, nullptr},    {13.5, "Language"},  {15, "TeamTab"},    {16, "Offer"}, {17, "Accept"},
};

void Tap(const char* objectName) {
  const engine::Ref<engine::SceneObject> object =
      GetService<engine::Scenes>().FindActiveObject(objectName);
  // A step whose object isn't active is skipped, and the tour goes on.
  if (!object) {
    return;
  }
  engine::TouchEvent event{tourFinger, engine::TouchAction::Down, {}};
  event.contact.position = Brumbold::Ui::RectTransformExtensions::GetScreenRectangle(
                               object->GetComponent<engine::RectTransform>(),
                               object->GetComponentInParent<engine::Canvas>())
                               .Centre();
  GetService<engine::Input>().Queue(event);
  // Reuses the event, so that the finger lifts exactly where it went down.
  event.action = engine::TouchAction::Up;
  GetService<engine::Input>().Queue(event, pressSeconds);
}

void PressBackKey() {
  engine::Input& input = GetService<engine::Input>();
  input.Queue(engine::ButtonEvent{engine::InputButton::Back, true});
  input.Queue(engine::ButtonEvent{engine::InputButton::Back, false}, pressSeconds);
}

bool IsPlayerTouching() {
  const engine::Input& input = GetService<engine::Input>();
  const std::vector<engine::Touch>& touches = input.GetTouches();
  // The mouse only counts while there are no touches. Finger 90 alone is the tour; fingers 90 and
  // 0 together, or 0 alone, mean the player.
  return touches.empty() ? input.IsHeld(engine::InputButton::MouseLeft)
                         : touches.front().fingerId != tourFinger || touches.size() > 1;
}

}  // namespace

engine::Routine RunScreenTour() {
  for (const Step& step : steps) {
    while (GetService<engine::FrameTime>().preciseTime < step.time) {
      co_await engine::NextFrame();
      if (IsPlayerTouching()) {
        co_return;
      }
    }
    step.object != nullptr ? Tap(step.object) : PressBackKey();
  }
}

}  // namespace Game::Sample
