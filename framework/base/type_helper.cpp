/*
 * Caches the results of class searches, creates objects from a type or a class name, and formats
 * an object's members as text. Both Acquire functions go through FindOrCreate, but each has its
 * own map, so one type can have a handler of each kind. Creation by name looks up the type and
 * then continues with creation by type, which checks the binding flags. FormatMembers takes its
 * members from the serialisation queries and reads their values one by one.
 */
#include "framework/base/type_helper.h"

#include <algorithm>
#include <unordered_map>

#include "engine/base/errors.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace Brumbold::TypeHelper {

namespace {

using HandlersByType = std::unordered_map<const engine::Type*, TypeImplementationHandler>;

// Creates the handler for a type only once, because that searches all classes.
template <typename Create>
const TypeImplementationHandler& FindOrCreate(HandlersByType& handlers, const engine::Type& type,
                                              const Create& create) {
  auto found = handlers.find(&type);
  if (found == handlers.end()) {
    // The handler is created before the entry is added. If its creation throws, the map stays
    // unchanged and the next call tries again.
    found = handlers.emplace(&type, create(type)).first;
  }
  // The reference stays valid when more handlers are added, because an unordered_map doesn't move
  // its elements when it grows.
  return found->second;
}

std::string FormatMember(const engine::Member& member, const void* object) {
  try {
    const std::string text = member.ToText(object);
    // The quotes tell text from other values: the string "5" is shown as '5', the number 5 as 5.
    const bool isString = member.GetValueType().GetKind() == engine::ValueKind::Text;
    return isString ? "'" + text + "'" : text;
  } catch (const std::exception&) {
    // The getter of a property may throw. Still show the other members.
    return "???";
  }
}

}  // namespace

const TypeImplementationHandler& AcquireConcreteClassHandler(const engine::Type& typeToImplement) {
  static HandlersByType handlers;
  return FindOrCreate(handlers, typeToImplement, [](const engine::Type& type) {
    return TypeImplementationHandler::CreateForConcreteImplementations(type, Generics::Exclude);
  });
}

const TypeImplementationHandler& AcquireCustomAttributeClassHandler(
    const engine::Type& customAttributeType) {
  static HandlersByType handlers;
  return FindOrCreate(handlers, customAttributeType,
                      &TypeImplementationHandler::CreateForCustomAttribute);
}

engine::NewObject InvokeConstructor(const engine::Type& dataType, const Arguments& arguments,
                                    BindingFlags bindingFlags) {
  // A Describe function can only list public constructors, so there are no others to call.
  if (!HasFlags(bindingFlags, BindingFlagConstants::publicConstructor)) {
    throw engine::ArgumentError("The class " + dataType.GetFullName() +
                                " has no such non-public constructor.");
  }
  return dataType.CreateWith(arguments);
}

engine::NewObject InvokeConstructor(std::string_view classNameWithNamespace,
                                    const Arguments& arguments) {
  const engine::Type* const type = engine::Type::Find(classNameWithNamespace);
  if (type == nullptr) {
    throw engine::ArgumentError("There is no class \"" + std::string(classNameWithNamespace) +
                                "\".");
  }
  // Uses the default binding flags, so the check for a public constructor passes.
  return InvokeConstructor(*type, arguments);
}

void ThrowNoSuchMethod(const engine::Type& type, std::string_view methodName) {
  throw engine::ArgumentError("The class " + type.GetFullName() + " has no method " +
                              std::string(methodName) + ".");
}

std::string FormatMembers(const engine::TypedAddress& object, const std::string& className,
                          BindingFlags extraBindingFlags) {
  TypeExtensions::Members members =
      TypeExtensions::GetSerialisableProperties(*object.type, extraBindingFlags);
  const TypeExtensions::Members fields =
      TypeExtensions::GetSerialisableFields(*object.type, extraBindingFlags);
  // Properties come before fields in the text. No member can appear twice, because each one is
  // either a property or a field.
  members.insert(members.end(), fields.begin(), fields.end());

  std::vector<std::string> parts;
  for (const engine::Member* const member : members) {
    parts.push_back(member->GetName() + "=" + FormatMember(*member, object.address));
  }
  // Without this case, a class that has no members to show would end in an empty list, such as
  // "[Timer: ]".
  if (parts.empty()) {
    return "[" + className + "]";
  }
  return "[" + className + ": " + engine::Join(parts, ", ") + "]";
}

}  // namespace Brumbold::TypeHelper
