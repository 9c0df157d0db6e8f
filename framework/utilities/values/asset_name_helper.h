#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

// Asset names such as "Music_Main_Loop" consist of components, separated by underscores.
// Comparisons ignore case.
namespace Brumbold::AssetNameHelper {

enum class CompareRule {
  // The name contains all components, in any order. Never matches if a component is given twice.
  AnyOrder = 0,
  // The name contains the components directly after each other, in this order. Never matches if
  // only one component is given.
  MustMatchOrder = 1,
  MustMatchOrderFromStart = 2,
  MustNotMatchOrderFromStart = 3,
  EndsWith = 4,
  MustNotEndWith = 5,
};

struct CompareInfo {
  CompareRule compareRule;
  std::vector<std::string> nameComponents;
};

// These functions throw ArgumentError if nameComponents is empty.
bool CompareAssetName(std::string_view assetName, const std::vector<std::string>& nameComponents);
bool CompareAssetName(std::string_view assetName, CompareRule compareRule,
                      const std::vector<std::string>& nameComponents);
// Returns whether the name matches all of `compareInfos`.
bool CompareAssetName(std::string_view assetName, std::span<const CompareInfo> compareInfos);

// Replaces each occurrence of `fromComponent`, which can also consist of several components, such
// as "Main_Loop" in "Music_Main_Loop".
std::string SubstituteAssetName(std::string_view assetName, std::string_view fromComponent,
                                std::string_view toComponent);

}  // namespace Brumbold::AssetNameHelper
