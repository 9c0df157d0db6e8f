/*
 * Measures how long the engine takes to load a translation table and to look up one text in it,
 * next to bare versions that do the same work with a JSON parser and a hash map. MakeTable builds
 * the table as text, and Table writes it to a temporary folder that the engine then uses as its
 * authored data folder. The engine benchmarks create the Application first, then the Table, and
 * call Load last, because the files must exist by then.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>
#include <string>
#include <unordered_map>

#include "engine/assets/resource_library.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/run/application.h"
#include "engine/type/json.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/tables/localisation_data_storage.h"

// LoadTable loads a translation table of 20,000 texts in ten languages. Compare it with
// ParseTableBare, which only parses the same text as JSON. Compare Translate with FindTextBare,
// which only looks up a text in a map.
namespace Brumbold::DataManagement {
namespace {

constexpr int rowCount = 20000;

// MakeTable uses this type's name as the key of its only map entry, so rename both together.
class BenchmarkTexts final : public LocalisationDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<BenchmarkTexts>& type) {
    type.Base<LocalisationDataStorageNode>();
  }
};
ENGINE_REGISTER_TYPE(BenchmarkTexts);

std::string MakeTable() {
  engine::Json rows = engine::Json::array();
  for (int index = 0; index < rowCount; ++index) {
    const std::string number = std::to_string(index);
    engine::Json localisations = engine::Json::array();
    // Keep plain "pt" out of this list, because Translate counts on finding neither "pt-PT" nor
    // "pt".
    for (const std::string language :
         {"en-us", "de", "es", "fr", "it", "ja", "ko", "pt-br", "ru", "zh-hans"}) {
      localisations.push_back(
          {{"language", language},
           {"translation", "Upgrade the stand " + number + " to earn more (" + language + ")"}});
    }
    // The keys end in 0 to 19999, so the lookups of number 12345 below find a text.
    rows.push_back({{"key", "loc_benchmark_text_" + number}, {"localisationList", localisations}});
  }
  return engine::FormatJson({{"type", "LocalisationDataStorageAsset"},
                             {"mapEntryList", {{{"key", "BenchmarkTexts"}, {"value", rows}}}}},
                            engine::JsonLayout::Indented);
}

class Table {
 public:
  Table() {
    engine::GetService<engine::ApplicationFacts>().authoredDataFolder = folder_;
    Write("table.json", MakeTable());
    // The names "table" and "storage" are those of the two files without ".json". Load asks for
    // "storage", which in turn refers to "table".
    Write("storage.json", R"({ "object": { "name": "Storage", "components": [
        { "type": "LocalisationDataStorage", "asset": "table" } ] } })");
  }

  ~Table() { engine::DeleteFolder(folder_, engine::FolderDeletion::WithContents); }
  // A copy would delete the folder in its destructor while the other object still needs it.
  Table(const Table&) = delete;
  Table& operator=(const Table&) = delete;

  engine::Ref<LocalisationDataStorage> Load() const {
    return engine::GetService<engine::ResourceLibrary>()
        .Load<engine::SceneObject>("storage")
        ->GetComponent<LocalisationDataStorage>();
  }

 private:
  void Write(const std::string& name, const std::string& text) const {
    engine::WriteFileAtomically(folder_ / "resources" / name, text);
  }

  // The process ID keeps benchmarks that run at the same time apart. Within one process the path
  // is always the same, so only one Table may exist at a time.
  const std::filesystem::path folder_ =
      std::filesystem::temp_directory_path() / ("stadium-table-" + std::to_string(getpid()));
};

void LoadTable(benchmark::State& state) {
  engine::Application application;
  const Table table;
  for (auto _ : state) {
    benchmark::DoNotOptimize(table.Load());
    // Wait two frames, because destroyed objects keep their memory that long.
    state.PauseTiming();
    // Unload the table, so that the next iteration has to load it again.
    engine::GetService<engine::ResourceLibrary>().UnloadAll();
    application.RunFrame(0);
    application.RunFrame(0);
    state.ResumeTiming();
  }
}
BENCHMARK(LoadTable)->Unit(benchmark::kMillisecond);

void ParseTableBare(benchmark::State& state) {
  const std::string text = MakeTable();
  for (auto _ : state) {
    benchmark::DoNotOptimize(engine::Json::parse(text));
  }
}
BENCHMARK(ParseTableBare)->Unit(benchmark::kMillisecond);

void FindTextBare(benchmark::State& state) {
  std::unordered_map<std::string, std::string> texts;
  for (int index = 0; index < rowCount; ++index) {
    texts["loc_benchmark_text_" + std::to_string(index)] =
        "Upgrade the stand " + std::to_string(index) + " to earn more (en-us)";
  }
  const std::string key = "loc_benchmark_text_12345";
  for (auto _ : state) {
    // The time includes copying the text, not only finding it. The key is always present, so the
    // result of find needs no check.
    std::string text = texts.find(key)->second;
    benchmark::DoNotOptimize(text);
  }
}
BENCHMARK(FindTextBare);

void Translate(benchmark::State& state) {
  const engine::Application application;
  const Table table;
  const engine::Ref<LocalisationDataStorage> storage = table.Load();
  // Choose a language that isn't in the table, so that Translate falls back to "pt", and then to
  // the default language.
  storage->SetLanguage("pt-PT");
  const std::string key = "loc_benchmark_text_12345";
  // Translate once before the loop, so that any work needed only for the first call isn't
  // measured.
  storage->Translate(key);
  for (auto _ : state) {
    benchmark::DoNotOptimize(storage->Translate(key));
  }
}
BENCHMARK(Translate);

}  // namespace
}  // namespace Brumbold::DataManagement
