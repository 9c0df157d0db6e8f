/*
 * Writes the state of a match and of the player's boosts into the data of the main screen, whose
 * nodes then hold the texts, toggles and sprites to show. Each public function asks the hud for
 * that data anew and does nothing when there is none, so a value sent too early is dropped, not
 * queued, and has to be sent again. Callers pass most values in; the texts, cards, capacity and
 * league standing are looked up through the game at the time of the call.
 */
#include "game/idle/match_hud.h"

#include "engine/text/text.h"
#include "framework/time/time_text.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_count_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/data/selector_nodes.h"
#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/economy/area_values.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game.h"
#include "game/nodes/main_menu_nodes.h"

namespace Game {

namespace {

constexpr char playersSheet[] = "players";

}  // namespace

void MatchHud::SetHUDScore(const std::string& home, const std::string& away) {
  if (const auto data = game_.hud->FindData()) {
    data->homeScoreText->text.SetValue(home);
    data->awayScoreText->text.SetValue(away);
  }
}

void MatchHud::SetHUDBalls(const std::string& balls) {
  if (const auto data = game_.hud->FindData()) {
    data->ballsText->text.SetValue(balls);
  }
}

void MatchHud::ShowCallout(bool active) {
  if (const auto data = game_.hud->FindData()) {
    data->calloutPrompt->SetCurrentBooleanState(active);
  }
}

// Sets only whose callout it is. ShowCallout switches the prompt on or off and SetCalloutText
// fills it, so a full callout takes all three calls.
void MatchHud::SetCallout(bool isHome, bool isNeutral) {
  if (const auto data = game_.hud->FindData()) {
    data->calloutIsHome->SetCurrentBooleanState(isHome);
    data->calloutIsNeutral->SetCurrentBooleanState(isNeutral);
  }
}

void MatchHud::SetCalloutText(const std::string& info) {
  if (const auto data = game_.hud->FindData()) {
    data->calloutText->text.SetValue(info);
  }
}

void MatchHud::ShowStartGameButton(bool active) {
  if (const auto data = game_.hud->FindData()) {
    data->showStartMatchButton->SetCurrentBooleanState(active);
  }
}

void MatchHud::ShowCurrentBatter(bool home, bool away) {
  if (const auto data = game_.hud->FindData()) {
    data->currentBatterIsHome->SetCurrentBooleanState(home);
    data->currentBatterIsAway->SetCurrentBooleanState(away);
  }
}

void MatchHud::SetCurrentBatter(PlayerIndex player, FieldPosition fieldPosition, int battingPlace,
                                int hitAccuracy, int hitPower) {
  const auto data = game_.hud->FindData();
  if (!data) {
    return;
  }
  // The names of the enumerators are part of the text keys, so renaming one also changes the key
  // that the sheet must have.
  data->currentBatterName->text.SetValue(
      game_.Localise(engine::GetEnumerationName(player) + "_name", playersSheet));
  data->currentBatterFieldPos->text.SetValue(
      game_.Localise(engine::GetEnumerationName(fieldPosition) + "_short", playersSheet));
  // The place goes into the key as it comes: 3 looks up "bat3_long". That text then replaces "{0}"
  // in the text of "at_bat", which leaves the word order to the translation.
  const std::string place =
      game_.Localise("bat" + std::to_string(battingPlace) + "_long", playersSheet);
  data->currentBatterBatPos->text.SetValue(
      engine::Replace(game_.Localise("at_bat", playersSheet), "{0}", place));
  data->currentBatterHitAccLevel->text.SetValue(std::to_string(hitAccuracy));
  data->currentBatterHitPowerLevel->text.SetValue(std::to_string(hitPower));
  // Every batter has a card, so GetPlayer can't return null here.
  ShowBatterPictures(*data, *game_.cards->GetPlayer(player));
}

void MatchHud::ShowBatterPictures(const UiDataPanelIdleMainMenu& data,
                                  const MetaDataStorageIdlePlayers& card) const {
  // The buildings controller also holds the sprites for the cards.
  const engine::Ref<IBuildingsController> sprites = game_.scene->GetBuildingsController();
  // Without the controller the icon keeps the sprite it had.
  if (sprites) {
    data.currentBatterIcon->sprite.SetValue(sprites->GetPlayerFaceSprite(card.genderVariant));
  }
  const bool hasPowerUp = card.powerUp != PowerUp::Null;
  // Set in both cases, so that the ability of the batter before doesn't stay on show for one who
  // has none.
  data.currentBatterHasAbilityToggle->SetCurrentBooleanState(hasPowerUp);
  if (hasPowerUp && sprites) {
    data.currentBatterPowerup->sprite.SetValue(sprites->GetSpriteForPowerUp(card.powerUp));
  }
}

void MatchHud::SetSkillsTimer(int seconds) {
  if (seconds == shownSkillsTimer_) {
    return;
  }
  if (const auto data = game_.hud->FindData()) {
    // Remembered only once there is data to write to. A time that came too early is therefore not
    // taken for shown, and the same number gets through on the next call.
    shownSkillsTimer_ = seconds;
    data->skillsTimerText->text.SetValue(Brumbold::ExtensionMethods::ConvertToTime(seconds));
  }
}

void MatchHud::UpdateMaxSkillPoints() {
  if (const auto data = game_.hud->FindData()) {
    // The capacity is read here and not followed, so this has to be called again after it changes.
    const double capacity = game_.areaValues->GetAreaCapacity(trainingArea);
    data->skillPointsMaxText->SetCountValues(capacity, capacity);
  }
}

void MatchHud::ShowDoubleEarnings(bool active) {
  if (const auto data = game_.hud->FindData()) {
    data->doubleEarningsRVEffect->SetCurrentBooleanState(active);
  }
}

void MatchHud::ShowDoubleSkillSpeed(bool active) {
  if (const auto data = game_.hud->FindData()) {
    data->doubleSkillsRVEffect->SetCurrentBooleanState(active);
  }
}

void MatchHud::ShowDoubleMatchEarnings(bool active) {
  if (const auto data = game_.hud->FindData()) {
    data->matchEarningsRVEffect->SetCurrentBooleanState(active);
  }
}

// With played false only the toggle is switched off; count and reward are ignored and the earlier
// numbers stay in their nodes.
void MatchHud::SetMatchesPlayedOffline(bool played, int count, double reward) {
  const auto data = game_.hud->FindData();
  if (!data) {
    return;
  }
  data->offlineMatchesPlayerToggle->SetCurrentBooleanState(played);
  if (!played) {
    return;
  }
  data->offlineMatchesPlayed->SetNumber(count);
  data->offlineMatchReward->SetNumber(reward);
  // Rating and rank are the league's at this moment, so they include the offline matches only if
  // those were counted before this call.
  data->offlineLeaguePoints->text.SetValue(std::to_string(game_.league->GetELORating()));
  // The buildings controller also holds the sprites for the ranks.
  if (const engine::Ref<IBuildingsController> sprites = game_.scene->GetBuildingsController()) {
    data->offlineLeagueIcon->sprite.SetValue(
        sprites->GetSpriteForRank(game_.league->GetUsersRank()));
  }
}

}  // namespace Game
