#pragma once

#include <functional>

#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_text.h"
#include "framework/ui/data/ui_data_storage_node_panel.h"
#include "framework/ui/panels/ui_manager.h"

namespace Game::Sample {

class SampleOfferData final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<SampleOfferData>& type);

  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> coins;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> accept;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> close;
};

// A popup. Its shade takes every touch that misses the card, and the back key closes it.
class SampleOffer final : public Brumbold::Ui::UiManager::Panel {
 public:
  using Panel::Panel;

  // The action gets the coins when the player accepts.
  void Start(double coins, std::function<void(double)> onAccepted);
};

}  // namespace Game::Sample
