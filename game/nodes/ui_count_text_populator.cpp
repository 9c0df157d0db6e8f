/*
 * Writes a node's count into a text, in place of {0} in the format, and skips this while the count
 * is unchanged.
 */
#include "game/nodes/ui_count_text_populator.h"

#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace Game {

void UiCountTextPopulator::Describe(engine::TypeBuilder<UiCountTextPopulator>& type) {
  type.Base<BoundPopulator>();
  type.Member("countData", &UiCountTextPopulator::node_);
  ENGINE_MEMBERS(UiCountTextPopulator, text_, format_);
}
ENGINE_REGISTER_TYPE(UiCountTextPopulator);

void UiCountTextPopulator::Refresh() {
  const int count = node_->GetCount();
  // An empty shownCount_ differs from every number, so the first refresh shows even 0.
  if (shownCount_ != count) {
    shownCount_ = count;
    text_->SetText(engine::Replace(format_, "{0}", std::to_string(count)));
  }
}

}  // namespace Game
