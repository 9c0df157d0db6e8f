/*
 * Matches and edits names that consist of parts with underscores between them. CompareAssetName
 * turns the name and the components into lower case, splits the name and passes both to the helper
 * for the rule. The helpers compare exactly, so they depend on that preparation.
 * SubstituteAssetName does its own matching, because it has to return the parts it keeps in their
 * original case.
 */
#include "framework/utilities/values/asset_name_helper.h"

#include <algorithm>
#include <set>

#include "engine/base/errors.h"
#include "engine/text/text.h"

namespace Brumbold::AssetNameHelper {

namespace {

using Parts = std::span<const std::string_view>;
using Components = std::span<const std::string>;

bool BeginWith(Parts parts, Components components) {
  // Check the size first, because std::equal reads as many parts as there are components.
  return parts.size() >= components.size() &&
         std::equal(components.begin(), components.end(), parts.begin());
}

bool EndWith(Parts parts, Components components) {
  // This check must come before last(), which requires that there are at least that many parts.
  return parts.size() >= components.size() && BeginWith(parts.last(components.size()), components);
}

bool HaveAll(Parts parts, Components components) {
  // Count each part only once. Otherwise, a repeated part could make up for a missing one.
  const std::set<std::string_view> distinctParts(parts.begin(), parts.end());
  const auto found =
      std::count_if(distinctParts.begin(), distinctParts.end(), [&](std::string_view part) {
        return std::find(components.begin(), components.end(), part) != components.end();
      });
  return static_cast<std::size_t>(found) == components.size();
}

bool HaveInOrder(Parts parts, Components components) {
  // A single component has no order, so it never matches.
  if (components.size() < 2) {
    return false;
  }
  // Only the last part that equals the first component counts.
  const auto first = std::find(parts.rbegin(), parts.rend(), components.front());
  if (first == parts.rend()) {
    return false;
  }
  // The base of a reverse iterator points to the element after the found one, so this is the rest
  // of the name. For "a_b_a_c" and the components "a" and "b", the rest is only "c", so the name
  // doesn't match.
  const Parts partsAfterFirst(first.base(), parts.end());
  return BeginWith(partsAfterFirst, components.subspan(1));
}

}  // namespace

bool CompareAssetName(std::string_view assetName, const std::vector<std::string>& nameComponents) {
  return CompareAssetName(assetName, CompareRule::AnyOrder, nameComponents);
}

bool CompareAssetName(std::string_view assetName, CompareRule compareRule,
                      const std::vector<std::string>& nameComponents) {
  if (nameComponents.empty()) {
    throw engine::ArgumentError("There must be at least one name component");
  }
  std::vector<std::string> components;
  // Each component is compared with a single part, so one that contains an underscore itself
  // equals none.
  for (const std::string& component : nameComponents) {
    components.push_back(engine::ToLower(component));
  }
  // The parts are views into this string, so it has to live until the comparison is done.
  const std::string name = engine::ToLower(assetName);
  const std::vector<std::string_view> parts = engine::Split(name, '_');
  switch (compareRule) {
    case CompareRule::AnyOrder:
      return HaveAll(parts, components);
    case CompareRule::MustMatchOrder:
      return HaveInOrder(parts, components);
    case CompareRule::MustMatchOrderFromStart:
      return BeginWith(parts, components);
    case CompareRule::MustNotMatchOrderFromStart:
      return !BeginWith(parts, components);
    case CompareRule::EndsWith:
      return EndWith(parts, components);
    case CompareRule::MustNotEndWith:
      return !EndWith(parts, components);
  }
  // Reached only with a value that isn't one of the enumerators.
  return false;
}

bool CompareAssetName(std::string_view assetName, std::span<const CompareInfo> compareInfos) {
  // Without any infos, every name matches.
  return std::all_of(compareInfos.begin(), compareInfos.end(), [&](const CompareInfo& info) {
    return CompareAssetName(assetName, info.compareRule, info.nameComponents);
  });
}

std::string SubstituteAssetName(std::string_view assetName, std::string_view fromComponent,
                                std::string_view toComponent) {
  // Compare in lower case, but keep the case of the parts that aren't replaced.
  const std::vector<std::string_view> parts = engine::Split(assetName, '_');
  // Lower case leaves the underscores in place, so an index means the same part in both lists.
  const std::string lowerCaseName = engine::ToLower(assetName);
  const std::vector<std::string_view> comparedParts = engine::Split(lowerCaseName, '_');
  const std::string lowerCaseFrom = engine::ToLower(fromComponent);
  const std::vector<std::string_view> pattern = engine::Split(lowerCaseFrom, '_');

  std::vector<std::string_view> substituted;
  for (std::size_t index = 0; index < parts.size();) {
    const Parts rest = Parts(comparedParts).subspan(index);
    if (rest.size() >= pattern.size() && std::equal(pattern.begin(), pattern.end(), rest.begin())) {
      substituted.push_back(toComponent);
      // Continue after the whole match, so matches never overlap. Replacing "A_A" with "B" in
      // "A_A_A" gives "B_A".
      index += pattern.size();
    } else {
      substituted.push_back(parts[index]);
      ++index;
    }
  }
  return engine::Join(substituted, "_");
}

}  // namespace Brumbold::AssetNameHelper
