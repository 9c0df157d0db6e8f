/*
 * Draws random cards and keeps the number of free packs in the saved game, separately for each
 * world. A draw for a pack picks a number between 0 and the sum of the weights, then walks through
 * the cards of that rarity until their running sum reaches it. The other draws ignore the weights.
 * Free packs are renewed in CanPullFreePack and nowhere else, so call it before PulledFreePack.
 */
#include "game/club/packs.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/platform/clock.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/utilities/values/list_extensions.h"
#include "game/club/cards.h"
#include "game/economy/economy_host.h"
#include "game/economy/idle_keys.h"
#include "game/economy/worlds.h"

namespace Game {

namespace {

// This key says "Used", but its value is the number of free packs that are left.
constexpr std::string_view pullsLeftId = "IdleGameManager_FreePackPullsUsed";
constexpr std::string_view lastPullDayId = "IdleGameManager_LastPackPullDay";

void ThrowIfEmpty(const std::vector<PlayerIndex>& players, Rarity rarity) {
  if (players.empty()) {
    throw engine::KeyNotFoundError("There are no cards of the rarity " +
                                   engine::GetEnumerationName(rarity) + ".");
  }
}

}  // namespace

bool Packs::CanPullFreePack() {
  RenewFreePacks();
  return GetPullsLeft() > 0;
}

void Packs::RenewFreePacks() {
  Brumbold::SaveGameManager& save = host_.GetSaveGameManager();
  const int world = worlds_.GetWorld();
  const std::string dayKey = keys_.GetWorldKey(lastPullDayId, world);
  const std::string today = engine::GetService<engine::Clock>().GetLocalNow().Format("yyMMdd");
  // Saving the day together with the number keeps later calls on the same day from refilling the
  // packs. The number is replaced, not increased, so unused packs don't add up.
  if (ReadSavedString(save, dayKey) != today) {
    save.SetString(dayKey, today);
    save.SetInt(keys_.GetWorldKey(pullsLeftId, world), PullsPerDay());
  }
}

void Packs::PulledFreePack() {
  host_.GetSaveGameManager().SetInt(keys_.GetWorldKey(pullsLeftId, worlds_.GetWorld()),
                                    std::max(0, GetPullsLeft() - 1));
}

int Packs::GetPullsLeft() const {
  return ReadSavedInt(host_.GetSaveGameManager(),
                      keys_.GetWorldKey(pullsLeftId, worlds_.GetWorld()), 0, 0, PullsPerDay());
}

// If the rarity has no cards, the total is 0 and GetPlayerAtWeight throws the error.
PlayerIndex Packs::GetRandomPlayerRarity(Rarity rarity) const {
  return GetPlayerAtWeight(
      rarity, engine::GetService<engine::Random>().Range(0.0F, GetTotalWeight(rarity)));
}

PlayerIndex Packs::GetPlayerAtWeight(Rarity rarity, float weight) const {
  const std::vector<PlayerIndex>& players = cards_.GetPlayersOfRarity(rarity);
  ThrowIfEmpty(players, rarity);
  // Each card gets a part of the range from 0 to the sum of all weights. Find the card whose part
  // contains `weight`.
  float sum = 0;
  // For example, with the weights 1, 3 and 6, a `weight` of 3.5 selects the second card, because
  // the sum is 1 after the first card and 4 after the second.
  for (const PlayerIndex player : players) {
    sum += cards_.GetPlayer(player)->packSpawnWeight;
    if (sum >= weight) {
      return player;
    }
  }
  // Because of rounding errors, `weight` may be higher than the sum.
  return players.back();
}

// With the weights 1, 3 and 6, the second card gets 3 / 10 = 0.3. `player` must belong to
// `rarity`, because the total covers only cards of that rarity.
float Packs::GetPlayerPercentageRate(Rarity rarity, PlayerIndex player) const {
  return cards_.GetPlayer(player)->packSpawnWeight / GetTotalWeight(rarity);
}

PlayerIndex Packs::GetRandomNonPlayer(Rarity rarity) const {
  const std::vector<PlayerIndex>& players = cards_.GetAllPlayersOfRarity(rarity);
  ThrowIfEmpty(players, rarity);
  return Brumbold::ExtensionMethods::Random(players);
}

PlayerIndex Packs::GetRandomNonPlayer(Rarity rarity, PlayerArchetype archetype) const {
  std::vector<PlayerIndex> players = cards_.GetAllPlayersOfRarity(rarity);
  // `players` is a separate vector, so this leaves the list in `cards_` intact.
  std::erase_if(players, [&](PlayerIndex player) {
    return cards_.GetPlayer(player)->playerArchetype != archetype;
  });
  return players.empty() ? GetRandomNonPlayer(rarity) : Brumbold::ExtensionMethods::Random(players);
}

// Must add up the same cards as GetPlayerAtWeight. With a smaller total, the last cards could
// never be drawn.
float Packs::GetTotalWeight(Rarity rarity) const {
  float total = 0;
  for (const PlayerIndex player : cards_.GetPlayersOfRarity(rarity)) {
    total += cards_.GetPlayer(player)->packSpawnWeight;
  }
  return total;
}

}  // namespace Game
