/*
 * Chooses between two sources for a class name: the registered type if it describes exactly the
 * run-time class, or else the name that the engine derives from the run-time type information.
 */
#include "framework/base/class_name.h"

#include "engine/type/value_type.h"

namespace Brumbold {

std::string GetFullClassName(const engine::Type& knownType, const std::type_info& runTimeClass) {
  return knownType.GetCppType() == runTimeClass ? knownType.GetFullName()
                                                : engine::GetCppTypeName(runTimeClass);
}

std::string GetShortClassName(const engine::Type& knownType, const std::type_info& runTimeClass) {
  if (knownType.GetCppType() == runTimeClass) {
    return knownType.GetShortName();
  }
  const std::string name = engine::GetCppTypeName(runTimeClass);
  // Cut off the namespace, but ignore dots in template arguments, such as "List<Brumbold.Item>".
  const std::size_t templateArguments = name.find('<');
  // Without "<", templateArguments is npos and the whole name is searched.
  // "Brumbold.List<Brumbold.Item>" gives "List<Brumbold.Item>".
  const std::size_t lastDot = name.rfind('.', templateArguments);
  return lastDot == std::string::npos ? name : name.substr(lastDot + 1);
}

}  // namespace Brumbold
