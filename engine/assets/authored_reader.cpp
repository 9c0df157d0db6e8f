#include "engine/assets/authored_reader.h"

#include "engine/assets/data_asset.h"
#include "engine/assets/resource_library.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// Looks at direct children only. If several have the same name, the first one is returned.
Ref<SceneObject> FindChild(const SceneObject& parent, std::string_view name) {
  for (std::size_t index = 0; index < parent.GetChildCount(); ++index) {
    const Ref<SceneObject> child = parent.GetChild(index);
    if (child->GetName() == name) {
      return child;
    }
  }
  return {};
}

}  // namespace

Ref<Object> AuthoredReader::ReadReference(const Json& json, const Type& wanted) {
  if (json.is_null()) {
    return {};
  }
  // Objects are accepted only where a data asset is wanted. Elsewhere they fail the string check
  // below.
  if (json.is_object() && wanted.IsA(TypeOf<DataAsset>())) {
    return ReadInlineAsset(json, wanted);
  }
  if (!json.is_string()) {
    throw FormatError("A reference must be a string.");
  }
  const std::string_view name = json.get_ref<const std::string&>();
  const Ref<Object> found = name.starts_with('#')
                                ? FindAsClass(FindInFile(name.substr(1), wanted), wanted)
                                : GetService<ResourceLibrary>().Load(name, wanted);
  // Null gives an empty reference, but a name that finds nothing is an error.
  if (!found) {
    throw FormatError("\"" + std::string(name) + "\" leads to no " + wanted.GetShortName() + ".");
  }
  return found;
}

Ref<Object> AuthoredReader::ReadInlineAsset(const Json& json, const Type& wanted) {
  // Without a "type", the asset is of the class that its reader wants.
  const Type* type = &wanted;
  if (const auto name = json.find("type"); name != json.end()) {
    type = name->is_string() ? Type::Find(name->get<std::string>(), wanted) : nullptr;
  }
  // This also rejects a "type" that is not a string, and a missing "type" where the wanted class
  // is abstract.
  if (type == nullptr || type->IsAbstract()) {
    throw FormatError("There is no " + wanted.GetShortName() + " of this \"type\".");
  }
  const Ref<DataAsset> asset = type->CreateObject().As<DataAsset>();
  ReadMembers(*asset, json);
  asset->OnAfterLoad();
  CatchAndLog(asset, [&asset] { asset->OnEnabled(); });
  return asset;
}

void AuthoredReader::OnUnknownMember(const Type& type, const std::string& name) {
  // Ignore "type", because it is not a member: it names the object's class.
  if (name != "type" || !type.IsA(TypeOf<Object>())) {
    ThrowUnknownMember(*this, type, name);
  }
}

void ThrowUnknownMember(JsonContext& context, const Type& type, const std::string& name) {
  std::string known;
  for (const MemberRule& rule : context.GetRules(type)) {
    if (rule.isRead) {
      known += (known.empty() ? "" : ", ") + rule.name;
    }
  }
  throw FormatError(type.GetShortName() + " has no \"" + name + "\"" +
                    (known.empty() ? " and no other members" : ", only " + known));
}

Ref<Object> FindAsClass(const Ref<Object>& object, const Type& wanted) {
  if (object && TypeOfObject(*object).IsA(wanted)) {
    return object;
  }
  // A scene object's search ends here: without a matching component the result is empty, and GetAs
  // is not tried.
  if (const Ref<SceneObject> sceneObject = object.As<SceneObject>()) {
    return sceneObject->GetComponent(wanted);
  }
  // Some data assets can stand in for an object of another class. For example, a texture can be
  // used where a sprite is needed.
  const Ref<DataAsset> asset = object.As<DataAsset>();
  return asset ? asset->GetAs(wanted) : Ref<Object>();
}

Ref<SceneObject> FindDescendant(const SceneObject& root, std::string_view path) {
  Ref<SceneObject> found;
  const SceneObject* parent = &root;
  // For "List/Title", the first round finds "List" below the root, and the second finds "Title"
  // below "List". One missing step makes the whole result empty.
  for (const std::string_view name : Split(path, '/')) {
    found = FindChild(*parent, name);
    if (!found) {
      return {};
    }
    parent = &*found;
  }
  return found;
}

}  // namespace engine
