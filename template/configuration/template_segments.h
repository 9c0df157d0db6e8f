#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "framework/persistence/tables/data_storage.h"

namespace Template {

// The table that divides the players into segments (groups that can be treated differently). A
// player belongs to the first segment in the table whose requirements they meet.
class MetaDataStorageTemplate final : public Brumbold::DataManagement::MetaDataStorage {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageTemplate>& type);

  const engine::Type& GetAssetType() const override;
};

class MetaDataStorageTemplateAsset final : public Brumbold::DataManagement::DataStorageAsset {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageTemplateAsset>& type);

  const engine::Type& GetBaseNodeType() const override;
  std::vector<std::string> GetNamePrefixList() const override;
};

class MetaDataStorageNodeTemplate : public Brumbold::DataManagement::MetaDataStorageNode {
 public:
  ENGINE_BASES(MetaDataStorageNodeTemplate, Brumbold::DataManagement::MetaDataStorageNode);
};

// A table row that assigns a region (a country) to a tier (a group of countries).
class MetaDataStorageTemplateSegmentTier final : public MetaDataStorageNodeTemplate {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageTemplateSegmentTier>& type);

  std::string GetDisplayName(int index, const List& nodeList) const override;

  std::string region;
  std::string tier;
};

class MetaDataStorageTemplateSegment final : public MetaDataStorageNodeTemplate {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageTemplateSegment>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override { return id; }

  // `day` is 1 on the player's first day. `advertCountMap` tells how many rewarded videos the
  // player has watched: entry 0 is for the last 24 hours, entry 1 for the 24 hours before that.
  bool CheckRequirements(const std::string& segmentTier, int day, bool hasIapPurchase,
                         const std::map<int, int>& advertCountMap,
                         std::int64_t secondsSinceAdvert) const;

  std::string id;
  // The segment only contains players whose region is in this tier.
  std::string tier;
  std::string variant;
  // If day1 is true, the segment is only for players on their first day. If hasPurchases is true,
  // it is only for players who have bought something.
  bool day1 = false;
  bool hasPurchases = false;
  // How many rewarded videos the player must have watched in the last one, three and seven days.
  int oneDayAdverts = 0;
  int threeDayAdverts = 0;
  int sevenDayAdverts = 0;
  // The player must have watched a rewarded video in the last `timeSinceAdvert` seconds. 0 disables
  // this condition.
  int timeSinceAdvert = 0;
};

}  // namespace Template
