#include "engine/assets/scene_reader.h"

#include "engine/assets/authored_data.h"
#include "engine/base/errors.h"
#include "engine/base/object_heap.h"
#include "engine/base/scoped_value.h"
#include "engine/base/services.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

constexpr std::string_view objectClassName = "SceneObject";

std::string GetPath(const SceneObject& object) {
  const Ref<SceneObject> parent = object.GetParent();
  return parent ? GetPath(*parent) + "/" + object.GetName() : object.GetName();
}

std::string DescribeObject(const SceneObject& object) {
  return "object \"" + GetPath(object) + "\"";
}

// Every object has exactly one transform, which data files keep apart from the other components.
enum class ComponentKind { Transform, Other };

const Type& FindComponentType(const std::string& name, ComponentKind kind) {
  const bool wantsTransform = kind == ComponentKind::Transform;
  const Type* const type = Type::Find(name, TypeOf<Component>());
  if (type == nullptr || type->IsA(TypeOf<Transform>()) != wantsTransform) {
    throw FormatError("There is no " + std::string(wantsTransform ? "transform" : "component") +
                      " \"" + name + "\".");
  }
  return *type;
}

// Returns the class of the object's transform. It is Transform, unless the data names another
// class, as it does for user-interface elements.
const Type& FindTransformType(const Json& object) {
  const auto transform = object.find("transform");
  if (transform == object.end() || !transform->is_object() || !transform->contains("type")) {
    return TypeOf<Transform>();
  }
  return FindComponentType(SceneReader::GetTypeName(*transform), ComponentKind::Transform);
}

const std::string& GetObjectName(const Json& json, const SceneObject* parent) {
  const auto name = json.find("name");
  if (name == json.end() || !name->is_string()) {
    throw FormatError("An object " +
                      (parent != nullptr ? "below \"" + GetPath(*parent) + "\" " : "") +
                      "has no name.");
  }
  return name->get_ref<const std::string&>();
}

// An override must not change these members in a part of a template.
void ThrowIfRenamedOrReplaced(const Json& members) {
  for (const char* const name : {"name", "template", "override"}) {
    if (members.contains(name)) {
      throw FormatError("the " + std::string(name) + " of a template's part cannot be changed");
    }
  }
}

}  // namespace

SceneReader::Roots SceneReader::ReadObjects(const Json& objects,
                                            FunctionRef<void(const Roots&)> onCreated) {
  if (!objects.is_array()) {
    throw FormatError("The objects must be a list.");
  }
  try {
    // Create all objects before reading any component, because components can refer to objects that
    // come later in the file. CreateObject adds each new root object to roots_ at once, so that it
    // can be destroyed if an error follows.
    for (const Json& object : objects) {
      SceneObject& root = CreateObject(object, nullptr);
      scope_->roots.emplace_back(root.GetName(), &root);
    }
    onCreated(roots_);
    for (const PendingComponent& unread : pendingComponents_) {
      ReadPendingComponent(unread);
    }
  } catch (...) {
    for (const Ref<SceneObject>& root : roots_) {
      GetService<ObjectHeap>().DestroyNow(root);
    }
    throw;
  }
  return std::move(roots_);
}

std::string SceneReader::GetTypeName(const Json& json) {
  const auto type = json.find("type");
  return type != json.end() && type->is_string() ? type->get<std::string>() : "";
}

SceneObject& SceneReader::CreateObject(const Json& json, SceneObject* parent) {
  const bool isPlaced = json.is_object() && json.contains("template");
  SceneObject& object = isPlaced ? PlaceTemplate(json, parent) : CreateNew(json, parent);
  const auto overrides = json.find("override");
  const bool hasOverrides = overrides != json.end();
  ReadPart(DescribeObject(object), [&] {
    if (hasOverrides && !(isPlaced && overrides->is_object())) {
      throw FormatError("\"override\" must be a JSON object, and needs a \"template\".");
    }
    ReadProperties(object, json, isPlaced ? Target::Placed : Target::New);
  });
  CreateChildren(object, json);
  if (hasOverrides) {
    for (const auto& [address, value] : overrides->get_ref<const Json::object_t&>()) {
      ReadOverride(object, address, value);
    }
  }
  return object;
}

