/*
 * Builds the texts for a building's capacity, earnings and speed without reading any boosts. The
 * area's class selects the fields, and those left unset tell the caller to show nothing for them.
 */
#include "game/menus/stadium/area_stats.h"

#include "engine/text/culture.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/economy/area_values.h"
#include "game/economy/ticket_price.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/idle_game.h"

namespace Game {

AreaStats GetAreaStats(const GameMenu& menu, AreaId area) {
  IdleGame& game = *menu.GetGame();
  const engine::Culture& culture = engine::Culture::GetCurrent();
  AreaStats stats;
  switch (game.tuning->GetArea(area)->areaClass) {
    case AreaClass::Area_Stand: {
      const double seats = game.areaValues->GetAreaTotalMisc(area);
      stats.capacity = culture.FormatNumber(seats);
      // The value of a full stand: 200 seats at a ticket price of 5 make 1000. It has no unit
      // after it, unlike a store's value per minute.
      stats.value =
          Brumbold::Ui::UiTextFormat::ShortValue(game.ticketPrice->GetGameValue() * seats);
      break;
    }
    case AreaClass::Area_Store:
      stats.value =
          Brumbold::Ui::UiTextFormat::ShortValue(game.areaValues->GetAreaProductValue(area)) +
          menu.Localise("permin", idleSheet);
      break;
    // Every class other than stands and stores ends up here, so a new class shows capacity and
    // rate until it gets a case.
    default:
      stats.capacity = culture.FormatNumber(game.areaValues->GetAreaCapacity(area));
      stats.rate = culture.FormatNumber(game.areaValues->GetAreaProcessingRate(area)) +
                   menu.Localise("seconds_suffix", idleSheet);
      break;
  }
  return stats;
}

}  // namespace Game
