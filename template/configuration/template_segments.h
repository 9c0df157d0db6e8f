#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "framework/persistence/tables/data_storage.h"

namespace Template {

// The table that sorts players into segments. Of all segments, in the order of the table, the first
// one whose requirements a player meets is the player's.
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

// The tier that a region belongs to.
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

  // The day counts from 1. The map has the rewarded videos of the last 24 hours under 0, those of
  // the 24 hours before under 1, and so on.
  bool CheckRequirements(const std::string& segmentTier, int day, bool hasIapPurchase,
                         const std::map<int, int>& advertCountMap,
                         std::int64_t secondsSinceAdvert) const;

  std::string id;
  std::string tier;
  std::string variant;
  // Only on the first day; only for players who have bought something.
  bool day1 = false;
  bool hasPurchases = false;
  // The least rewarded videos in so many days.
  int oneDayAdverts = 0;
  int threeDayAdverts = 0;
  int sevenDayAdverts = 0;
  // The most seconds since the last one; 0 sets no limit.
  int timeSinceAdvert = 0;
};

}  // namespace Template
