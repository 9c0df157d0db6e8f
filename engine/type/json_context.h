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

// Authored data holds all that makes up an object, under the names of its members. Exchanged data
// is what the system stores and sends at run time, by the marks of serialise_attributes.h.
enum class DataForm { Authored, Exchanged };

// When the class of a value is written, as "$type". Auto: where it differs from the declared one.
enum class TypeTags { Off, Auto, On };

enum class PrivateMembers { Exclude, Include };

// Either form is read at any time, names in any letter case.
enum class EnumerationForm { Number, Name, LowerCaseName };

inline constexpr std::string_view typeTagName = "$type";

// Puts the tag in front of an object's members; an array becomes an object that holds it.
Json AddTypeTag(Json json, std::string tag);
// Nullptr when there is none.
const std::string* FindTypeTag(const Json& json);
// What stands after the tag of an array; other values as they are.
const Json& GetTaggedValues(const Json& json);

// What a writer and reader do with one member of a class.
struct MemberRule {
  const Member* member = nullptr;
  std::string name;
  bool isWritten = true;
  bool isRead = true;
  // For an enumeration: a form of its own.
  std::optional<EnumerationForm> enumerations;
};

// In the order of writing.
using MemberRules = std::vector<MemberRule>;

// The rules under which objects turn into JSON and back, and the place where a reader stands. One
// context serves one thread; made once, it may serve many documents.
class JsonContext {
 public:
  explicit JsonContext(DataForm dataForm = DataForm::Authored);
  virtual ~JsonContext();
  JsonContext(const JsonContext&) = delete;
  JsonContext& operator=(const JsonContext&) = delete;

  // Preset for the data's form: authored data has everything by name, with tags where they are
  // needed; exchanged data has public members, numbers and no tags. Change them before the first
  // use.
  const DataForm form;
  TypeTags typeTags;
  PrivateMembers privateMembers;
  EnumerationForm enumerations;

  // The stored members of an object of any described class, at its run-time class.
  template <typename Class>
  Json WriteMembers(const Class& object);
  // Members that the JSON does not name keep their values; unknown names are passed over.
  template <typename Class>
  void ReadMembers(Class& object, const Json& json);

  // The same by address; the object must be exactly of the given class. The writer tags it when the
  // rules ask for that.
  Json WriteObject(const void* object, const Type& type, const Type& declared);
  void ReadObject(void* object, const Type& type, const Json& json);

  // The class that a JSON object's tag names, which must be the declared one or derive from it; the
  // declared one without a tag.
  const Type& ReadTypeTag(const Json& json, const Type& declared) const;

  // Makes and reads the object that a pointer of the declared class leads to.
  NewObject ReadNewObject(const Json& json, const Type& declared);

  // Runs a reader for one part of a document, so that an error inside names its place:
  // "components[2].speed: ...".
  void ReadPart(std::string_view name, FunctionRef<void()> read);
  void ReadPart(std::size_t index, FunctionRef<void()> read);

  // The rules for a class, made by CreateRules when they are first needed.
  const MemberRules& GetRules(const Type& type);

  // How references to engine objects are stored. Without an override only empty ones are.
  virtual Json WriteReference(const Ref<Object>& reference, const Type& declared);
  virtual Ref<Object> ReadReference(const Json& json, const Type& wanted);

 protected:
  // Override to choose or rename members. An invalid-operation error reaches the caller as it is.
  virtual MemberRules CreateRules(const Type& type);

  // A member of a JSON object that no rule names.
  virtual void OnUnknownMember(const Type& /*type*/, const std::string& /*name*/) {}

 private:
  struct Part {
    std::string_view name;
    std::size_t index;
    const Part* previous;
  };

  void ReadPart(const Part& part, FunctionRef<void()> read);
  std::string FormatPlace() const;

  std::unordered_map<const Type*, MemberRules> rules_;
  const Part* place_ = nullptr;
  int depth_ = 0;
};

// The rules of a copy. What the copied values own is copied with them; what they refer to is
// shared, unless MapReference knows a copy of that too.
class CopyContext {
 public:
  CopyContext() = default;
  virtual ~CopyContext() = default;
  CopyContext(const CopyContext&) = delete;
  CopyContext& operator=(const CopyContext&) = delete;

  // Copies the stored members of an object onto another one of the same class.
  template <typename Class>
  void CopyMembers(Class& target, const Class& source);
  // Raises an argument error when the classes differ.
  void CopyObject(void* target, const Type& targetType, const void* source, const Type& sourceType);

  virtual Ref<Object> MapReference(const Ref<Object>& reference) { return reference; }

  // The one copy of a shared object: what was shared stays shared.
  std::shared_ptr<void> CopyShared(const void* source, const Type& type);
  // Where that copy is kept; empty until somebody puts it there.
  std::shared_ptr<void>& FindSharedCopy(const void* source) { return sharedCopies_[source]; }

 private:
  std::unordered_map<const void*, std::shared_ptr<void>> sharedCopies_;
};

template <typename Class>
Json JsonContext::WriteMembers(const Class& object) {
  const TypedAddress source = Locate(object);
  return WriteObject(source.address, *source.type, *source.type);
}

template <typename Class>
void JsonContext::ReadMembers(Class& object, const Json& json) {
  const TypedAddress target = Locate(object);
  ReadObject(target.address, *target.type, json);
}

template <typename Class>
void CopyContext::CopyMembers(Class& target, const Class& source) {
  const TypedAddress from = Locate(source);
  const TypedAddress to = Locate(target);
  CopyObject(to.address, *to.type, from.address, *from.type);
}

}  // namespace engine
