#pragma once

#include "engine/ui/mesh_text.h"
#include "framework/ui/binding/bound_populator.h"

namespace Template {

// A number next to a UI element, such as the number of new items. Invisible at 0.
class Badge final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Badge>& type);

  int GetCount() const { return count_; }
  void SetCount(int count);
  void Increment() { SetCount(count_ + 1); }
  void Reset() { SetCount(0); }
  void Refresh();

 private:
  engine::Ref<engine::MeshText> text_;
  int count_ = 0;
};

class UiDataStorageNodeBadge final : public Brumbold::Ui::UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeBadge>& type);

  IntegerValue count;
};

// Shows a number from the UI data on a badge. Must be on a parent of the badge, because a badge
// with the number 0 deactivates its own object.
class UiBadgePopulator final : public Brumbold::Ui::BoundPopulator<UiDataStorageNodeBadge> {
 public:
  static void Describe(engine::TypeBuilder<UiBadgePopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override { badge_->SetCount(count_.GetValue()); }

 private:
  engine::Ref<Badge> badge_;
  IntegerValue count_;
};

}  // namespace Template
