#include "engine/type/value_type.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <string>

#include "engine/text/text.h"

namespace engine {

std::string GetCppTypeName(const std::type_info& cppType) {
  const std::unique_ptr<char, decltype(&std::free)> readable(
      abi::__cxa_demangle(cppType.name(), nullptr, nullptr, nullptr), &std::free);
  // Namespaces without a name and the functions around local classes say nothing.
  const std::string name =
      Replace(readable != nullptr ? readable.get() : cppType.name(), "(anonymous namespace)::", "");

  std::string dotted;
  std::size_t partStart = 0;
  for (std::size_t index = 0; index < name.size(); ++index) {
    if (name.compare(index, 2, "::") == 0) {
      if (dotted.ends_with(')')) {
        dotted.resize(partStart);
      } else {
        dotted += '.';
        partStart = dotted.size();
      }
      ++index;
    } else {
      dotted += name[index];
      if (name[index] == '<' || name[index] == ',' || name[index] == ' ') {
        partStart = dotted.size();
      }
    }
  }
  return dotted;
}

}  // namespace engine
