/*
 * Fills a full-size card with the data of one team member. Setup stores the game and the card and
 * then calls Refresh, which can be called again whenever the data has changed. Refresh shows the
 * basic details itself and leaves the rest to ShowPowerUp and ShowSkills.
 */
#include "game/menus/cards/card_cell.h"

#include "engine/type/type_builder.h"
#include "game/club/cards.h"
#include "game/club/skills.h"
#include "game/idle/idle_game.h"
#include "game/menus/base/optional_parts.h"
#include "game/menus/cards/card_texts.h"
#include "game/rules/building_data_ui.h"
#include "game/rules/customisation_data.h"

namespace Game {

void CardCell::SkillInfo::Describe(engine::TypeBuilder<SkillInfo>& type) {
  ENGINE_MEMBERS(SkillInfo, skill, title, info, controller);
}

void CardCell::Describe(engine::TypeBuilder<CardCell>& type) {
  using Class = CardCell;
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Class, playerImage_, playerBackground_, playerNameText_, playerLevelText_,
                 playerArchetypeText_, abilityTitle_, abilityDesc_);
  // The data files write this member with a capital letter.
  type.Member("AbilitySection", &Class::abilitySection_);
  ENGINE_MEMBERS(Class, archetypeIcon_, abilityIcon_, stars_, skillInfos_);
}
ENGINE_REGISTER_TYPE(CardCell);

void CardCell::Setup(const engine::Ref<IdleGame>& game, PlayerIndex id) {
  game_ = game;
  card_ = id;
  Refresh();
}

void CardCell::Refresh() const {
  // This check also protects ShowPowerUp and ShowSkills, which dereference game_ without a check
  // of their own.
  if (!game_) {
    return;
  }
  const IdleGame& game = *game_;
  const auto card = game.cards->GetPlayer(card_);
  playerNameText_->SetText(GetCardName(game, card_));
  playerImage_->SetSprite(GetCustomisation(game).GetPlayerCardSprite(card_));
  playerBackground_->SetSprite(GetCustomisation(game).GetPlayerCardBgSprite(card_));
  // A common card has one star, a rare one has two, and so on.
  const std::size_t starCount = static_cast<std::size_t>(card->rarity) + 1;
  // Set each star both ways, because the cell may have shown a card of another rarity before. If
  // the prefab has fewer stars than starCount, all of them are shown.
  for (std::size_t index = 0; index < stars_.size(); ++index) {
    stars_[index]->GetSceneObject()->SetActive(index < starCount);
  }
  if (archetypeIcon_) {
    archetypeIcon_->SetSprite(GetBuildingPictures(game).GetArchetypeSprite(card->playerArchetype));
  }
  playerLevelText_->SetText(GetCardLevelText(game, card_));
  SetText(playerArchetypeText_, GetArchetypeTitle(game, card->playerArchetype));
  ShowPowerUp();
  ShowSkills();
}

void CardCell::ShowPowerUp() const {
  const IdleGame& game = *game_;
  const PowerUp powerUp = game.cards->GetPlayer(card_)->powerUp;
  const bool hasPowerUp = powerUp != PowerUp::Null;
  SetActive(abilitySection_, hasPowerUp);
  if (abilityIcon_) {
    // The icon's parent is its frame. Hiding the frame hides the icon as well, so that no empty
    // frame remains.
    const engine::Ref<engine::SceneObject> frame = abilityIcon_->GetSceneObject()->GetParent();
    frame->SetActive(hasPowerUp);
  }
  if (!hasPowerUp) {
    return;
  }
  SetText(abilityTitle_, GetPowerUpTitle(game, powerUp));
  SetText(abilityDesc_, GetPowerUpDescription(game, powerUp));
  if (abilityIcon_) {
    abilityIcon_->SetSprite(GetBuildingPictures(game).GetSpriteForPowerUp(powerUp));
  }
}

void CardCell::ShowSkills() const {
  // At level 0, the bar is empty. From level 1 on, at least a fifth of it is filled, and the levels
  // share the rest.
  constexpr float barStart = 0.2f;
  constexpr float barRest = 0.8f;
  // Keeps the bar from being full, even at the highest level.
  constexpr int spareLevels = 5;
  const IdleGame& game = *game_;
  for (const SkillInfo& row : skillInfos_) {
    const int level = game.skills->GetSkillLevel(card_, row.skill);
    // This is the limit for this card. The call below without a card gives the limit for the skill
    // as such, so the bars of different cards have the same scale and can be compared.
    const int cap = game.skills->GetMaximumUpgradeLevel(card_, row.skill);
    row.title->SetText(GetSkillTitle(game, row.skill));
    row.info->SetText(GetSkillLevelText(game, card_, row.skill));
    const float barLevels =
        static_cast<float>(game.skills->GetMaximumUpgradeLevel(row.skill) + spareLevels);
    const auto getFilledPart = [barLevels](int filledLevels) {
      // For example, if the skill's maximum is 15, barLevels is 20. Level 5 then fills 5 / 20 *
      // 0.8 + 0.2 = 0.4 of the bar, and level 15 fills 0.8.
      return static_cast<float>(filledLevels) / barLevels * barRest + barStart;
    };
    // Level 0 needs a case of its own, because the formula would give 0.2 for it. The cap always
    // uses the formula.
    row.controller->Show(getFilledPart(cap), level > 0 ? getFilledPart(level) : 0);
  }
}

}  // namespace Game
