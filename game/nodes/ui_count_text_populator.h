/*
 * Connects a count node to a text: Setup tells whether both are there, and Refresh updates the
 * text.
 */
#pragma once

#include <optional>
#include <string>

#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/data/ui_populator.h"
#include "framework/ui/widgets/brumbold_sdf_text.h"

namespace Game {

// Shows the number from a UiDataStorageNodeCount as text.
class UiCountTextPopulator final
    : public Brumbold::Ui::BoundPopulator<Brumbold::Ui::UiDataStorageNodeCount> {
 public:
  static void Describe(engine::TypeBuilder<UiCountTextPopulator>& type);

 protected:
  // Refresh uses both without a check, so this has to be false if either is null.
  bool Setup() override { return node_ && text_; }
  void Refresh() override;

 private:
  engine::Ref<Brumbold::Ui::BrumboldSdfText> text_;
  // {0} stands for the number.
  std::string format_ = "{0}";

  // The number on display, empty until the first Refresh. It isn't described to the engine.
  std::optional<int> shownCount_;
};

}  // namespace Game
