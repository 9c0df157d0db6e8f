/*
 * Times how long ScenePainter takes to draw two kinds of scene: 1000 UI elements under one canvas,
 * and a crowd of animated fans. Both functions create an offscreen window, then the painter, then
 * the application, and they fill the scene before the timed loop. Each timed iteration ends with
 * Draw and glFinish, so the measured time includes the work that OpenGL does after the calls
 * return.
 */
#include <benchmark/benchmark.h>

#include "engine/animation/animator.h"
#include "engine/assets/instantiate.h"
#include "engine/assets/resource_library.h"
#include "engine/base/services.h"
#include "engine/display/scene_painter.h"
#include "engine/display/window.h"
#include "engine/maths/rotation.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/screen.h"
#include "engine/run/application.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/world/camera.h"
#include "engine/world/renderer.h"

// The times depend on the machine, so only compare the benchmarks in this file with each other.

namespace DisplayBenchmark {

enum class Elements { Still, Moving };

// Draws UI elements that either move in every frame or stay still. If they stay still, this
// measures how long it takes to detect that nothing has changed.
void DrawPicture(benchmark::State& state, Elements elements) {
  // Locals are destroyed in reverse order, so the application goes first, then the painter, and
  // the window last.
  const engine::Window window(engine::WindowKind::Offscreen, engine::ApplicationFacts(), {64, 64});
  engine::ScenePainter picture;
  engine::Application application;
  engine::Screen& screen = engine::GetService<engine::Screen>();
  screen.width = 64;
  screen.height = 64;
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  scenes.CreateScene("Benchmark");
  const auto canvas = scenes.CreateObject("Canvas");
  canvas->AddComponent<engine::RectTransform>();
  canvas->AddComponent<engine::Canvas>();
  for (int index = 0; index < state.range(0); ++index) {
    const auto object = scenes.CreateObject("Element");
    object->AddComponent<engine::RectTransform>()->SetSizeDelta({2, 2});
    object->SetParent(canvas, engine::KeepPose::Local);
    object->AddComponent<engine::Image>();
  }
  // The timed loop runs no frames, so this is the only frame the new objects get before they are
  // drawn.
  application.RunFrame(0);
  float place = 0;
  for (auto _ : state) {
    if (elements == Elements::Moving) {
      // Switches between 1 and 0, so the canvas is at a different place than in the previous Draw.
      // Moving the one parent shifts all of its elements.
      place = 1 - place;
      canvas->GetTransform()->SetLocalPosition({place, 0, 0});
    }
    picture.Draw();
    // Waits until OpenGL has finished. Without it, the loop would mostly measure how fast commands
    // are queued.
    glFinish();
  }
}
BENCHMARK_CAPTURE(DrawPicture, Moving, Elements::Moving)->Arg(1000);
BENCHMARK_CAPTURE(DrawPicture, Still, Elements::Still)->Arg(1000);

// Draws fans who wave and jump on a lawn, at the resolution of a phone. Run this in the project's
// folder.
void DrawCrowd(benchmark::State& state, engine::PictureQuality quality) {
  const engine::Window window(engine::WindowKind::Offscreen, engine::ApplicationFacts(), {64, 64});
  engine::ScenePainter picture(quality);
  engine::Application application;
  engine::Screen& screen = engine::GetService<engine::Screen>();
  // The window stays at 64 by 64. Only the screen service is told the phone's size.
  screen.width = 1080;
  screen.height = 1920;
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  scenes.CreateScene("Benchmark");
  const auto camera = scenes.CreateObject("Camera")->AddComponent<engine::Camera>();
  camera->fieldOfView = 24;
  camera->GetTransform()->SetPosition({0, 79, -85});
  camera->GetTransform()->SetRotation(engine::RotationFromEuler({43, 0, 0}));
  const auto lawn = scenes.CreateObject("Lawn");
  lawn->GetTransform()->SetLocalScale({90, 1, 90});
  lawn->AddComponent<engine::MeshRenderer>()->shape = engine::MeshShape::Plane;
  for (int index = 0; index < state.range(0); ++index) {
    const auto fan = engine::GetService<engine::ResourceLibrary>().Load<engine::SceneObject>(
        "world/fans/fan" + std::to_string(index % 8 + 1));
    const auto copy = engine::Instantiate(fan);
    // Places the fans in rows of 16. Fan 0 stands at x = -13.6 and z = -17.6, and fan 249 is in
    // column 9 of row 15, at x = 1.7 and z = 15.4.
    copy->GetTransform()->SetPosition(
        {float(index % 16 - 8) * 1.7f, 0, float(index / 16 - 8) * 2.2f});
    // The blend repeats after 6 fans and the model after 8, so the same combination returns only
    // after 24 fans.
    copy->GetComponent<engine::Animator>()->SetFloat("IdleBlend", float(index % 6));
  }
  for (auto _ : state) {
    application.RunFrame(0.05);
    picture.Draw();
    glFinish();
  }
}
// The run with 0 fans shows the cost of the lawn alone, to subtract from the run with 250. The CPU
// time is that of the whole process, so work on other threads counts too.
BENCHMARK_CAPTURE(DrawCrowd, Fast, engine::PictureQuality::Fast)
    ->Arg(0)
    ->Arg(250)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(DrawCrowd, Fine, engine::PictureQuality::Fine)
    ->Arg(0)
    ->Arg(250)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();

}  // namespace DisplayBenchmark
