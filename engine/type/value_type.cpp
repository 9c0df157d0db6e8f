#include "engine/type/value_type.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/text/text.h"

namespace engine {

namespace {

// Returns a map from the former names of enumerations to their current names.
std::unordered_map<std::string, std::string>& GetNamesByFormerName() {
  static std::unordered_map<std::string, std::string> names;
  return names;
}

// Removes the namespaces from a type tag, and replaces former names of enumerations. Does this for
// each part of a tag such as "list<game.Zone>".
std::string GetPlainTypeName(std::string_view tag) {
  std::string plain;
  std::size_t start = 0;
  while (start <= tag.size()) {
    const std::size_t end = std::min(tag.find_first_of("<>,", start), tag.size());
    const std::string_view part = tag.substr(start, end - start);
    const std::string name(part.substr(part.rfind('.') + 1));
    const auto renamed = GetNamesByFormerName().find(name);
    plain += renamed != GetNamesByFormerName().end() ? renamed->second : name;
    plain += tag.substr(end, 1);
    start = end + 1;
  }
  return plain;
}

}  // namespace

std::string GetCppTypeName(const std::type_info& cppType) {
  const std::unique_ptr<char, decltype(&std::free)> readable(
      abi::__cxa_demangle(cppType.name(), nullptr, nullptr, nullptr), &std::free);
  // Leave out anonymous namespaces. The loop below also leaves out functions, which are part of the
  // names of local classes, as in "Load()::Entry".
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

std::string GetLastNamePart(const std::string& fullName) {
  int depth = 0;
  for (std::size_t index = fullName.size(); index > 0; --index) {
    const char character = fullName[index - 1];
    depth += character == '>' ? 1 : character == '<' ? -1 : 0;
    if (character == '.' && depth == 0) {
      return fullName.substr(index);
    }
  }
  return fullName;
}

bool IsSameTypeName(std::string_view storedTag, std::string_view name) {
  return storedTag == name || GetPlainTypeName(storedTag) == GetPlainTypeName(name);
}

bool AddFormerTypeName(std::string name, std::string formerName) {
  return GetNamesByFormerName().emplace(std::move(formerName), std::move(name)).second;
}

}  // namespace engine
