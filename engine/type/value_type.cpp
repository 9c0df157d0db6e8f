#include "engine/type/value_type.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/text/text.h"

namespace engine {

namespace {

// Returns a map from the former names of enumerations to their current names.
std::unordered_map<std::string, std::string>& GetNamesByFormerName() {
  static std::unordered_map<std::string, std::string> names;
  return names;
}

// Removes the namespaces from a name, and replaces the former name of an enumeration.
std::string GetCurrentShortName(std::string_view fullName) {
  // Without a dot, rfind returns npos, and npos + 1 is 0.
  const std::string name(fullName.substr(fullName.rfind('.') + 1));
  const auto renamed = GetNamesByFormerName().find(name);
  return renamed != GetNamesByFormerName().end() ? renamed->second : name;
}

// Applies GetCurrentShortName to each name in a type tag such as "list<game.Zone>".
std::string GetPlainTypeName(std::string_view tag) {
  std::string plain;
  std::size_t start = 0;
  while (start <= tag.size()) {
    const std::size_t end = std::min(tag.find_first_of("<>,", start), tag.size());
    plain += GetCurrentShortName(tag.substr(start, end - start));
    const std::string_view separator = tag.substr(end, 1);
    plain += separator;
    start = end + 1;
  }
  return plain;
}

// Returns the name as in C++ code, such as "engine::Table<int>".
std::string Demangle(const std::type_info& cppType) {
  const std::unique_ptr<char, decltype(&std::free)> readable(
      abi::__cxa_demangle(cppType.name(), nullptr, nullptr, nullptr), &std::free);
  return readable != nullptr ? readable.get() : cppType.name();
}

}  // namespace

std::string GetCppTypeName(const std::type_info& cppType) {
  std::string cppName = Replace(Demangle(cppType), "(anonymous namespace)::", "");
  // Let functions end with ")", even if they are const, so that they are recognised below.
  cppName = Replace(cppName, ") const::", ")::");

  // Replace each "::" by a dot, and leave out functions. They are part of the names of local
  // classes: "game::Load()::Entry" becomes "game.Entry".
  std::string name;
  std::size_t partStart = 0;
  // For each open bracket, the start of the part that contains it.
  std::vector<std::size_t> outerPartStarts;
  for (std::size_t index = 0; index < cppName.size(); ++index) {
    const bool isSeparator = cppName.compare(index, 2, "::") == 0;
    if (isSeparator) {
      ++index;  // Skip the second colon.
      const bool followsFunction = name.ends_with(')');
      if (followsFunction) {
        name.resize(partStart);
      } else {
        name += '.';
        partStart = name.size();
      }
      continue;
    }
    const char character = cppName[index];
    name += character;
    const bool opensBracket = character == '<' || character == '(';
    // In a function's name such as "operator>", the character is no bracket, and none may be open.
    const bool closesBracket = (character == '>' || character == ')') && !outerPartStarts.empty();
    if (opensBracket) {
      outerPartStarts.push_back(partStart);
    }
    if (opensBracket || character == ',' || character == ' ') {
      partStart = name.size();
    } else if (closesBracket) {
      partStart = outerPartStarts.back();
      outerPartStarts.pop_back();
    }
  }
  return name;
}

std::string GetLastNamePart(const std::string& fullName) {
  // Go backwards to the last dot that is not inside template arguments.
  int depth = 0;
  for (std::size_t index = fullName.size(); index > 0; --index) {
    const char character = fullName[index - 1];
    if (character == '>') {
      ++depth;
    } else if (character == '<') {
      --depth;
    } else if (character == '.' && depth == 0) {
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
