#pragma once

namespace Game {

class Boosts;
class MatchHud;
class SkillPoints;

// Gives the player skill points over time while the game is running.
class SkillTimer {
 public:
  SkillTimer(SkillPoints& points, const Boosts& boosts, MatchHud& hud)
      : points_(points), boosts_(boosts), hud_(hud) {}
  SkillTimer(const SkillTimer&) = delete;
  SkillTimer& operator=(const SkillTimer&) = delete;

  // Sets the timer to the time since the last skill point, including the time that the player was
  // away.
  void Load();
  void Save() const;
  // To be called in each frame.
  void Run();

 private:
  SkillPoints& points_;
  const Boosts& boosts_;
  MatchHud& hud_;
  // The game time since the last skill point. Boosts make it run faster.
  float time_ = 0;
};

}  // namespace Game
