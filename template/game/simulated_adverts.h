#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "template/game/basic_template_game_manager.h"

namespace Template {

// Replaces the advert service during development: in the editor, and wherever showDebugAdverts is
// set. Adverts become available and unavailable at fixed times. Instead of an advert, a text covers
// the game for a moment. Press A to make all types except banners available for a while.
class SimulatedAdverts {
 public:
  using AdType = BasicTemplateGameManager::AdType;
  using Action = BasicTemplateGameManager::Action;

  explicit SimulatedAdverts(BasicTemplateGameManager& manager);

  void Request(AdType type);
  bool CanShow(AdType type) const;
  // Returns whether the advert is shown. The player can cancel it with the back key.
  bool Display(AdType type, const std::string& placement, Action onComplete, Action onCancelled);
  void Update(float unscaledSeconds);

 private:
  engine::Routine Show(AdType type, std::string placement, Action onComplete, Action onCancelled);

  BasicTemplateGameManager& manager_;
  // When an advert of each type was last shown, and when the banner was requested. Both are in real
  // seconds since the application started.
  std::map<AdType, double> shownTime_;
  double bannerRequestTime_ = 0;
  std::set<AdType> requested_;
  std::set<AdType> ready_;
  // While this is positive, all adverts except banners are available. Set by pressing A.
  float overrideTimer_ = 0;
  // The blocker of the advert that is being shown. Also expires if a change of the scene ends the
  // advert early.
  std::weak_ptr<void> showing_;
};

}  // namespace Template
