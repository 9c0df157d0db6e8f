/*
 * Turns a JSON list into trees of scene objects in two passes. The first pass creates the objects
 * with their transforms and components, and notes each component in unread_ beside its JSON. The
 * second pass reads the members of those components. A reference can therefore name an object that
 * comes later in the list. The JSON must stay unchanged until ReadObjects returns, because unread_
 * points into it.
 */
#include "engine/scene/scene_reader.h"

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/object/object_heap.h"
#include "engine/object/resource_library.h"
#include "engine/scene/transform.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// Gives the form that FindObject splits again: "Hand" below "Arm" below "Body" becomes
// "Body/Arm/Hand".
std::string GetPath(const SceneObject& object) {
  const Ref<SceneObject> parent = object.GetParent();
  return parent ? GetPath(*parent) + "/" + object.GetName() : object.GetName();
}

// The component or the object itself, as the class that a member wants; empty when it is none.
Ref<Object> FindPart(const Ref<Object>& found, const Type& wanted) {
  if (found && TypeOfObject(*found).IsA(wanted)) {
    return found;
  }
  // An object can stand for one of its components: if a member wants a Transform, naming the
  // object is enough. The first match wins.
  if (const Ref<SceneObject> object = found.As<SceneObject>()) {
    return object->GetComponent(wanted);
  }
  return {};
}

const Type& FindComponentType(const std::string& name, bool isTransform) {
  const Type* const type = Type::Find(name, TypeOf<Component>());
  // A transform type among the components would make AttachComponent replace the object's
  // transform, and an entry in unread_ could then point to the destroyed one.
  if (type == nullptr || type->IsA(TypeOf<Transform>()) != isTransform) {
    throw FormatError("There is no " + std::string(isTransform ? "transform" : "component") +
                      " \"" + name + "\".");
  }
  return *type;
}

// Only elements of the user interface name the class of their transform.
const Type& FindTransformType(const Json& object) {
  const auto transform = object.find("transform");
  if (transform == object.end() || !transform->is_object() || !transform->contains("type")) {
    return TypeOf<Transform>();
  }
  return FindComponentType(SceneReader::GetTypeName(*transform), true);
}

}  // namespace

SceneReader::Roots SceneReader::ReadObjects(const Json& objects,
                                            FunctionRef<void(const Roots&)> onCreated) {
  if (!objects.is_array()) {
    throw FormatError("The objects must be a list.");
  }
  try {
    for (const Json& object : objects) {
      roots_.push_back(CreateObject(object, nullptr));
    }
    // The trees are complete here, but no component has its members yet. If the callback throws,
    // the trees are destroyed too.
    onCreated(roots_);
    for (const Unread& unread : unread_) {
      const std::string place = "object \"" + GetPath(*unread.component->GetSceneObject()) +
                                "\", " + unread.component->GetType().GetShortName();
      ReadPart(place, [&] { ReadMembers(*unread.component, *unread.json); });
    }
  } catch (...) {
    for (const Ref<SceneObject>& root : roots_) {
      GetService<ObjectHeap>().DestroyNow(root);
    }
    throw;
  }
  // A member isn't moved implicitly on return, so without std::move the list would be copied.
  return std::move(roots_);
}

std::string SceneReader::GetTypeName(const Json& json) {
  const auto type = json.find("type");
  return type != json.end() && type->is_string() ? type->get<std::string>() : "";
}

Ref<SceneObject> SceneReader::CreateObject(const Json& json, SceneObject* parent) {
  if (!json.is_object() || !json.contains("name") || !json["name"].is_string()) {
    throw FormatError("An object " +
                      (parent != nullptr ? "below \"" + GetPath(*parent) + "\" " : "") +
                      "has no name.");
  }
  const std::string name = json["name"].get<std::string>();
  const Type* transformType = nullptr;
  ReadPart("object \"" + name + "\"", [&] { transformType = &FindTransformType(json); });
  const Ref<SceneObject> object = SceneObject::CreateDetached(name, *transformType);
  // Attach before reading the properties, so that error messages show the full path and a failed
  // child is destroyed together with its root.
  if (parent != nullptr) {
    object->Attach(parent);
  }
  try {
    ReadPart("object \"" + GetPath(*object) + "\"", [&] { ReadProperties(*object, json); });
  } catch (...) {
    // A root isn't in roots_ until this function returns, so ReadObjects can't destroy it yet. If
    // C in "A/B/C" fails, the calls for C and B only rethrow, and the call for A destroys the
    // whole tree.
    if (parent == nullptr) {
      GetService<ObjectHeap>().DestroyNow(object);
    }
    throw;
  }
  return object;
}

void SceneReader::ReadProperties(SceneObject& object, const Json& json) {
  for (const auto& [name, value] : json.items()) {
    if (name == "name") {
      continue;
    }
    if (name == "children") {
      for (const Json& child : GetArray(value)) {
        // The child attaches itself to the object, so the result isn't needed. Siblings keep the
        // order of the list.
        CreateObject(child, &object);
      }
    } else if (name == "transform") {
      unread_.push_back({&*object.transform_, &value});
    } else if (name == "components") {
      for (const Json& component : GetArray(value)) {
        const Type& type = FindComponentType(GetTypeName(component), false);
        unread_.push_back({&object.AttachComponent(type), &component});
      }
    } else if (name == "active" && value.is_boolean()) {
      object.active_ = value.get<bool>();
    } else if (name == "layer" && value.is_number_integer()) {
      object.layer_ = value.get<int>();
    } else if (name == "tag" && value.is_string()) {
      object.tag_ = value.get<std::string>();
    } else {
      throw FormatError("An object has no \"" + name + "\" of this kind.");
    }
  }
}

// Null gives an empty reference, but a name that leads to nothing suitable throws. "#Room/Lamp" is
// searched in the trees being read, and a name without "#" is loaded as a resource.
Ref<Object> SceneReader::ReadReference(const Json& json, const Type& wanted) {
  if (json.is_null()) {
    return {};
  }
  if (!json.is_string()) {
    throw FormatError("A reference is a text.");
  }
  const std::string& name = json.get_ref<const std::string&>();
  const Ref<Object> found = name.starts_with('#')
                                ? Ref<Object>(FindObject(std::string_view(name).substr(1)))
                                : GetService<ResourceLibrary>().Load(name, TypeOf<Object>());
  const Ref<Object> part = FindPart(found, wanted);
  if (!part) {
    throw FormatError("\"" + name + "\" leads to no " + wanted.GetShortName() + ".");
  }
  return part;
}

void SceneReader::OnUnknownMember(const Type& type, const std::string& name) {
  // FindComponentType or FindTransformType has already used "type". Other unknown names throw, so
  // that a misspelled member is noticed.
  if (name != "type") {
    throw FormatError(type.GetShortName() + " has no \"" + name + "\".");
  }
}

// Takes the first object with a matching name at each level and never goes back. If two roots are
// called "A" and only the second has a child "B", "A/B" finds nothing.
Ref<SceneObject> SceneReader::FindObject(std::string_view path) const {
  std::vector<Ref<SceneObject>> level = roots_;
  Ref<SceneObject> found;
  for (const std::string_view part : Split(path, '/')) {
    // Without this reset, a missing "B" in "A/B" would return "A".
    found = nullptr;
    for (const Ref<SceneObject>& object : level) {
      if (object->GetName() == part) {
        found = object;
        break;
      }
    }
    if (!found) {
      return {};
    }
    level.assign(found->children_.begin(), found->children_.end());
  }
  return found;
}

}  // namespace engine
