#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/base/function_ref.h"
#include "engine/scene/scene_object.h"
#include "engine/text/text.h"
#include "engine/type/json.h"

namespace engine {

// The files that the game's authors wrote, below the authored data folder. A service.
//
// A scene is one file, data/scenes/Name.json:
//
//   { "objects": [
//       { "name": "Gate", "transform": { "position": [0, 1, 0] },
//         "components": [ { "type": "Door", "speed": 2, "handle": "#Gate/Handle" } ],
//         "children": [ { "name": "Handle" } ] } ] }
//
// AuthoredReader tells how references are written, SceneReader how templates are placed.
class AuthoredData {
 public:
  AuthoredData();

  bool HasScene(std::string_view name) const;
  // The root objects of the scene, not part of any scene yet. A file that cannot be read raises a
  // format error which names the file, the object and the member.
  std::vector<Ref<SceneObject>> ReadScene(std::string_view name) const;

  // By the path below data/resources without ending, in any letter case; empty when there is none.
  std::filesystem::path FindResource(std::string_view name) const;
  std::vector<std::string> FindResourceNames(std::string_view folder) const;

  // Creates what a resource file holds: an object template ({ "object": {...} }), or the data asset
  // of the class that "type" names, without its members. The function is told the object as soon as
  // it exists: a template's members may lead to resources that refer to it.
  static Ref<Object> CreateResource(
      const std::filesystem::path& file, const Json& json,
      FunctionRef<void(const Ref<Object>&)> onCreated = [](const Ref<Object>&) {});
  // Makes the parts of a data asset and fills in all members. References may lead back to it.
  static void ReadResource(const std::filesystem::path& file, const Json& json, DataAsset& asset);

  // What a template's file holds; a format error for any other file.
  static const Json& GetTemplateObject(const Json& json);

  static Json ReadJsonFile(const std::filesystem::path& file);

 private:
  using Files =
      std::unordered_map<std::string, std::filesystem::path, IgnoringCaseHash, IgnoringCaseEqual>;

  static Files FindFiles(const std::filesystem::path& folder);

  Files scenes_;
  Files resources_;
};

}  // namespace engine
