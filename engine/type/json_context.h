#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/function_ref.h"
#include "engine/base/ref.h"
#include "engine/type/json.h"
#include "engine/type/type.h"

namespace engine {

class Member;
class NewObject;
class Type;

// Authored data comes from the data files that the game's designers write. Serialised data is what
// the program saves and sends at run time. The attributes in serialise_attributes.h decide which
// members serialised data contains.
enum class DataForm { Authored, Serialised };

// Whether an object's JSON contains the name of its class, as "$type". Auto adds the name only if
// the class differs from the declared one, for example behind a pointer to a base class.
enum class TypeTags { Off, Auto, On };

enum class PrivateMembers { Exclude, Include };

// How enumerations are written. Reading accepts all these forms, and names in any letter case.
enum class EnumerationForm { Number, Name, LowerCaseName };

inline constexpr std::string_view typeTagName = "$type";

// Adds `tag` to a JSON object as its first member, "$type". An array can't have members, so it is
// first put into a new object.
Json AddTypeTag(Json json, std::string tag);
// Returns nullptr if there is no tag.
const std::string* FindTypeTag(const Json& json);
// If AddTypeTag has put an array into an object, returns the array. Returns other values unchanged.
const Json& UnwrapTaggedArray(const Json& json);

// How one member of a class is written and read.
struct MemberRule {
  const Member* member = nullptr;
  std::string name;
  bool isWritten = true;
  bool isRead = true;
  // How this member's enumeration values are written. If empty, the JsonContext's setting applies.
  std::optional<EnumerationForm> enumerations;
};

// The rules for all members of a class, in the order in which the members are written.
using MemberRules = std::vector<MemberRule>;

// Converts objects to JSON and back, with the settings below. A context can be used for many
// documents, but only by one thread.
class JsonContext {
 public:
  explicit JsonContext(DataForm dataForm = DataForm::Authored);
  virtual ~JsonContext();
  JsonContext(const JsonContext&) = delete;
  JsonContext& operator=(const JsonContext&) = delete;

  // Change these settings before the first use. The defaults depend on the form:
  //
  // - Authored: private members too, enumerations by name, and type tags where needed
  // - Serialised: only public members, enumerations as numbers, and no type tags
  const DataForm form;
  TypeTags typeTags;
  PrivateMembers privateMembers;
  EnumerationForm enumerations;

  // Writes all stored members of an object, even if its run-time class derives from `Class` and has
  // more.
  template <typename Class>
  Json WriteMembers(const Class& object);
  // Members that are missing in the JSON keep their values. Unknown names are ignored.
  template <typename Class>
  void ReadMembers(Class& object, const Json& json);

  // Like WriteMembers and ReadMembers, but for an object whose class is only known at run time.
  // `type` must be exactly that class.
  //
  // `declared` is the class in the C++ declaration, for example that of a pointer to the object. If
  // it differs from `type`, the JSON may need a type tag ("$type").
  Json WriteObject(const void* object, const Type& type, const Type& declared);
  void ReadObject(void* object, const Type& type, const Json& json);

  // Returns the class that the object's type tag ("$type") names, or `declared` if there is no tag.
  // Throws FormatError if the tag names a class that is neither `declared` nor derived from it.
  const Type& ReadTypeTag(const Json& json, const Type& declared) const;

  // Creates an object of the class that ReadTypeTag returns, and reads its members.
  NewObject ReadNewObject(const Json& json, const Type& declared);

  // Calls `read` for one part of a document, so that errors inside it say where they happened:
  // "components[2].speed: ...".
  void ReadPart(std::string_view name, FunctionRef<void()> read);
  void ReadPart(std::size_t index, FunctionRef<void()> read);

  // Returns how the members of a class are written and read. CreateRules decides this at the first
  // call.
  const MemberRules& GetRules(const Type& type);

  // Write and read a reference to an engine object. By default, both throw, so only empty
  // references can be stored. Override them to store others.
  virtual Json WriteReference(const Ref<Object>& reference, const Type& declared);
  virtual Ref<Object> ReadReference(const Json& json, const Type& wanted);

 protected:
  // Override this to select or rename members. If it throws an InvalidOperationError, the code that
  // writes or reads the object receives this error.
  virtual MemberRules CreateRules(const Type& type);

  // Called while an object is read, for each name in the JSON that belongs to no member of the
  // class.
  virtual void OnUnknownMember(const Type& /*type*/, const std::string& /*name*/) {}

 private:
  // A part of the document that is being read: a member, or an element of an array.
  struct Part {
    std::string_view name;
    // Only for an element, which has no name.
    std::optional<std::size_t> index;
    const Part* outer;
  };

  void ReadPart(const Part& part, FunctionRef<void()> read);
  std::string FormatPlace() const;

  bool IsInAuthoredData(const Member& member) const;
  bool IsInSerialisedData(const Member& member, const Type& type) const;

  std::unordered_map<const Type*, MemberRules> rules_;
  // The innermost part that is being read.
  const Part* place_ = nullptr;
  // How many objects are being written, each inside the previous one.
  int depth_ = 0;
};

// Decides how objects are copied. Values that an object owns are copied too. Objects that it only
// refers to are shared, unless MapReference returns a copy of them.
class CopyContext {
 public:
  CopyContext() = default;
  virtual ~CopyContext() = default;
  CopyContext(const CopyContext&) = delete;
  CopyContext& operator=(const CopyContext&) = delete;

  // Copies the stored members of an object onto another one of the same class.
  template <typename Class>
  void CopyMembers(Class& target, const Class& source);
  // Throws ArgumentError if the classes differ.
  void CopyObject(void* target, const Type& targetType, const void* source, const Type& sourceType);

  virtual Ref<Object> MapReference(const Ref<Object>& reference) { return reference; }

  // Copies an object that several shared pointers own. Later calls for the same object return the
  // first copy, so that the copied pointers share one object, like the original ones.
  std::shared_ptr<void> CopyShared(const void* source, const Type& type);
  // Returns the stored copy of a shared object. If it is null, create a copy and assign it to the
  // returned reference.
  std::shared_ptr<void>& FindSharedCopy(const void* source) { return sharedCopies_[source]; }

 private:
  std::unordered_map<const void*, std::shared_ptr<void>> sharedCopies_;
};

template <typename Class>
Json JsonContext::WriteMembers(const Class& object) {
  const TypedAddress source = GetTypedAddress(object);
  return WriteObject(source.address, *source.type, *source.type);
}

template <typename Class>
void JsonContext::ReadMembers(Class& object, const Json& json) {
  const TypedAddress target = GetTypedAddress(object);
  ReadObject(target.address, *target.type, json);
}

template <typename Class>
void CopyContext::CopyMembers(Class& target, const Class& source) {
  const TypedAddress from = GetTypedAddress(source);
  const TypedAddress to = GetTypedAddress(target);
  CopyObject(to.address, *to.type, from.address, *from.type);
}

}  // namespace engine
