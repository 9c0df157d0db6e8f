#pragma once

#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "engine/pictures/pixel_image.h"
#include "engine/scene/component.h"
#include "game/soak/anomaly_detector.h"

namespace Game {
class FieldManager;
}

namespace Game::Soak {

// Films matches for developers: saves screenshots of each play, and prints its events with their
// times. Add this component to the object of a VirtualCamera, so that it can move the camera.
class MatchFilm final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<MatchFilm>& type);

  engine::Routine OnStartRoutine() override;

 private:
  static void HideScreenInterface();
  void MoveCamera();
  // Takes a picture if it is time for one. Saves the sheet of pictures when the play is over.
  void Film();
  std::string DescribeBall() const;
  void PrintBallChange();
  void PrintRunnerChanges();
  void PrintWithTime(const std::string& what);
  void FinishSheet();

  // Set in data files.
  std::string folder_ = ".";
  int matches_ = 1;
  int picturesASecond_ = 12;
  int columns_ = 5;
  int rows_ = 4;
  // If false, the camera stays where it is.
  bool followsBall_ = true;

  engine::Ref<FieldManager> field_;
  AnomalyDetector anomalyDetector_;
  glm::vec3 focus_{0};
  bool wasInGame_ = false;
  double nextPictureTime_ = 0;
  double filmingEndTime_ = 0;
  double sheetStartTime_ = 0;
  // The pictures for the next sheet.
  std::vector<engine::PixelImage> pictures_;
  std::string ballState_;
  std::vector<std::string> runnerStates_;
};

}  // namespace Game::Soak
