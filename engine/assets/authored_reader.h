#pragma once

#include <filesystem>
#include <string_view>

#include "engine/base/errors.h"
#include "engine/base/ref.h"
#include "engine/scene/scene_object.h"
#include "engine/type/json_context.h"

namespace engine {

// Reads the members of what an author wrote. A member that the class does not have is an error, and
// so is a reference that leads nowhere.
//
// A reference is a text: "Resource" for the whole, "Resource#Part" for a row of a table or an
// object below a template's root, "#Part" for what stands in the same file. Where it leads to a
// scene object and a component is wanted, it stands for that.
//
// A data asset that nothing else refers to may stand in place of its reference: its members, and
// its "type" where the wanted class leaves a choice.
class AuthoredReader : public JsonContext {
 public:
  Ref<Object> ReadReference(const Json& json, const Type& wanted) final;

 protected:
  // What stands after "#" in a reference to the same file; empty when there is none.
  virtual Ref<Object> FindInFile(std::string_view name, const Type& wanted) = 0;

  void OnUnknownMember(const Type& type, const std::string& name) final;

 private:
  Ref<Object> ReadAssetInPlace(const Json& json, const Type& wanted);
};

// The format error for a member that the class does not have, with those that it has.
[[noreturn]] void RefuseMember(JsonContext& context, const Type& type, const std::string& name);

// The object itself or its component of the wanted class; empty when it is none and has none.
Ref<Object> FindAsClass(const Ref<Object>& object, const Type& wanted);

// By the names on the way, "List/Title", inactive objects included; empty when there is none.
Ref<SceneObject> FindBelow(const SceneObject& root, std::string_view path);

// Puts the file in front of whatever is wrong with it.
template <typename Read>
auto ReadWithPlace(const std::filesystem::path& file, const Read& read) {
  try {
    return read();
  } catch (const Error& error) {
    throw FormatError(file.string() + ": " + error.what());
  }
}

}  // namespace engine
