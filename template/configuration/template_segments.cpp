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

bool MetaDataStorageTemplateSegment::CheckRequirements(const std::string& segmentTier, int day,
                                                       bool hasIapPurchase,
                                                       const std::map<int, int>& advertCountMap,
                                                       std::int64_t secondsSinceAdvert) const {
  const auto countAdverts = [&advertCountMap](int days) {
    std::int64_t count = 0;
    for (auto entry = advertCountMap.lower_bound(0);
         entry != advertCountMap.end() && entry->first < days; ++entry) {
      count += entry->second;
    }
    return count;
  };
  return segmentTier == tier && (!day1 || day == 1) && (!hasPurchases || hasIapPurchase) &&
         countAdverts(1) >= oneDayAdverts && countAdverts(3) >= threeDayAdverts &&
         countAdverts(7) >= sevenDayAdverts &&
         (timeSinceAdvert <= 0 || secondsSinceAdvert <= timeSinceAdvert);
}

}  // namespace Template
