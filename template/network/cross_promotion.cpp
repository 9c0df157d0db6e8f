/*
 * Maps the exchanged data to its JSON names and counts how often videos are seen and tapped. There
 * is one entry for each pair of destination and creative, which GetData finds or adds when
 * AddImpression or AddClick needs it. SubtractReported later takes off the numbers that were sent.
 */
#include "template/network/cross_promotion.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace Template {

void CrossPromotionVideo::Describe(engine::TypeBuilder<CrossPromotionVideo>& type) {
  // The two action members are left out, so they are not part of the JSON data.
  type.Member("CreativeId", &CrossPromotionVideo::creativeId).JsonName("creative");
  type.Member("Url", &CrossPromotionVideo::url).JsonName("url");
  type.Member("LinkUrl", &CrossPromotionVideo::linkUrl).JsonName("store_link");
  type.Member("ApplicationIdentifier", &CrossPromotionVideo::applicationIdentifier)
      .JsonName("android_bundle_id");
  type.Member("DestinationId", &CrossPromotionVideo::destinationId).JsonName("to_app");
}

// Doesn't check creativeId, so a video whose creative is 0 can be valid.
bool CrossPromotionVideo::IsValid() const {
  return !url.empty() && !linkUrl.empty() && !applicationIdentifier.empty() &&
         !destinationId.empty();
}

void CrossPromotionInstall::Describe(engine::TypeBuilder<CrossPromotionInstall>& type) {
  // This game is the destination of an install, but the source in CrossPromotionMetrics. Its ID is
  // therefore to_app here and from_app there.
  type.Member("Id", &CrossPromotionInstall::id).JsonName("to_app");
  type.Member("SourceId", &CrossPromotionInstall::sourceId).JsonName("from_app");
  type.Member("CreativeId", &CrossPromotionInstall::creativeId).JsonName("creative");
}

void CrossPromotionMetrics::Describe(engine::TypeBuilder<CrossPromotionMetrics>& type) {
  type.Member("Id", &CrossPromotionMetrics::id_).JsonName("from_app");
  type.Member("Platform", &CrossPromotionMetrics::platform_).JsonName("platform");
  type.Member("DataList", &CrossPromotionMetrics::dataList_).JsonName("data");
}

void CrossPromotionMetrics::Data::Describe(engine::TypeBuilder<Data>& type) {
  type.Member("CreativeId", &Data::creativeId).JsonName("creative");
  type.Member("DestinationId", &Data::destinationId).JsonName("to_app");
  type.Member("Impressions", &Data::impressions).JsonName("impressions");
  type.Member("Clicks", &Data::clicks).JsonName("clicks");
}

bool CrossPromotionMetrics::HasClick() const {
  return std::any_of(dataList_.begin(), dataList_.end(),
                     [](const Data& data) { return data.clicks > 0; });
}

void CrossPromotionMetrics::SubtractReported(const DataList& uploaded) {
  for (const Data& sent : uploaded) {
    for (Data& data : dataList_) {
      if (data.Matches(sent.destinationId, sent.creativeId)) {
        // If 5 impressions were sent and the entry has reached 7 since, 2 remain for the next
        // report.
        data.impressions -= sent.impressions;
        data.clicks -= sent.clicks;
      }
    }
  }
  // Runs after the loops, because erasing inside them would invalidate their iterators. An entry
  // with clicks but no impressions stays.
  std::erase_if(dataList_, [](const Data& data) { return data.IsEmpty(); });
}

CrossPromotionMetrics::Data& CrossPromotionMetrics::GetData(const CrossPromotionVideo& video) {
  const auto known = std::find_if(dataList_.begin(), dataList_.end(), [&video](const Data& data) {
    return data.Matches(video.destinationId, video.creativeId);
  });
  // A new entry starts with both counts at 0. The reference is only good until the list next grows
  // or shrinks, so use it at once.
  return known != dataList_.end()
             ? *known
             : dataList_.emplace_back(Data{video.creativeId, video.destinationId});
}

}  // namespace Template