SceneObject& SceneReader::CreateNew(const Json& json, SceneObject* parent) {
  const std::string& name = GetObjectName(json, parent);
  const Type* transformType = nullptr;
  ReadPart("object \"" + (parent != nullptr ? GetPath(*parent) + "/" : "") + name + "\"",
           [&] { transformType = &FindTransformType(json); });
  const Ref<SceneObject> object = SceneObject::CreateDetached(name, *transformType);
  if (parent != nullptr) {
    object->Attach(parent);
  } else {
    roots_.push_back(object);
  }
  return *object;
}

SceneObject& SceneReader::PlaceTemplate(const Json& json, SceneObject* parent) {
  std::filesystem::path file;
  const Json* content = nullptr;
  ReadPart(parent != nullptr ? DescribeObject(*parent) : "objects", [&] {
    file = FindTemplate(json["template"]);
    content = &GetTemplateContent(file);
  });

  // References inside the template lead to the objects of this copy, so the copy has its own scope.
  Scope& scope = scopes_.emplace_back();
  scope.outer = scope_;
  scope.file = file;
  SceneObject* const object = ReadWithErrorContext(file, [&] {
    const ScopedValue innerScope(scope_, &scope);
    return &CreateObject(AuthoredData::GetTemplateObject(*content), parent);
  });
  // Use the name from the template's file, because references in that file contain it.
  scope.roots.emplace_back(object->GetName(), object);
  if (json.contains("name")) {
    object->SetName(GetObjectName(json, parent));
  }
  return *object;
}

const Json& SceneReader::GetTemplateContent(const std::filesystem::path& file) {
  auto known = templates_.find(file);
  if (known == templates_.end()) {
    known = templates_.emplace(file, AuthoredData::ReadJsonFile(file)).first;
  }
  return known->second;
}

std::filesystem::path SceneReader::FindTemplate(const Json& name) const {
  std::filesystem::path file;
  if (name.is_string()) {
    file = GetService<AuthoredData>().FindResource(name.get_ref<const std::string&>());
  }
  if (file.extension() != ".json") {
    throw FormatError("There is no template " + name.dump() + ".");
  }
  for (const Scope* scope = scope_; scope != nullptr; scope = scope->outer) {
    if (scope->file == file) {
      throw FormatError("The template " + name.dump() + " contains itself.");
    }
  }
  return file;
}

void SceneReader::CreateChildren(SceneObject& object, const Json& json) {
  if (const auto children = json.find("children"); children != json.end()) {
    for (const Json& child : *children) {
      CreateObject(child, &object);
    }
  }
}

void SceneReader::ReadProperties(SceneObject& object, const Json& json, Target target) {
  for (const auto& [name, value] : json.get_ref<const Json::object_t&>()) {
    const bool isReadElsewhere = name == "name" || name == "template" || name == "override" ||
                                 (name == "children" && value.is_array());
    if (isReadElsewhere) {
      continue;
    }
    if (name == "transform") {
      const Type& type = FindTransformType(json);
      if (!object.transform_->GetType().IsA(type)) {
        throw FormatError("The template has no " + type.GetShortName() + ".");
      }
      pendingComponents_.push_back({&*object.transform_, &value, scope_});
    } else if (name == "components") {
      for (const Json& component : GetArray(value)) {
        AddComponent(object, component, target);
      }
    } else if (name == "active" && value.is_boolean()) {
      object.active_ = value.get<bool>();
    } else if (name == "layer" && value.is_number_integer()) {
      object.layer_ = value.get<int>();
    } else if (name == "tag" && value.is_string()) {
      object.tag_ = value.get<std::string>();
    } else {
      throw FormatError("An object has no \"" + name +
                        "\", or its value has the wrong type. An object can have: name, active, "
                        "layer, tag, transform, components, children, template, override.");
    }
  }
}

