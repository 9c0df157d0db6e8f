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

// The game's data files, which are below ApplicationFacts::authoredDataFolder. Get it with
// GetService<AuthoredData>().
//
// A scene is one file, data/scenes/Name.json:
//
//   { "objects": [
//       { "name": "Gate", "transform": { "position": [0, 1, 0] },
//         "components": [ { "type": "Door", "speed": 2, "handle": "#Gate/Handle" } ],
//         "children": [ { "name": "Handle" } ] } ] }
//
// AuthoredReader explains references, and SceneReader explains templates.
class AuthoredData {
 public:
  AuthoredData();

  bool HasScene(std::string_view name) const;
  // Creates the objects that the scene's file describes, and returns the root objects. The caller
  // must add them to a scene. If the file is invalid, throws a FormatError that names the file, the
  // object and the member.
  std::vector<Ref<SceneObject>> ReadScene(std::string_view name) const;

  // Finds a file by its path below data/resources, without extension and in any letter case. Empty
  // if there is none.
  std::filesystem::path FindResource(std::string_view name) const;
  std::vector<std::string> FindResourceNames(std::string_view folder) const;

  // Creates the object template (prefab) or the data asset that a resource file describes. The
  // members of a data asset are not read yet: call ReadResource for that.
  //
  // Calls `onCreated` before any member is read, so that resources can refer to each other.
  static Ref<Object> CreateResource(
      const std::filesystem::path& file, const Json& json,
      FunctionRef<void(const Ref<Object>&)> onCreated = [](const Ref<Object>&) {});
  // Reads the members of a data asset that CreateResource has created. First creates the asset's
  // parts, such as the rows of a table, so that members can refer to them.
  static void ReadResource(const std::filesystem::path& file, const Json& json, DataAsset& asset);

  // `json` is the file of an object template (prefab). Returns the part that describes the root
  // object. Throws FormatError for any other file.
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
