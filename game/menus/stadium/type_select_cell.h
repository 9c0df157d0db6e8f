#pragma once

#include "engine/ui/text_graphic.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/rules/enums.h"

namespace Game {

class ManagementMenu;

// A row of the menu in which the player chooses what a new store sells.
class TypeSelectCell final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TypeSelectCell>& type);

  void Setup(StoreType storeType, const engine::Ref<ManagementMenu>& menu);
  void Refresh() const;
  StoreType GetStoreType() const { return storeType_; }
  // Called by the cell's button.
  void Select();

 private:
  engine::Ref<engine::TextGraphic> title_;
  engine::Ref<engine::TextGraphic> description_;
  engine::Ref<engine::TextGraphic> select_;
  engine::Ref<Brumbold::Ui::BrumboldImage> icon_;

  StoreType storeType_{};
  engine::Ref<ManagementMenu> menu_;
};

}  // namespace Game
