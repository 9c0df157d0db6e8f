/*
 * Defines row types and registers them with the type system, all within one source file. Two base
 * classes describe the members, and a macro derives the concrete rows from them or directly from
 * MetaDataStorageNodeIdle. The derived rows add no members and differ only in name and base class.
 * As the classes are in a named namespace, no other source file may define a different class with
 * the same name.
 */
#include "engine/type/type_builder.h"
#include "game/rules/tuning_items.h"

// Rows that tuning tables may contain, but that this game never reads: levels for each stage of a
// production line, and modifiers for classes of characters.
namespace Game {

// The common base of the six rate rows below. Together with the inherited members, such a row has
// a cost, display, displayName, multiplier and time. It isn't registered itself.
class MetaDataStorageIdleRate : public MetaDataStorageIdleUpgrade {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleRate>& type) {
    type.Base<MetaDataStorageIdleUpgrade>();
    ENGINE_MEMBERS(MetaDataStorageIdleRate, multiplier, time);
  }

  double multiplier = 0;
  double time = 0;
};

// The common base of the eleven capacity rows below, which isn't registered either. Neither base
// overrides GetDisplayName, so their rows are labelled with their storage identifier and not with
// a level.
class MetaDataStorageIdleCapacity : public MetaDataStorageIdleUpgrade {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleCapacity>& type) {
    type.Base<MetaDataStorageIdleUpgrade>();
    ENGINE_MEMBERS(MetaDataStorageIdleCapacity, amount);
  }

  double amount = 0;
};

// Declares an empty subclass and registers it. ENGINE_BASES takes the place of a Describe method,
// because there are no new members to list. The last line has no semicolon, so each use has to
// supply it.
#define GAME_UNUSED_ROW(Row, BaseRow) \
  class Row : public BaseRow {        \
   public:                            \
    ENGINE_BASES(Row, BaseRow);       \
  };                                  \
  ENGINE_REGISTER_TYPE(Row)

GAME_UNUSED_ROW(MetaDataStorageIdleInputRate, MetaDataStorageIdleRate);
GAME_UNUSED_ROW(MetaDataStorageIdleInput2Rate, MetaDataStorageIdleRate);
GAME_UNUSED_ROW(MetaDataStorageIdleInput3Rate, MetaDataStorageIdleRate);
GAME_UNUSED_ROW(MetaDataStorageIdleProcessingRate, MetaDataStorageIdleRate);
GAME_UNUSED_ROW(MetaDataStorageIdleOutputRate, MetaDataStorageIdleRate);
GAME_UNUSED_ROW(MetaDataStorageIdleDeliveryRate, MetaDataStorageIdleRate);

GAME_UNUSED_ROW(MetaDataStorageIdleInputCapacity1, MetaDataStorageIdleCapacity);
GAME_UNUSED_ROW(MetaDataStorageIdleInputCapacity2, MetaDataStorageIdleCapacity);
GAME_UNUSED_ROW(MetaDataStorageIdleInput2Capacity1, MetaDataStorageIdleCapacity);
GAME_UNUSED_ROW(MetaDataStorageIdleInput2Capacity2, MetaDataStorageIdleCapacity);
GAME_UNUSED_ROW(MetaDataStorageIdleInput3Capacity1, MetaDataStorageIdleCapacity);
GAME_UNUSED_ROW(MetaDataStorageIdleProcessingCapacity1, MetaDataStorageIdleCapacity);
GAME_UNUSED_ROW(MetaDataStorageIdleProcessingCapacity2, MetaDataStorageIdleCapacity);
GAME_UNUSED_ROW(MetaDataStorageIdleOutputCapacity1, MetaDataStorageIdleCapacity);
GAME_UNUSED_ROW(MetaDataStorageIdleOutputCapacity2, MetaDataStorageIdleCapacity);
GAME_UNUSED_ROW(MetaDataStorageIdleDeliveryCapacity1, MetaDataStorageIdleCapacity);
GAME_UNUSED_ROW(MetaDataStorageIdleDeliveryCapacity2, MetaDataStorageIdleCapacity);

GAME_UNUSED_ROW(MetaDataStorageIdleCharacterClassModifier, MetaDataStorageNodeIdle);
GAME_UNUSED_ROW(MetaDataStorageIdleCharacterClassProfiles, MetaDataStorageNodeIdle);
// Must stay above the next two rows, because a class can only derive from one that is already
// defined.
GAME_UNUSED_ROW(MetaDataStorageIdleCharacterClassMultiplier, MetaDataStorageNodeIdle);
GAME_UNUSED_ROW(MetaDataStorageIdleCharacterClassRateModifier,
                MetaDataStorageIdleCharacterClassMultiplier);
GAME_UNUSED_ROW(MetaDataStorageIdleCharacterClassValueModifier,
                MetaDataStorageIdleCharacterClassMultiplier);

#undef GAME_UNUSED_ROW

}  // namespace Game
