/*
 * Declares the nodes of the menu panel and the panel class that works on them. SampleMenuData just
 * holds typed references, which Describe ties to names, while SampleMenu keeps the balance and the
 * signing counter itself. Start has to run before the other methods, as it fetches the data they
 * write to.
 */
#pragma once

#include <string>

#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image_url.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_count_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_timer.h"
#include "framework/ui/data/selector_nodes.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "framework/ui/data/ui_data_storage_node_panel.h"
#include "framework/ui/panels/ui_manager.h"

namespace Game::Sample {

class SampleMenuData final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  using Button = engine::Ref<Brumbold::Ui::UiDataStorageNodeButton>;

  static void Describe(engine::TypeBuilder<SampleMenuData>& type);

  // Only displays the money. The true amount is SampleMenu::balance_, since this node may still be
  // counting towards it.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberCountText> coins;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeTimer> nextMatch;
  Button language;
  Button openGates;

  // "Team" or "News"
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorGeneric> page;
  Button teamTab;
  Button newsTab;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeImageUrl> photo;

  // Each player is a cell with copies of the three nodes below.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> players;
  // The menu doesn't write to this node and the next two; it passes them to FindNode to get a
  // cell's copies.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeRawText> playerName;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> playerRating;
  Button releasePlayer;
  Button signPlayer;
  Button sortPlayers;

  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> facts;
  Button showFacts;
  Button hideFacts;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeProgress> attendance;
  Button offer;
};

// The sample's main screen: it answers its buttons by what it writes into the nodes.
class SampleMenu final : public Brumbold::Ui::UiManager::Panel {
 public:
  using Panel::Panel;

  // Meant for one call per panel: a second would add each handler again and another 500 coins.
  void Start(const std::string& photoAddress);

 private:
  void AddCoins(double amount);
  void ChangeLanguage();
  void SignPlayer();
  void ReleasePlayer(const engine::Ref<Brumbold::Ui::UiDataStorageNodeCell>& player);
  void SortPlayers();
  void OpenOffer();

  engine::Ref<SampleMenuData> data_;
  // Kept in memory only, so a new menu begins at 0 and gets its 500 from Start.
  double balance_ = 0;
  // Counts signings and not the players on the list: a release doesn't lower it, so the next
  // signing still moves on to the next entry.
  std::size_t signedPlayers_ = 0;
};

}  // namespace Game::Sample