void SceneReader::AddComponent(SceneObject& object, const Json& json, Target target) {
  const Type& type = FindComponentType(GetTypeName(json), ComponentKind::Other);
  if (target == Target::Placed) {
    // Reject a second component of the same class, because the author most likely wanted to change
    // the existing one.
    const Ref<Component> present = object.GetComponent(type);
    if (present && &present->GetType() == &type) {
      throw FormatError("The template has a " + type.GetShortName() +
                        " already: change it by \"override\".");
    }
  }
  pendingComponents_.push_back({&object.AttachComponent(type), &json, scope_});
}

// Applies one entry of an "override" to the copy of a template (prefab), for example:
//
//   "Door.speed": 2                          changes a component of the root object
//   "Gate/Door.speed": 2                     changes a component of the child "Gate"
//   "Door": { "speed": 2, "locked": true }   changes several members
void SceneReader::ReadOverride(SceneObject& placed, const std::string& address, const Json& value) {
  const std::size_t pathEnd = address.rfind('/');
  const bool isForRoot = pathEnd == std::string::npos;
  std::string className = isForRoot ? address : address.substr(pathEnd + 1);
  const Json* members = &value;
  const std::size_t dot = className.rfind('.');
  // The part after the last dot is the member, unless the whole name is a class: full class names
  // contain dots, too.
  if (dot != std::string::npos && Type::Find(className, TypeOf<Component>()) == nullptr) {
    // Treat "Door.speed": 2 like "Door": { "speed": 2 }.
    Json& member = overrides_.emplace_back(Json::object());
    AppendJsonMember(member, className.substr(dot + 1), value);
    members = &member;
    className.resize(dot);
  }

  SceneObject* object = nullptr;
  ReadPart(DescribeObject(placed) + ", override \"" + address + "\"", [&] {
    if (!members->is_object()) {
      throw FormatError("expected \"Path/Component.member\", or an object of several members");
    }
    const std::string path = isForRoot ? "" : address.substr(0, pathEnd);
    object = isForRoot ? &placed : FindDescendant(placed, path).Get();
    if (object == nullptr) {
      throw FormatError("the template has no object \"" + path + "\"");
    }
    if (className == objectClassName) {
      ThrowIfRenamedOrReplaced(*members);
      ReadProperties(*object, *members, Target::Placed);
      return;
    }
    const Type* const type = Type::Find(className, TypeOf<Component>());
    const Ref<Component> component = type != nullptr ? object->GetComponent(*type) : nullptr;
    if (!component) {
      throw FormatError("there is no component \"" + className + "\" on " +
                        DescribeObject(*object));
    }
    pendingComponents_.push_back({&*component, members, scope_});
  });
  if (className == objectClassName) {
    CreateChildren(*object, *members);
  }
}

void SceneReader::ReadPendingComponent(const PendingComponent& unread) {
  scope_ = unread.scope;
  const auto read = [&] {
    const std::string place = DescribeObject(*unread.component->GetSceneObject()) + ", " +
                              unread.component->GetType().GetShortName();
    ReadPart(place, [&] { ReadMembers(*unread.component, *unread.json); });
  };
  // An error in a template must also name the template's file.
  if (scope_->file.empty()) {
    read();
  } else {
    ReadWithErrorContext(scope_->file, read);
  }
}

Ref<Object> SceneReader::FindInFile(std::string_view name, const Type& /*wanted*/) {
  if (scope_->objects.empty()) {
    // This is the first lookup, so fill the index.
    for (const auto& [rootName, root] : scope_->roots) {
      AddToIndex(*scope_, rootName, *root);
    }
  }
  const auto found = scope_->objects.find(std::string(name));
  return found != scope_->objects.end() ? found->second : nullptr;
}

// Adds an object and everything below it to the scope, so that references can find them by path. If
// several objects have the same path, the first one is used.
void SceneReader::AddToIndex(Scope& scope, const std::string& path, SceneObject& object) {
  scope.objects.emplace(path, &object);
  for (SceneObject* const child : object.children_) {
    AddToIndex(scope, path + "/" + child->GetName(), *child);
  }
}

}  // namespace engine
