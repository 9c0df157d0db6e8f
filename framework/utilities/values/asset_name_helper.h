#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

// Asset names such as "Music_Main_Loop" are made of components between underscores. Letter case
// does not count.
namespace Brumbold::AssetNameHelper {

enum class CompareRule {
  // The name has every component, wherever. A repeated component is never found.
  AnyOrder = 0,
  // The components follow one another, from the last place where the first one stands. A single
  // component never matches.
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

// Without components they raise an argument error.
bool CompareAssetName(std::string_view assetName, const std::vector<std::string>& nameComponents);
bool CompareAssetName(std::string_view assetName, CompareRule compareRule,
                      const std::vector<std::string>& nameComponents);
// Whether the name passes all of them.
bool CompareAssetName(std::string_view assetName, std::span<const CompareInfo> compareInfos);

// Replaces every occurrence of one or several successive components.
std::string SubstituteAssetName(std::string_view assetName, std::string_view fromComponent,
                                std::string_view toComponent);

}  // namespace Brumbold::AssetNameHelper
