/*
 * Turns a count into text and activates the badge's object only for nonzero counts, while a
 * populator feeds that count from a UI data node.
 */
#include "template/widgets/badge.h"

#include "engine/type/type_builder.h"

namespace Template {

void Badge::Describe(engine::TypeBuilder<Badge>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Badge, text_, count_);
}
ENGINE_REGISTER_TYPE(Badge);

void Badge::SetCount(int count) {
  count_ = count;
  Refresh();
}

void Badge::Refresh() {
  // Going from 3 to 0 leaves "3" in the hidden text; the next nonzero count replaces it before the
  // object is activated again.
  if (count_ != 0) {
    text_->SetText(std::to_string(count_));
  }
  GetSceneObject()->SetActive(count_ != 0);
}

void UiDataStorageNodeBadge::Describe(engine::TypeBuilder<UiDataStorageNodeBadge>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeBadge, count);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeBadge);

void UiBadgePopulator::Describe(engine::TypeBuilder<UiBadgePopulator>& type) {
  type.Base<Brumbold::Ui::BoundPopulator<UiDataStorageNodeBadge>>();
  type.Member("badgeData", &UiBadgePopulator::node_);
  ENGINE_MEMBERS(UiBadgePopulator, badge_);
}
ENGINE_REGISTER_TYPE(UiBadgePopulator);

bool UiBadgePopulator::Setup() {
  // Refresh dereferences badge_ without a check, so a missing reference has to be caught here.
  if (!node_ || !badge_) {
    return false;
  }
  count_ = IntegerValue(node_, node_->count, badge_->GetCount());
  return true;
}

}  // namespace Template
