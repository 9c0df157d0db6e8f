#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/type/type.h"

// What is exchanged with the maker's metrics service.
namespace Template {

// A video that advertises another game of the same maker.
struct CrossPromotionVideo {
  static void Describe(engine::TypeBuilder<CrossPromotionVideo>& type);

  // Only a complete one is shown.
  bool IsValid() const;

  std::int32_t creativeId = 0;
  std::string url;
  // Opened by a tap.
  std::string linkUrl;
  std::string applicationIdentifier;
  // The advertised game as the service knows it.
  std::string destinationId;

  // Set while the video is the current one: to be called when it is on the screen, and when the
  // player taps it.
  std::function<void()> impressionAction;
  std::function<void()> clickedAction;
};

// Which game and which of its videos led to the installation of this one.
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

    bool IsOf(const std::string& otherDestinationId, std::int32_t otherCreativeId) const {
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

  // The rows as they stand: what a report carries, and what is stored.
  const DataList& GetDataList() const { return dataList_; }
  // Takes off what has been reported; what was counted meanwhile stays.
  void Resolve(const DataList& uploaded);

 private:
  Data& GetData(const CrossPromotionVideo& video);

  std::string id_;
  std::string platform_ = "G";
  DataList dataList_;
};

}  // namespace Template
