#include <benchmark/benchmark.h>

#include "engine/base/services.h"
#include "engine/display/picture.h"
#include "engine/display/window.h"
#include "engine/platform/screen.h"
#include "engine/run/application.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

// To be read as ratios to the picture without anything in it. The screen is small, since a driver
// without a graphics card spends its time on pixels.

namespace DisplayBenchmark {

void DrawPicture(benchmark::State& state) {
  const engine::Window window(engine::WindowKind::Offscreen, "Benchmark", {64, 64});
  engine::Picture picture;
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
  application.RunFrame(0);
  for (auto _ : state) {
    picture.Draw();
    glFinish();
  }
}
BENCHMARK(DrawPicture)->Arg(0)->Arg(1000);

}  // namespace DisplayBenchmark
