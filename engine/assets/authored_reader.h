#pragma once

#include <filesystem>
#include <string_view>

#include "engine/base/errors.h"
#include "engine/base/ref.h"
#include "engine/scene/scene_object.h"
#include "engine/type/json_context.h"

namespace engine {

// Reads the members of an object from a data file. Unknown members and references to missing
// objects are errors.
//
// A reference is a string: "Resource" for a whole resource, "Resource#Part" for a row of a table or
// an object in a template, "#Part" for something in the same file. Where a component is needed, a
// reference to its scene object is enough.
//
// A data asset that is used only once can be written in place of the reference, as a JSON object
// with its members. It needs a "type" if it belongs to a subclass of the expected class.
class AuthoredReader : public JsonContext {
 public:
  Ref<Object> ReadReference(const Json& json, const Type& wanted) final;

 protected:
  // Finds an object in the file that is being read, for a reference like "#Gate". `name` comes
  // without the "#". Empty if there is no such object.
  virtual Ref<Object> FindInFile(std::string_view name, const Type& wanted) = 0;

  void OnUnknownMember(const Type& type, const std::string& name) final;

 private:
  Ref<Object> ReadInlineAsset(const Json& json, const Type& wanted);
};

// Throws a FormatError that names the unknown member and lists the members that the class has.
[[noreturn]] void ThrowUnknownMember(JsonContext& context, const Type& type,
                                     const std::string& name);

// Returns `object` itself if it has the class `wanted`. Otherwise, returns an object of that class
// that belongs to it, such as a component of a scene object or the sprite of a texture. Empty if
// there is none.
Ref<Object> FindAsClass(const Ref<Object>& object, const Type& wanted);

// Finds an object below the root by its path, like "List/Title", even if it is inactive. Empty if
// there is none.
Ref<SceneObject> FindDescendant(const SceneObject& root, std::string_view path);

// Adds the file's path to the message of any error that `read` throws.
template <typename Read>
auto ReadWithErrorContext(const std::filesystem::path& file, const Read& read) {
  try {
    return read();
  } catch (const Error& error) {
    throw FormatError(file.string() + ": " + error.what());
  }
}

}  // namespace engine
