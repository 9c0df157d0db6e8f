/*
 * Times how SceneReader creates 10,000 objects from JSON entries. The three benchmarks differ only
 * in the entry they generate for each number: a plain object, an object with a reference, or a
 * placed template with an override. ReadEntries does the rest: it writes the template's file,
 * parses the entries before the timing starts, and removes the created objects between the
 * iterations.
 */
#include "engine/assets/scene_reader.h"

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>
#include <string>

#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/run/application.h"
#include "engine/scene/component.h"
#include "engine/type/type_builder.h"

// Compare ReadObjectsWithReferences and ReadPlacedTemplates to ReadObjects, which reads plain
// objects.

namespace {

constexpr int objectCount = 10000;

class Link final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Link>& type) {
    type.Base<Component>();
    // The entries below use these names as keys, so renaming a member means changing the JSON
    // texts too.
    ENGINE_MEMBERS(Link, next, text);
  }
  engine::Ref<engine::SceneObject> next;
  std::string text;
};
ENGINE_REGISTER_TYPE(Link);

// Calls createEntry with the numbers 0 to 9999 as text. It must return the JSON of a single
// object.
template <typename CreateEntry>
void ReadEntries(benchmark::State& state, const CreateEntry& createEntry) {
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("stadium-scene-" + std::to_string(getpid()));
  engine::Application application;
  engine::GetService<engine::ApplicationFacts>().authoredDataFolder = folder;
  // Only ReadPlacedTemplates refers to this template, but the file is written for all three, after
  // the data folder has been set.
  engine::WriteFileAtomically(folder / "resources/Linked.json", R"({ "object": { "name": "Linked",
      "components": [ { "type": "Link", "text": "a" } ] } })");
  engine::Json entries = engine::Json::array();
  for (int index = 0; index < objectCount; ++index) {
    entries.push_back(engine::ParseJson(createEntry(std::to_string(index))));
  }
  for (auto _ : state) {
    const auto roots = engine::SceneReader().ReadObjects(entries);
    // Destroys the objects of this iteration while the timer is paused. Otherwise they would add
    // up, and later iterations would run with more and more objects.
    state.PauseTiming();
    for (const auto& root : roots) {
      engine::GetService<engine::ObjectHeap>().DestroyNow(root);
    }
    application.RunFrame(0);
    application.RunFrame(0);
    state.ResumeTiming();
  }
  engine::DeleteFolder(folder, engine::FolderDeletion::WithContents);
}

void ReadObjects(benchmark::State& state) {
  ReadEntries(state, [](const std::string& number) {
    return R"({ "name": ")" + number +
           R"(", "components": [ { "type": "Link", "text": "a", "next": null } ] })";
  });
}
BENCHMARK(ReadObjects)->Unit(benchmark::kMillisecond);

void ReadObjectsWithReferences(benchmark::State& state) {
  ReadEntries(state, [](const std::string& number) {
    // The reference names the entry's own object: entry 7 is called "7" and its link has "next":
    // "#7". The reader therefore has to resolve 10,000 different names.
    return R"({ "name": ")" + number +
           R"(", "components": [ { "type": "Link", "text": "a", "next": "#)" + number +
           R"(" } ] })";
  });
}
BENCHMARK(ReadObjectsWithReferences)->Unit(benchmark::kMillisecond);

void ReadPlacedTemplates(benchmark::State& state) {
  ReadEntries(state, [](const std::string& number) {
    // The override replaces the template's text "a" with "b", so the time covers both copying the
    // template and changing a member of the copy.
    return R"({ "template": "Linked", "name": ")" + number +
           R"(", "override": { "Link.text": "b" } })";
  });
}
BENCHMARK(ReadPlacedTemplates)->Unit(benchmark::kMillisecond);

}  // namespace
