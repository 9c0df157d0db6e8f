#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/type/type.h"

// The data exchanged with the studio's metrics service.
namespace Template {

// A video that advertises another game of the same studio.
struct CrossPromotionVideo {
  static void Describe(engine::TypeBuilder<CrossPromotionVideo>& type);

  // Whether the video has all the data that is needed to show it.
  bool IsValid() const;

  std::int32_t creativeId = 0;
  std::string url;
  // Opened when the player taps the video.
  std::string linkUrl;
  std::string applicationIdentifier;
  // The advertised game's ID in the metrics service.
  std::string destinationId;

  // Call these when the video appears, and when the player taps it. Only set while this is the
  // current video.
  std::function<void()> impressionAction;
  std::function<void()> clickedAction;
};

// The video that led to the installation of this game, and the game that showed it.
struct CrossPromotionInstall {
  static void Describe(engine::TypeBuilder<CrossPromotionInstall>& type);

  std::string id;
  std::string sourceId;
  std::int32_t creativeId = 0;
};

// How often each video was seen and tapped since the last report.
class CrossPromotionMetrics {
 public:
  static void Describe(engine::TypeBuilder<CrossPromotionMetrics>& type);

  struct Data {
    static void Describe(engine::TypeBuilder<Data>& type);

    bool Matches(const std::string& otherDestinationId, std::int32_t otherCreativeId) const {
      return destinationId == otherDestinationId && creativeId == otherCreativeId;
    }
    bool IsEmpty() const { return impressions == 0 && clicks == 0; }

    std::int32_t creativeId = 0;
    std::string destinationId;
    std::int64_t impressions = 0;
    std::int64_t clicks = 0;
  };
  using DataList = std::vector<Data>;

  CrossPromotionMetrics() = default;
  CrossPromotionMetrics(std::string id, DataList dataList)
      : id_(std::move(id)), dataList_(std::move(dataList)) {}

  void AddImpression(const CrossPromotionVideo& video) { ++GetData(video).impressions; }
  void AddClick(const CrossPromotionVideo& video) { ++GetData(video).clicks; }
  bool HasClick() const;

  // How often each video was seen and tapped. These numbers are sent to the metrics service, and
  // stored until they have been sent.
  const DataList& GetDataList() const { return dataList_; }
  // Subtracts the numbers that have been sent. Impressions and clicks that have been added since
  // then stay.
  void SubtractReported(const DataList& uploaded);

 private:
  Data& GetData(const CrossPromotionVideo& video);

  std::string id_;
  std::string platform_ = "G";
  DataList dataList_;
};

}  // namespace Template
