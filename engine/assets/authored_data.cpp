/*
 * Indexes the files below the scenes and resources folders once, in the constructor, and turns
 * JSON into scenes, object templates and data assets. Lookups by name use these two maps, so a
 * file that is added later is not found. A data asset takes two steps, CreateResource and then
 * ReadResource, whereas CreateResource alone reads a whole template.
 */
#include "engine/assets/authored_data.h"

#include <algorithm>
#include <system_error>

#include "engine/assets/authored_reader.h"
#include "engine/assets/scene_reader.h"
#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// Looks up references within a data asset's file among the asset's own parts. It keeps only a C++
// reference to the asset, so the asset must outlive the reader.
class AssetReader final : public AuthoredReader {
 public:
  explicit AssetReader(const DataAsset& asset) : asset_(asset) {}

 protected:
  Ref<Object> FindInFile(std::string_view name, const Type& wanted) override {
    return asset_.FindPart(name, wanted);
  }

 private:
  const DataAsset& asset_;
};

}  // namespace

AuthoredData::AuthoredData() {
  const std::filesystem::path folder = GetService<ApplicationFacts>().authoredDataFolder;
  scenes_ = FindFiles(folder / "scenes");
  resources_ = FindFiles(folder / "resources");
}

bool AuthoredData::HasScene(std::string_view name) const {
  return scenes_.contains(name);
}

std::vector<Ref<SceneObject>> AuthoredData::ReadScene(std::string_view name) const {
  const auto file = scenes_.find(name);
  if (file == scenes_.end()) {
    throw ArgumentError("There is no scene \"" + std::string(name) + "\".");
  }
  const Json json = ReadJsonFile(file->second);
  return ReadWithErrorContext(file->second, [&json] {
    if (!json.is_object() || json.size() != 1 || !json.contains("objects")) {
      throw FormatError("A scene has \"objects\" and nothing else.");
    }
    return SceneReader().ReadObjects(json["objects"]);
  });
}

std::filesystem::path AuthoredData::FindResource(std::string_view name) const {
  const auto file = resources_.find(name);
  return file != resources_.end() ? file->second : std::filesystem::path();
}

// The slash keeps out folders that merely start alike: "UI" becomes "ui/", which matches
// "UI/Icons/Star" but not "UIOld/Star". An empty folder name matches every resource.
std::vector<std::string> AuthoredData::FindResourceNames(std::string_view folder) const {
  const std::string prefix = folder.empty() ? "" : ToLower(folder) + "/";
  std::vector<std::string> names;
  for (const auto& [name, file] : resources_) {
    if (ToLower(name).starts_with(prefix)) {
      names.push_back(name);
    }
  }
  // The map is unordered, so sort the names to get the same order each time.
  std::sort(names.begin(), names.end());
  return names;
}

Ref<Object> AuthoredData::CreateResource(const std::filesystem::path& file, const Json& json,
                                         FunctionRef<void(const Ref<Object>&)> onCreated) {
  return ReadWithErrorContext(file, [&]() -> Ref<Object> {
    // The key "object" alone decides this. A file that has both "object" and "type" counts as a
    // template, and GetTemplateObject then rejects it for the extra key.
    const bool isTemplate = json.is_object() && json.contains("object");
    if (isTemplate) {
      // Read the template like a scene with a single object.
      const SceneReader::Roots roots = SceneReader().ReadObjects(
          Json::array({GetTemplateObject(json)}),
          [&onCreated](const SceneReader::Roots& created) { onCreated(created.front()); });
      return roots.front();
    }
    const std::string typeName = SceneReader::GetTypeName(json);
    const Type* type = Type::Find(typeName, TypeOf<DataAsset>());
    if (type == nullptr || type->IsAbstract()) {
      throw FormatError("There is no data asset \"" + typeName + "\".");
    }
    const Ref<Object> asset = type->CreateObject();
    onCreated(asset);
    return asset;
  });
}

void AuthoredData::ReadResource(const std::filesystem::path& file, const Json& json,
                                DataAsset& asset) {
  ReadWithErrorContext(file, [&] {
    // ReadMembers finds references to parts through FindPart, so the parts must exist by then.
    // OnAfterLoad comes last, when the members have their values.
    asset.CreateParts(json);
    AssetReader(asset).ReadMembers(asset, json);
    asset.OnAfterLoad();
  });
}

const Json& AuthoredData::GetTemplateObject(const Json& json) {
  if (!json.is_object() || json.size() != 1 || !json.contains("object")) {
    throw FormatError("An object template has \"object\" and nothing else.");
  }
  return json["object"];
}

Json AuthoredData::ReadJsonFile(const std::filesystem::path& file) {
  const std::string text = ReadFileText(file);
  return ReadWithErrorContext(file, [&text] { return ParseJson(text); });
}

AuthoredData::Files AuthoredData::FindFiles(const std::filesystem::path& folder) {
  Files files;
  std::error_code ignored;  // The folder may be missing, because a game can do without it.
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, ignored)) {
    if (!entry.is_regular_file()) {
      continue;
    }
    const std::filesystem::path relativePath = entry.path().lexically_relative(folder);
    // Only the last extension is dropped: "icons/Star.png" becomes "icons/Star", and "a.b.json"
    // becomes "a.b".
    const std::filesystem::path name = relativePath.parent_path() / relativePath.stem();
    // The map ignores case, so "Star.png" and "star.json" in the same folder clash. Reject them,
    // because a lookup could only ever return one of them.
    const auto [known, isNew] = files.emplace(name.generic_string(), entry.path());
    if (!isNew) {
      throw FormatError(entry.path().string() + " and " + known->second.string() +
                        " have the same name.");
    }
  }
  return files;
}

}  // namespace engine
