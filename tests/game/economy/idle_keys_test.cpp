/*
 * Pins down the exact text of the keys under which the economy saves its values. One test compares
 * keys that contain the number of the world, and the other switches the tuning data to world IDs
 * and restarts the economy, so that its keys use them.
 */
#include "game/economy/idle_keys.h"
#include "game/economy/tuning_tables.h"
#include "game/rules/areas.h"
#include "game/rules/player_index.h"
#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace IdleKeysTests {

using IdleKeysTest = tests::EconomyFixture;

// A key that changes here no longer finds the values in existing saves. Even the doubled prefix
// and the double underscores are part of the format and must stay.
TEST_F(IdleKeysTest, KeysMatchThoseInExistingSaves) {
  const IdleKeys& keys = *economy_->keys;
  // The arguments and the key can differ in order: the upgrade is passed before the area, but the
  // area comes first in the key.
  const std::pair<std::string, std::string> cases[] = {
      {keys.GetCurrencyKey(2), "IdleGameManager_SoftCurrency_2"},
      {keys.GetDeferredCurrencyKey(0), "IdleGameManager_DeferredSoftCurrency_0"},
      // These two keys are obsolete, but old saved games still contain them.
      {keys.GetInvalidCurrencyKey(0), "IdleGameManager_Currency_0"},
      {keys.GetInvalidDeferredCurrencyKey(0), "IdleGameManager_DeferredCurrency_0"},
      {keys.GetHardCurrencyKey(0), "IdleGameManager_HardCurrency_0"},
      {keys.GetDeferredHardCurrencyKey(1), "IdleGameManager_DeferredHardCurrency_1"},
      {keys.GetSkillPointsKey(1), "IdleGameManager_SkillPoints_1"},
      {keys.GetELORatingKey(1), "IdleGameManager_ELORating_1"},
      {keys.GetUpgradeLevelKey("stand_seats_a2", AreaId::Area_Stand_W, 1, 0),
       "IdleGameManager_Area_Stand_W_stand_seats_a2_1_0"},
      {keys.GetUpgradeLevelKey(Skill::Player_Skill_Pitching_01, PlayerIndex::Player_T1_Pitcher_1, 0,
                               0),
       "IdleGameManager_Player_T1_Pitcher_1_Player_Skill_Pitching_01_0_0"},
      {keys.GetZoneUnlockedKey(3, 0), "IdleGameManager_IdleGameManager_ZoneUnlocked_3_0"},
      {keys.GetAreaUnlockedKey(AreaId::Area_Stand_W, 0),
       "IdleGameManager_IdleGameManager_AreaUnlocked__Area_Stand_W_0"},
      {keys.GetAreaCustomTypeKey("Area_Store_W1", 0),
       "IdleGameManager_IdleGameManager_AreaCustomType__Area_Store_W1_0"},
      {keys.GetAreaUnlockedTimeKey(AreaId::Area_Stand_W, 0),
       "IdleGameManager_IdleGameManager_AreaUnlockedTime__Area_Stand_W_0"},
      {keys.GetHardCurrencyItemLevelKey(*economy_->tuning->GetHardCurrencyItemList()[0]),
       "IdleGameManager_HardCurrencyItemLevel_lively"}};
  // EXPECT_EQ doesn't stop the loop, so one run shows all keys that differ.
  for (const auto& [key, expected] : cases) {
    EXPECT_EQ(key, expected);
  }
}

TEST_F(IdleKeysTest, KeysCanContainWorldIds) {
  tuning_["MetaDataStorageIdleGlobals"][0]["useWorldId"] = true;
  // This replaces the economy, so its keys must be fetched again afterwards.
  Restart();
  // The ID follows without an underscore, unlike the number in "SoftCurrency_2".
  EXPECT_EQ(economy_->keys->GetCurrencyKey(1), "IdleGameManager_SoftCurrencyharbour");
  // The fixture has the worlds 0 to 2, so there is no ID for 3.
  EXPECT_THROW(economy_->keys->GetCurrencyKey(3), engine::ArgumentOutOfRangeError);
}

}  // namespace IdleKeysTests
}  // namespace Game
