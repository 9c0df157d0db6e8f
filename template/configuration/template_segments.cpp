/*
 * Describes and registers the types of the segment table, and decides whether a player fits a
 * segment. The storage names its asset type, and the asset names the base type of its rows, from
 * which the tier and segment rows both derive. CheckRequirements compares one segment row with
 * values that the caller supplies, and reads no other state.
 */
#include "template/configuration/template_segments.h"

#include "engine/type/type_builder.h"

namespace Template {

void MetaDataStorageTemplate::Describe(engine::TypeBuilder<MetaDataStorageTemplate>& type) {
  type.Base<MetaDataStorage>();
}
ENGINE_REGISTER_TYPE(MetaDataStorageTemplate);

const engine::Type& MetaDataStorageTemplate::GetAssetType() const {
  return engine::TypeOf<MetaDataStorageTemplateAsset>();
}

void MetaDataStorageTemplateAsset::Describe(
    engine::TypeBuilder<MetaDataStorageTemplateAsset>& type) {
  type.Base<DataStorageAsset>();
}
ENGINE_REGISTER_TYPE(MetaDataStorageTemplateAsset);

const engine::Type& MetaDataStorageTemplateAsset::GetBaseNodeType() const {
  // Both row classes derive from this type. A new kind of row for this table should do the same.
  return engine::TypeOf<MetaDataStorageNodeTemplate>();
}

std::vector<std::string> MetaDataStorageTemplateAsset::GetNamePrefixList() const {
  return {"DataStorage", "MetaDataStorageTemplate"};
}

void MetaDataStorageTemplateSegmentTier::Describe(
    engine::TypeBuilder<MetaDataStorageTemplateSegmentTier>& type) {
  type.Base<MetaDataStorageNodeTemplate>();
  ENGINE_MEMBERS(MetaDataStorageTemplateSegmentTier, region, tier);
}
ENGINE_REGISTER_TYPE(MetaDataStorageTemplateSegmentTier);

std::string MetaDataStorageTemplateSegmentTier::GetDisplayName(int /*index*/,
                                                               const List& /*nodeList*/) const {
  // Region "FR" in tier "A" is shown as "FR (A)".
  return region + " (" + tier + ")";
}

void MetaDataStorageTemplateSegment::Describe(
    engine::TypeBuilder<MetaDataStorageTemplateSegment>& type) {
  using Segment = MetaDataStorageTemplateSegment;
  type.Base<MetaDataStorageNodeTemplate>();
  ENGINE_MEMBERS(Segment, id, tier, variant, day1, hasPurchases, oneDayAdverts, threeDayAdverts,
                 sevenDayAdverts, timeSinceAdvert);
}
ENGINE_REGISTER_TYPE(MetaDataStorageTemplateSegment);

// All conditions must hold, and the first one that fails ends the check. The row's id and variant
// play no part in it.
bool MetaDataStorageTemplateSegment::CheckRequirements(const std::string& segmentTier, int day,
                                                       bool hasIapPurchase,
                                                       const std::map<int, int>& advertCountMap,
                                                       std::int64_t secondsSinceAdvert) const {
  if (segmentTier != tier) {
    return false;
  }
  // With day1 set, day 2 is rejected. Without it, the day does not matter.
  if (day1 && day != 1) {
    return false;
  }
  if (hasPurchases && !hasIapPurchase) {
    return false;
  }
  // The limit itself is still accepted: with timeSinceAdvert at 3600, 3600 seconds pass and 3601
  // fail.
  if (timeSinceAdvert > 0 && secondsSinceAdvert > timeSinceAdvert) {
    return false;
  }
  // Adds up the entries from 0 to days - 1. With the counts {0: 1, 2: 2, 6: 4}, the result is 1
  // for one day, 3 for three days and 7 for seven days. Days without an entry add nothing. The sum
  // has 64 bits, so that adding several int counts does not overflow.
  const auto countAdvertsInLastDays = [&advertCountMap](int days) {
    std::int64_t count = 0;
    for (const auto& [daysAgo, advertCount] : advertCountMap) {
      // Negative days are in the future, because the device's clock has been set back.
      if (daysAgo >= 0 && daysAgo < days) {
        count += advertCount;
      }
    }
    return count;
  };
  // The periods overlap, so an advert from the last 24 hours counts towards all three minimums. A
  // minimum of 0 is met even if the map is empty.
  return countAdvertsInLastDays(1) >= oneDayAdverts &&
         countAdvertsInLastDays(3) >= threeDayAdverts &&
         countAdvertsInLastDays(7) >= sevenDayAdverts;
}

}  // namespace Template
