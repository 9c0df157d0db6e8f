/*
 * Generates the files of a UI panel in a temporary folder and times three things: frames in which
 * some texts change, parsing the files, and opening the panel. PanelScreen prepares all of it. It
 * points the application's folders to the temporary one, writes the files, creates a scene with an
 * initialiser that acquires the managers, and runs a frame. Open then loads the panel through the
 * UI manager, which must exist by that time.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <string>

#include "allocation_counter.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/run/application.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/files/cache_manager.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/panels/ui_manager.h"
#include "framework/ui/widgets/ui_sound_manager.h"

// Compare FrameWithNewTexts/10 to FrameWithNewTexts/0, which changes no texts. Compare OpenPanel to
// ParsePanelFiles, which only parses the panel's files.

namespace PanelBenchmark {

using Brumbold::Ui::UiDataStorageNodeRawText;

class BenchmarkUiManager final : public Brumbold::Ui::UiManager {
 public:
  ENGINE_BASES(BenchmarkUiManager, UiManager);

 protected:
  // Returns an empty reference, so the panels have no sound manager.
  engine::Ref<Brumbold::Ui::UiSoundManager> GetSoundManager() const override { return {}; }
};

class BenchmarkInitialiser final : public Brumbold::Hierarchy::Initialiser {
 public:
  ENGINE_BASES(BenchmarkInitialiser, Initialiser);

  // Calls the base class first and acquires the UI manager after the other three. The field ui is
  // empty until this has run, and PanelScreen::Open depends on it.
  void OnInitialise() override {
    Initialiser::OnInitialise();
    AcquireManager<Brumbold::SceneManager>();
    AcquireManager<Brumbold::AssetManagement::AssetManager>();
    AcquireManager<Brumbold::Cache::CacheManager>();
    ui = AcquireManager<BenchmarkUiManager>();
  }

  engine::Ref<BenchmarkUiManager> ui;
};

// A panel of images, each with a text. Each image and each text takes its contents from its own
// node in the panel's data storage.
class PanelScreen {
 public:
  using PanelReference = Brumbold::Ui::UiManager::PanelReference;

  explicit PanelScreen(int textCount) {
    engine::ApplicationFacts& facts = engine::GetService<engine::ApplicationFacts>();
    facts.authoredDataFolder = folder_;
    facts.persistentDataFolder = folder_ / "persistent";
    facts.temporaryCacheFolder = folder_ / "cache";
    // The files must be written after the folder is chosen and before a panel is loaded. This also
    // fills sceneText and nodesText, which ParsePanelFiles reads.
    WriteFiles(textCount);
    engine::Scenes& scenes = engine::GetService<engine::Scenes>();
    scenes.SetActive(scenes.CreateScene("Benchmark"));
    initialiser_ = scenes.CreateObject("Initialiser")->AddComponent<BenchmarkInitialiser>();
    application.RunFrame(0);
  }
  // The body of a destructor runs before the members are destroyed, so the application still
  // exists while its folder is deleted.
  ~PanelScreen() { engine::DeleteFolder(folder_, engine::FolderDeletion::WithContents); }

  // Load reports the panel through a callback, which may come in a later frame, so this runs
  // frames until it has arrived. The callback writes to a local variable, so the function must not
  // return before that.
  PanelReference Open() {
    PanelReference opened;
    initialiser_->ui->Load("Panel", [&opened](const PanelReference& panel) { opened = panel; });
    while (opened == nullptr) {
      application.RunFrame(0);
    }
    return opened;
  }

  std::string sceneText;
  std::string nodesText;
  engine::Application application;

 private:
  void WriteFiles(int textCount) {
    engine::Json texts = engine::Json::array();
    engine::Json images = engine::Json::array();
    engine::Json elements = engine::Json::array();
    // Creates three matching parts for each index. For 7, these are the nodes "Text7" and "Image7"
    // and the object "Element7", whose image uses "Panel#Image7" and whose child "Text" uses
    // "Panel#Text7". The names must agree, because the populators find their objects and nodes by
    // them.
    for (int index = 0; index < textCount; ++index) {
      const std::string id = std::to_string(index);
      texts.push_back({{"identifier", "Text" + id}, {"text", "Number " + id + " of the panel"}});
      images.push_back({{"identifier", "Image" + id}});
      elements.push_back(engine::ParseJson(R"({ "name": "Element)" + id + R"(",
          "transform": { "type": "RectTransform", "sizeDelta": [100, 40] }, "components": [
            { "type": "BrumboldImage" },
            { "type": "UiImagePopulator", "brumboldImage": "#Root/Element)" +
                                           id + R"(", "imageData": "Panel#Image)" + id + R"(" } ],
          "children": [ { "name": "Text", "transform": { "type": "RectTransform" }, "components": [
            { "type": "BrumboldSdfText" },
            { "type": "UiRawSdfTextPopulator", "text": "#Root/Element)" +
                                           id + R"(/Text", "textData": "Panel#Text)" + id +
                                           R"(" } ] } ] })"));
    }
    // The JSON library makes an object from a braced list if all its elements are pairs that start
    // with a string, and an array otherwise. The number of braces therefore matters:
    // "mapEntryList" becomes an array of two objects, one for each type of node.
    nodesText = engine::Json{{"type", "UiDataStorageAsset"},
                             {"mapEntryList",
                              {{{"key", "UiDataStorageNodeRawText"}, {"value", texts}},
                               {{"key", "UiDataStorageNodeImage"}, {"value", images}}}}}
                    .dump();
    engine::Json scene = engine::ParseJson(R"({ "objects": [ { "name": "Root",
        "transform": { "type": "RectTransform" }, "components": [
          { "type": "Canvas" }, { "type": "UiDataStorage", "asset": "Panel" },
          { "type": "UiPanel", "dataStorage": "#Root", "eventSystem": "#Events",
            "secondaryDataStorageList": [] } ] },
        { "name": "Events", "components": [ { "type": "EventSystem" } ] } ] })");
    // The root is the first object in the scene. The elements must be its children, because their
    // paths start with "#Root/".
    scene["objects"][0]["children"] = elements;
    sceneText = scene.dump();
    // Both files are called Panel.json, and only the folder tells the nodes from the scene.
    engine::WriteFileAtomically(folder_ / "resources/Panel.json", nodesText);
    engine::WriteFileAtomically(folder_ / "scenes/Panel.json", sceneText);
  }

  // Contains the process ID, so that two runs at the same time don't overwrite or delete each
  // other's files.
  const std::filesystem::path folder_ =
      std::filesystem::temp_directory_path() / ("stadium-panel-" + std::to_string(getpid()));
  engine::Ref<BenchmarkInitialiser> initialiser_;
};

// The panel has 500 images and 500 texts. The argument is how many texts change in each frame.
void FrameWithNewTexts(benchmark::State& state) {
  PanelScreen screen(500);
  const PanelScreen::PanelReference panel = screen.Open();
  const auto texts = panel->GetData()->GetDataStorage<UiDataStorageNodeRawText>();
  int number = 0;
  const auto runFrame = [&] {
    ++number;
    for (int index = 0; index < state.range(0); ++index) {
      // The last digit differs from the one in the previous frame, even when 9 is followed by 0,
      // so each assignment is a real change. The benchmark's argument must not exceed the 500
      // texts of the panel.
      texts[static_cast<std::size_t>(index)]->text.SetValue(std::to_string(number % 10));
    }
    screen.application.RunFrame(0);
  };
  // Runs 20 frames before the allocations are counted, so that the work after opening the panel
  // isn't attributed to the texts.
  for (int frame = 0; frame < 20; ++frame) {
    runFrame();
  }
  const std::size_t before = GetAllocationCount();
  for (auto _ : state) {
    runFrame();
  }
  // Shows the allocations of one frame, averaged over the iterations.
  state.counters["allocations"] = benchmark::Counter(
      static_cast<double>(GetAllocationCount() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FrameWithNewTexts)->Arg(0)->Arg(10)->Unit(benchmark::kMicrosecond);

// Parses the files of a panel with 100 images and 100 texts.
void ParsePanelFiles(benchmark::State& state) {
  const PanelScreen screen(100);
  for (auto _ : state) {
    benchmark::DoNotOptimize(engine::ParseJson(screen.sceneText));
    benchmark::DoNotOptimize(engine::ParseJson(screen.nodesText));
  }
}
BENCHMARK(ParsePanelFiles)->Unit(benchmark::kMicrosecond);

void OpenPanel(benchmark::State& state) {
  PanelScreen screen(100);
  for (auto _ : state) {
    // The measured time includes the frames that Open runs while it waits for the panel.
    const PanelScreen::PanelReference panel = screen.Open();
    state.PauseTiming();
    panel->Close();
    // Closing the panel and the three frames after it aren't timed. They keep the work of closing
    // out of the next measurement.
    for (int frame = 0; frame < 3; ++frame) {
      screen.application.RunFrame(0);
    }
    state.ResumeTiming();
  }
}
BENCHMARK(OpenPanel)->Unit(benchmark::kMicrosecond);

}  // namespace PanelBenchmark
