#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>

#include "template/game/basic_template_game_manager.h"

namespace Template {

// Stands in for the advert service while the game is worked on, in the editor or wherever an author
// wants it: adverts come and go by the clock, and each one is a text that covers the game for a
// moment. The key A makes all of them available for a while.
class SimulatedAdverts {
 public:
  using AdType = BasicTemplateGameManager::AdType;
  using Action = BasicTemplateGameManager::Action;

  explicit SimulatedAdverts(BasicTemplateGameManager& manager);

  void Request(AdType type);
  bool CanShow(AdType type) const;
  // The back key cancels it.
  bool Display(AdType type, const std::string& placement, Action onComplete, Action onCancelled);
  void Update(float unscaledSeconds);

 private:
  engine::Routine Show(AdType type, std::string placement, Action onComplete, Action onCancelled);

  BasicTemplateGameManager& manager_;
  // In real time since the start.
  std::map<AdType, double> shownTime_;
  double bannerRequestTime_ = 0;
  std::set<AdType> requested_;
  std::set<AdType> ready_;
  float overrideTimer_ = 0;
  bool showing_ = false;
};

}  // namespace Template
