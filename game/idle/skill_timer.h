#pragma once

namespace Game {

class Boosts;
class MatchHud;
class SkillPoints;

// Gives skill points with time, while the player is there.
class SkillTimer {
 public:
  SkillTimer(SkillPoints& points, const Boosts& boosts, MatchHud& hud)
      : points_(points), boosts_(boosts), hud_(hud) {}
  SkillTimer(const SkillTimer&) = delete;
  SkillTimer& operator=(const SkillTimer&) = delete;

  // Counts on from the stored moment.
  void Load();
  void Save() const;
  // Once a frame.
  void Run();

 private:
  SkillPoints& points_;
  const Boosts& boosts_;
  MatchHud& hud_;
  // Game time towards the next point.
  float time_ = 0;
};

}  // namespace Game
