/*
 * Measures the time and the memory allocations of a frame with a large user interface that is at
 * rest, changes a colour or changes a size. Screenful builds the elements and keeps references to
 * one cell, which the benchmarks change through MeasureFrames. FrameWithoutUi runs the same loop
 * in an empty scene, so the difference is the cost of the elements.
 */
#include <benchmark/benchmark.h>

#include "allocation_counter.h"
#include "engine/base/services.h"
#include "engine/run/application.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout/horizontal_or_vertical_layout_group.h"
#include "engine/ui/layout/layout_element.h"

// Compare the other benchmarks in this file to FrameWithoutUi.

namespace UiBenchmark {

using engine::Ref;
using engine::SceneObject;

// 100 rows and 100 * 9 cells make 1000 elements. The canvas and the list come on top.
constexpr int rowCount = 100;
constexpr int cellCount = 9;

// A list of rows, each of them a group of cells. There are 1000 elements in total.
class Screenful {
 public:
  Screenful() {
    engine::GetService<engine::Scenes>().CreateScene("Benchmark");
    const Ref<SceneObject> canvas = Add({});
    canvas->AddComponent<engine::Canvas>();
    const Ref<SceneObject> list = Add(canvas);
    list->AddComponent<engine::VerticalLayoutGroup>();
    for (int row = 0; row < rowCount; ++row) {
      const Ref<SceneObject> line = Add(list);
      line->AddComponent<engine::HorizontalLayoutGroup>();
      for (int cell = 0; cell < cellCount; ++cell) {
        const Ref<SceneObject> object = Add(line);
        // Each cell overwrites both references, so in the end they refer to the last cell of the
        // last row.
        image = object->AddComponent<engine::Image>();
        element = object->AddComponent<engine::LayoutElement>();
        element->SetPreferredWidth(10);
      }
    }
    // Finish the work that the new elements cause before anything is measured.
    application.RunFrame(0);
    application.RunFrame(0);
  }

  // Declared before the references, so that it is destroyed after them.
  engine::Application application;
  Ref<engine::Image> image;
  Ref<engine::LayoutElement> element;

 private:
  static Ref<SceneObject> Add(const Ref<SceneObject>& parent) {
    const Ref<SceneObject> object = engine::GetService<engine::Scenes>().CreateObject("Element");
    object->AddComponent<engine::RectTransform>();
    object->SetParent(parent, engine::KeepPose::Local);
    return object;
  }
};

// Uses the same `change` object for the warm-up and the measured frames, so a state that it keeps,
// such as the current colour, carries on between them.
template <typename Change>
void MeasureFrames(benchmark::State& state, engine::Application& application, Change change) {
  // Warm up first, because later changes reuse the memory that the first ones allocate.
  for (int frame = 0; frame < 4; ++frame) {
    change();
    application.RunFrame(0);
  }
  const std::size_t before = GetAllocationCount();
  for (auto _ : state) {
    change();
    application.RunFrame(0);
  }
  // This is the total of all iterations, not the number for each frame.
  state.counters["allocations"] = static_cast<double>(GetAllocationCount() - before);
}

void FrameWithoutUi(benchmark::State& state) {
  engine::Application application;
  engine::GetService<engine::Scenes>().CreateScene("Benchmark");
  MeasureFrames(state, application, [] {});
}
BENCHMARK(FrameWithoutUi);

void FrameWithThousandElementsAtRest(benchmark::State& state) {
  Screenful screen;
  MeasureFrames(state, screen.application, [] {});
}
BENCHMARK(FrameWithThousandElementsAtRest);

void FrameWithOneNewColour(benchmark::State& state) {
  Screenful screen;
  MeasureFrames(state, screen.application, [&screen, isWhite = false]() mutable {
    // Alternate between two colours, so that each frame sets a different one from the frame
    // before.
    isWhite = !isWhite;
    screen.image->SetColour(isWhite ? engine::white : engine::black);
  });
}
BENCHMARK(FrameWithOneNewColour);

void FrameWithOneNewSize(benchmark::State& state) {
  Screenful screen;
  MeasureFrames(state, screen.application, [&screen, width = 10.0f]() mutable {
    // Alternates between 20 and 10, because 30 - 10 = 20 and 30 - 20 = 10. The cell starts with
    // 10, so even the first call changes its width.
    width = 30 - width;
    screen.element->SetPreferredWidth(width);
  });
}
BENCHMARK(FrameWithOneNewSize);

}  // namespace UiBenchmark
