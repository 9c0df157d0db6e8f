/*
 * Shows a screen with a title, a text and a text for closing it, and does nothing more when its
 * callback runs.
 */
#include "game/idle/rate_prompt.h"

#include "template/adverts/stand_in_screen.h"

namespace Game {

void RatePrompt::ForceShow() {
  Template::StandInScreen::Show({.title = "loc_template_store_title",
                                 .text = "loc_template_store_text",
                                 .closeText = "loc_template_advert_close"},
                                [] {});
}

}  // namespace Game
