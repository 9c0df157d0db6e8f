#pragma once

#include "engine/type/enumeration.h"

// Enumerations for cards, teams and matches. Saved games, texts and analytics contain the names, so
// never change names or values, and add new members at the end.
namespace Game {

enum class PlayerArchetype { Fielder, Pitcher, Catcher, AllRounder, PowerHitter, AccurateHitter };
ENGINE_ENUMERATION(PlayerArchetype, Fielder, Pitcher, Catcher, AllRounder, PowerHitter,
                   AccurateHitter);

enum class Skill {
  Player_Skill_Pitching_01,
  Player_Skill_Fielding_01,
  Player_Skill_Catching_01,
  Player_Skill_HitAccuracy_01,
  Player_Skill_HitPower_01,
  Player_Skill_Running_01
};
ENGINE_ENUMERATION(Skill, Player_Skill_Pitching_01, Player_Skill_Fielding_01,
                   Player_Skill_Catching_01, Player_Skill_HitAccuracy_01, Player_Skill_HitPower_01,
                   Player_Skill_Running_01);

enum class Rarity { Common, Rare, Epic, Legendary };
ENGINE_ENUMERATION(Rarity, Common, Rare, Epic, Legendary);

enum class FieldPosition {
  Pitcher,
  Catcher,
  FirstBase,
  SecondBase,
  ThirdBase,
  ShortStop,
  LeftField,
  CentreField,
  RightField
};
ENGINE_ENUMERATION(FieldPosition, Pitcher, Catcher, FirstBase, SecondBase, ThirdBase, ShortStop,
                   LeftField, CentreField, RightField);

// Counts from the home plate: FirstBase is the home plate, where the batter stands, SecondBase is
// the real first base, and so on.
enum class BatterPosition { Waiting, FirstBase, SecondBase, ThirdBase, FourthBase, Out };
ENGINE_ENUMERATION(BatterPosition, Waiting, FirstBase, SecondBase, ThirdBase, FourthBase, Out);

enum class TurnState { Batting, Fielding };
ENGINE_ENUMERATION(TurnState, Batting, Fielding);

// From the lowest to the highest.
enum class Rank {
  Bronze3,
  Bronze2,
  Bronze1,
  Silver3,
  Silver2,
  Silver1,
  Gold3,
  Gold2,
  Gold1,
  Diamond3,
  Diamond2,
  Diamond1,
  Master3,
  Master2,
  Master1,
  GrandMaster
};
ENGINE_ENUMERATION(Rank, Bronze3, Bronze2, Bronze1, Silver3, Silver2, Silver1, Gold3, Gold2, Gold1,
                   Diamond3, Diamond2, Diamond1, Master3, Master2, Master1, GrandMaster);

enum class PowerUp {
  Null,
  Catching1,
  Fireball1,
  Pitching1,
  Running1,
  Iceball1,
  IllusionBall,
  TripleBall,
  Team1,
  Hitting1,
  Running2,
  StealBase1,
  Catching2,
  Pitching2,
  Bunt1,
  Fielding1
};
ENGINE_ENUMERATION(PowerUp, Null, Catching1, Fireball1, Pitching1, Running1, Iceball1, IllusionBall,
                   TripleBall, Team1, Hitting1, Running2, StealBase1, Catching2, Pitching2, Bunt1,
                   Fielding1);

// Which team member may use a power-up. Base stands for the current batter and all runners.
enum class PowerUpClass { Null, Fielder, Batter, Pitcher, Catcher, Base };
ENGINE_ENUMERATION(PowerUpClass, Null, Fielder, Batter, Pitcher, Catcher, Base);

enum class TeamColours {
  Team1,
  Team2,
  Team3,
  Team4,
  Team5,
  Team6,
  Team7,
  Team8,
  Team9,
  Team10,
  Team11,
  Team12,
  Team13,
  Team14,
  Team15,
  Team16
};
ENGINE_ENUMERATION(TeamColours, Team1, Team2, Team3, Team4, Team5, Team6, Team7, Team8, Team9,
                   Team10, Team11, Team12, Team13, Team14, Team15, Team16);

// The variants of a team member's body and face.
enum class PlayerGender {
  Female1,
  Female1_Hair,
  Female1_Paint,
  Female2,
  Female2_Hair,
  Female2_Paint,
  Female3,
  Female3_Hair,
  Female3_Paint,
  Male1,
  Male1_Beard,
  Male1_Paint,
  Male2,
  Male2_Beard,
  Male2_Paint,
  Male3,
  Male3_Beard,
  Male3_Paint
};
ENGINE_ENUMERATION(PlayerGender, Female1, Female1_Hair, Female1_Paint, Female2, Female2_Hair,
                   Female2_Paint, Female3, Female3_Hair, Female3_Paint, Male1, Male1_Beard,
                   Male1_Paint, Male2, Male2_Beard, Male2_Paint, Male3, Male3_Beard, Male3_Paint);

// What a store sells. The enumerators are in store_type.h. Don't include it or player_index.h in
// other headers, because each new enumerator would then recompile most of the game.
enum class StoreType : int;
const engine::EnumerationTable& DescribeEnumeration(StoreType type);
// A card, which stands for a baseball player. The enumerators are in player_index.h.
enum class PlayerIndex : int;
const engine::EnumerationTable& DescribeEnumeration(PlayerIndex card);

enum class MatchOutcome { Lost, Drawn, Won };
ENGINE_ENUMERATION(MatchOutcome, Lost, Drawn, Won);

}  // namespace Game
