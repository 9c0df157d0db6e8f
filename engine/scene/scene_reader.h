#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/function_ref.h"
#include "engine/scene/scene_object.h"
#include "engine/type/json_context.h"

namespace engine {

// Builds scene objects from their authored form. All of them exist before the first member is read,
// so that references may lead anywhere in the file.
class SceneReader final : public JsonContext {
 public:
  using Roots = std::vector<Ref<SceneObject>>;

  // Whatever is wrong raises a format error that names the object and the member; nothing is left
  // behind then. The function is told the root objects before their members are read.
  Roots ReadObjects(
      const Json& objects, FunctionRef<void(const Roots&)> onCreated = [](const Roots&) {});

  // The class that a component or an asset names; empty when it names none.
  static std::string GetTypeName(const Json& json);

  Ref<Object> ReadReference(const Json& json, const Type& wanted) override;

 protected:
  void OnUnknownMember(const Type& type, const std::string& name) override;

 private:
  struct Unread {
    Component* component;
    const Json* json;
  };

  Ref<SceneObject> CreateObject(const Json& json, SceneObject* parent);
  void ReadProperties(SceneObject& object, const Json& json);
  Ref<SceneObject> FindObject(std::string_view path) const;

  Roots roots_;
  std::vector<Unread> unread_;
};

}  // namespace engine
