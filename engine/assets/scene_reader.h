#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/assets/authored_reader.h"
#include "engine/base/function_ref.h"
#include "engine/scene/scene_object.h"

namespace engine {

// Creates scene objects from JSON. Use a new reader for each file.
//
// An object can be a copy of a template (prefab):
//
//   { "template": "Gate", "override": { "Door.speed": 2 }, "components": [ ... ] }
//
// "override" changes members in the copy. Components and children are added to it.
class SceneReader final : public AuthoredReader {
 public:
  using Roots = std::vector<Ref<SceneObject>>;

  // Calls `onCreated` with the root objects before it reads their members. If anything is invalid,
  // destroys all objects and throws a FormatError that names the object and the member.
  Roots ReadObjects(
      const Json& objects, FunctionRef<void(const Roots&)> onCreated = [](const Roots&) {});

  // Returns the "type" of a component or an asset; empty if it has none.
  static std::string GetTypeName(const Json& json);

 protected:
  Ref<Object> FindInFile(std::string_view name, const Type& wanted) override;

 private:
  // The objects that references like "#Name" can find. The main file has one scope, and each copy
  // of a template (prefab) has its own.
  struct Scope {
    const Scope* outer = nullptr;
    // The template's file; empty for the scope of the main file.
    std::filesystem::path file;
    // The root objects by their names in the file. A template's copy can have another name.
    std::vector<std::pair<std::string, SceneObject*>> roots;
    // All objects by their path; filled at the first lookup.
    std::unordered_map<std::string, Ref<SceneObject>> objects;
  };
  struct PendingComponent {
    Component* component;
    const Json* json;
    Scope* scope;
  };
  // Whether properties are read for a new object, or for one that a template has created.
  enum class Target { New, Placed };

  SceneObject& CreateObject(const Json& json, SceneObject* parent);
  SceneObject& CreateNew(const Json& json, SceneObject* parent);
  SceneObject& PlaceTemplate(const Json& json, SceneObject* parent);
  std::filesystem::path FindTemplate(const Json& name) const;
  // Reads the template's file at the first call.
  const Json& GetTemplateContent(const std::filesystem::path& file);
  void CreateChildren(SceneObject& object, const Json& json);
  void ReadProperties(SceneObject& object, const Json& json, Target target);
  void AddComponent(SceneObject& object, const Json& json, Target target);
  void ReadOverride(SceneObject& placed, const std::string& address, const Json& value);
  void ReadPendingComponent(const PendingComponent& unread);
  static void AddToIndex(Scope& scope, const std::string& path, SceneObject& object);

  Roots roots_;
  std::vector<PendingComponent> pendingComponents_;
  std::deque<Scope> scopes_{1};
  Scope* scope_ = &scopes_.front();
  // The parsed JSON of all templates that the scene uses, by their files. `pendingComponents_`
  // points into it.
  std::map<std::filesystem::path, Json> templates_;
  // The overrides of single members, as JSON objects that `pendingComponents_` points to.
  std::deque<Json> overrides_;
};

}  // namespace engine
