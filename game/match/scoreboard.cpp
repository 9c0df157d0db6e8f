/*
 * Drives two sets of lamps, one in the stadium and one on the main screen, and passes scores and
 * ball counts on to the match HUD. ForEachLampSet applies each lamp change to both sets, so they
 * stay in step once the main screen's set has been found. The lamps keep no separate counters:
 * their colours are the state that ShowsRunner and AddOut read back. Setup must come before
 * SetScore and SetBalls, which reach the HUD through game_.
 */
#include "game/match/scoreboard.h"

#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "engine/ui/image.h"
#include "engine/ui/mesh_text.h"
#include "game/idle/idle_game.h"
#include "game/idle/match_hud.h"

namespace Game {

namespace {

// These colours are also compared with what the lamps show, so lighting and testing must use the
// same constants.
constexpr engine::Colour litBaseColour{1, 0.9216f, 0.0157f, 1};
constexpr engine::Colour litOutColour{1, 0, 0, 1};

}  // namespace

void ScoreLamps::Describe(engine::TypeBuilder<ScoreLamps>& type) {
  ENGINE_MEMBERS(ScoreLamps, bases, outs);
}

void ScoreLamps::SetFieldValues(bool first, bool second, bool third) const {
  const bool occupied[] = {first, second, third};
  // Stops at the shorter of the two lists, because a data file may supply fewer than three lamps.
  for (std::size_t index = 0; index < bases.size() && index < std::size(occupied); ++index) {
    bases[index]->SetColour(occupied[index] ? litBaseColour : engine::white);
  }
}

bool ScoreLamps::ShowsRunner(std::size_t base) const {
  // Unlike SetFieldValues, this needs the lamp to exist: at() throws if base is out of range.
  return bases.at(base)->GetColour() == litBaseColour;
}

void ScoreLamps::AddOut() const {
  // Light the first lamp that is still off.
  for (const engine::Ref<engine::Image>& lamp : outs) {
    // Once the lamps in this set are lit, a further out changes nothing until ResetFieldValues
    // turns them white.
    if (lamp->GetColour() != litOutColour) {
      lamp->SetColour(litOutColour);
      return;
    }
  }
}

void ScoreLamps::ResetFieldValues() const {
  SetFieldValues(false, false, false);
  for (const engine::Ref<engine::Image>& lamp : outs) {
    lamp->SetColour(engine::white);
  }
}

void HudScore::Describe(engine::TypeBuilder<HudScore>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(HudScore, lamps_);
}
ENGINE_REGISTER_TYPE(HudScore);

void Scoreboard::Describe(engine::TypeBuilder<Scoreboard>& type) {
  type.Base<engine::Component>();
  type.Member("homeScore", &Scoreboard::homeText_);
  type.Member("awayScore", &Scoreboard::awayText_);
  ENGINE_MEMBERS(Scoreboard, lamps_, hudScore_);
}
ENGINE_REGISTER_TYPE(Scoreboard);

void Scoreboard::Setup(const engine::Ref<IdleGame>& game) {
  game_ = game;
}

template <typename Function>
void Scoreboard::ForEachLampSet(const Function& function) {
  function(lamps_);
  // Look for the main screen's lamps until they exist, because the main screen may be created later
  // than the stadium.
  if (!hudScore_) {
    hudScore_ = engine::GetService<engine::Scenes>().FindComponent<HudScore>();
  }
  if (hudScore_) {
    function(hudScore_->GetLamps());
  }
}

void Scoreboard::ShowScore(const engine::Ref<engine::MeshText>& text, std::string& shown,
                           const std::string& score) {
  // The string is kept even without a text object, because SetScore later sends both stored scores
  // to the HUD.
  shown = score;
  if (text) {
    text->SetText(score);
  }
}

void Scoreboard::SetScore(Side side, const std::string& score) {
  if (side == Side::Home) {
    SetHomeScore(score);
  } else {
    SetAwayScore(score);
  }
  // The HUD takes both scores at once, so the side that didn't change is sent again from its
  // stored string.
  game_->matchHud->SetHUDScore(homeScore_, awayScore_);
}

void Scoreboard::SetBalls(int balls, int strikes) {
  game_->matchHud->SetHUDBalls(std::to_string(balls) + "-" + std::to_string(strikes));
}

void Scoreboard::SetFieldValues(bool first, bool second, bool third) {
  ForEachLampSet([=](const ScoreLamps& lamps) { lamps.SetFieldValues(first, second, third); });
}

void Scoreboard::AddOut() {
  ForEachLampSet([](const ScoreLamps& lamps) { lamps.AddOut(); });
}

void Scoreboard::ResetFieldValues() {
  ForEachLampSet([](const ScoreLamps& lamps) { lamps.ResetFieldValues(); });
}

}  // namespace Game
