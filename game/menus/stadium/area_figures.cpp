/*
 * Turns an area's figures into texts for a menu, with numbers in the format of the current
 * culture. The class of the area in the tuning tables decides which fields are filled: a stand
 * gets a capacity and a value, a store only a value, and the other classes a capacity and a rate.
 * Boosts for matches and stores are read at the moment of the call, so the texts go stale when a
 * boost starts or ends.
 */
#include "game/menus/stadium/area_figures.h"

#include "engine/text/culture.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/economy/area_values.h"
#include "game/economy/match_value.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/boosts.h"
#include "game/idle/idle_game.h"

namespace Game {

AreaFigures GetAreaFigures(const GameMenu& menu, AreaId area) {
  IdleGame& game = *menu.GetGame();
  const engine::Culture& culture = engine::Culture::GetCurrent();
  AreaFigures figures;
  switch (game.tuning->GetArea(area)->areaClass) {
    case AreaClass::Area_Stand: {
      const double seats = game.areaValues->GetAreaTotalMisc(area);
      // The match boost is part of the price here, so 200 seats at a game value of 5 with a boost
      // of 2 show 2000.
      const double ticket = game.matchValue->GetGameValue() * game.boosts->GetMatchBoost();
      figures.capacity = culture.FormatNumber(seats);
      figures.value = Brumbold::Ui::UiTextFormat::ShortValue(ticket * seats) +
                      menu.Localise("permatch", idleSheet);
      break;
    }
    case AreaClass::Area_Store: {
      const double value = game.areaValues->GetAreaProductValue(area);
      // Set the value before the boost is added, because the code below dereferences the optional.
      figures.value =
          Brumbold::Ui::UiTextFormat::ShortValue(value) + menu.Localise("permin", idleSheet);
      // Show the boost separately. It only applies to money that is collected before it ends, and
      // the values of the upgrades in the menu add up to the number without it.
      if (const float boost = game.boosts->GetStoresBoost(); boost != 1) {
        *figures.value += " " + menu.Localise("multiplier_prefix", idleSheet) +
                          culture.FormatNumber(static_cast<double>(boost));
      }
      break;
    }
    default:
      figures.capacity = culture.FormatNumber(game.areaValues->GetAreaCapacity(area));
      figures.rate = culture.FormatNumber(game.areaValues->GetAreaProcessingRate(area)) +
                     menu.Localise("seconds_suffix", idleSheet);
      break;
  }
  return figures;
}

}  // namespace Game
