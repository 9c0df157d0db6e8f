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

// Builds scene objects from their authored form. All of them exist before the first member is read,
// so that references may lead anywhere in the file. One reader reads one file.
//
// An entry with a "template" places a copy of that one, which may place others in turn. What else
// the entry says is added to the copy; "override" changes members of its parts.
class SceneReader final : public AuthoredReader {
 public:
  using Roots = std::vector<Ref<SceneObject>>;

  // Whatever is wrong raises a format error that names the object and the member; nothing is left
  // behind then. The function is told the root objects before their members are read.
  Roots ReadObjects(
      const Json& objects, FunctionRef<void(const Roots&)> onCreated = [](const Roots&) {});

  // The class that a component or an asset names; empty when it names none.
  static std::string GetTypeName(const Json& json);

 protected:
  Ref<Object> FindInFile(std::string_view name, const Type& wanted) override;

 private:
  // The objects among which "#Name" is looked up. A placed template has its own, where its root
  // goes by the name that its file gives it.
  struct Scope {
    const Scope* outer = nullptr;
    // Only of a placed template.
    std::filesystem::path file;
    std::vector<std::pair<std::string, SceneObject*>> roots;
    // By their paths, from the first look-up on.
    std::unordered_map<std::string, Ref<SceneObject>> objects;
  };
  struct Unread {
    Component* component;
    const Json* json;
    Scope* scope;
  };
  // What the properties are written for: a new object, or one that a template has made.
  enum class Target { New, Placed };

  SceneObject& CreateObject(const Json& json, SceneObject* parent);
  SceneObject& CreateNew(const Json& json, SceneObject* parent);
  SceneObject& PlaceTemplate(const Json& json, SceneObject* parent);
  std::filesystem::path FindTemplate(const Json& name) const;
  void CreateChildren(SceneObject& object, const Json& json);
  void ReadProperties(SceneObject& object, const Json& json, Target target);
  void AddComponent(SceneObject& object, const Json& json, Target target);
  void ReadOverride(SceneObject& placed, const std::string& address, const Json& value);
  void ReadUnread(const Unread& unread);
  static void AddToIndex(Scope& scope, const std::string& path, SceneObject& object);

  Roots roots_;
  std::vector<Unread> unread_;
  std::deque<Scope> scopes_{1};
  Scope* scope_ = &scopes_.front();
  // The files of the placed templates, which the unread parts point into.
  std::map<std::filesystem::path, Json> templates_;
  std::deque<Json> overrides_;
};

}  // namespace engine
