#pragma once

#include <string>
#include <vector>

#include "engine/scene/component.h"

namespace engine {
class Image;
class MeshText;
}  // namespace engine

namespace Game {

class IdleGame;

// Lamps for the occupied bases and for the outs of the current half-inning. Data files may leave
// out any of these members.
struct ScoreLamps {
  static void Describe(engine::TypeBuilder<ScoreLamps>& type);

  void SetFieldValues(bool first, bool second, bool third) const;
  bool ShowsRunner(std::size_t base) const;
  void AddOut() const;
  void ResetFieldValues() const;

  // First, second and third base.
  std::vector<engine::Ref<engine::Image>> bases;
  // Two lamps are enough, because the third out ends the half-inning.
  std::vector<engine::Ref<engine::Image>> outs;
};

// Shows the occupied bases and the outs on the HUD (the main screen).
class HudScore final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<HudScore>& type);

  const ScoreLamps& GetLamps() const { return lamps_; }

 private:
  ScoreLamps lamps_;
};

// The scoreboard in the stadium. Also updates the HUD (the main screen), which shows the same
// values.
class Scoreboard final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Scoreboard>& type);

  void Setup(const engine::Ref<IdleGame>& game);

  enum class Side { Home, Opponent };
  void SetScore(Side side, const std::string& score);
  // Unlike SetScore, SetHomeScore and SetAwayScore don't update the main screen.
  void SetHomeScore(const std::string& score) { ShowScore(homeText_, homeScore_, score); }
  void SetAwayScore(const std::string& score) { ShowScore(awayText_, awayScore_, score); }
  void SetBalls(int balls, int strikes);
  void SetFieldValues(bool first, bool second, bool third);
  void AddOut();
  void ResetFieldValues();
  const ScoreLamps& GetLamps() const { return lamps_; }

 private:
  static void ShowScore(const engine::Ref<engine::MeshText>& text, std::string& shown,
                        const std::string& score);
  template <typename Function>
  void ForEachLampSet(const Function& function);

  engine::Ref<engine::MeshText> homeText_;
  engine::Ref<engine::MeshText> awayText_;
  ScoreLamps lamps_;
  engine::Ref<HudScore> hudScore_;

  engine::Ref<IdleGame> game_;
  std::string homeScore_ = "0";
  std::string awayScore_ = "0";
};

}  // namespace Game
