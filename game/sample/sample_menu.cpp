/*
 * Runs a menu whose view is a set of data nodes: Start fills them and adds a handler to each
 * button, and the handlers write the changes back into the nodes. The money lives in balance_,
 * which only AddCoins changes, together with the counter on the screen. Each signed player gets a
 * cell of its own, whose nodes are found through the panel's template nodes. The language and the
 * offer are reached through the UI manager, and accepted coins come back to AddCoins.
 */
#include "game/sample/sample_menu.h"

#include <array>
#include <utility>

#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "engine/type/type_builder.h"
#include "game/sample/sample_offer.h"
#include "game/sample/sample_ui_manager.h"

namespace Game::Sample {

using Brumbold::Ui::UiDataStorageNode;
using Brumbold::Ui::UiDataStorageNodeAnimate;
using Brumbold::Ui::UiDataStorageNodeCell;
using engine::Ref;

namespace {

constexpr double gateMoney = 1250;
constexpr double secondsToMatch = 185;

struct Player {
  const char* name;
  int rating;
};
constexpr std::array<Player, 6> players = {{{"Mia Stone", 71},
                                            {"Leo Park", 84},
                                            {"Ana Ruiz", 78},
                                            {"Tom Reed", 66},
                                            {"Kei Mori", 92},
                                            {"Zoe Hall", 75}}};

}  // namespace

void SampleMenuData::Describe(engine::TypeBuilder<SampleMenuData>& type) {
  type.Base<UiDataStorageNodePanel>();
  type.Member("coins", &SampleMenuData::coins);
  type.Member("nextMatch", &SampleMenuData::nextMatch);
  type.Member("language", &SampleMenuData::language);
  type.Member("openGates", &SampleMenuData::openGates);
  type.Member("page", &SampleMenuData::page);
  type.Member("teamTab", &SampleMenuData::teamTab);
  type.Member("newsTab", &SampleMenuData::newsTab);
  type.Member("photo", &SampleMenuData::photo);
  type.Member("players", &SampleMenuData::players);
  type.Member("playerName", &SampleMenuData::playerName);
  type.Member("playerRating", &SampleMenuData::playerRating);
  type.Member("releasePlayer", &SampleMenuData::releasePlayer);
  type.Member("signPlayer", &SampleMenuData::signPlayer);
  type.Member("sortPlayers", &SampleMenuData::sortPlayers);
  type.Member("facts", &SampleMenuData::facts);
  type.Member("showFacts", &SampleMenuData::showFacts);
  type.Member("hideFacts", &SampleMenuData::hideFacts);
  type.Member("attendance", &SampleMenuData::attendance);
  type.Member("offer", &SampleMenuData::offer);
}
ENGINE_REGISTER_TYPE(SampleMenuData);

// The nodes end with the panel, and the handlers with the nodes.
void SampleMenu::Start(const std::string& photoAddress) {
  // Comes first, as AddCoins and SignPlayer below already write through data_.
  data_ = GetPanelData<SampleMenuData>();
  AddCoins(500);
  // The timer takes a moment in Unix seconds, not a duration: a menu started at 1000 counts down
  // to 1185.
  data_->nextMatch->SetEndTime(engine::GetService<engine::Clock>().GetUtcNow().ToUnixSeconds() +
                               secondsToMatch);
  data_->photo->SetUrl(photoAddress);
  // The list opens with the first three entries of players, rated 71, 84 and 78.
  for (int count = 0; count < 3; ++count) {
    SignPlayer();
  }

  data_->openGates->PressedAction().Add([this] { AddCoins(gateMoney); });
  data_->language->PressedAction().Add([this] { ChangeLanguage(); });
  data_->teamTab->PressedAction().Add([this] { data_->page->SetCurrentStateString("Team"); });
  data_->newsTab->PressedAction().Add([this] { data_->page->SetCurrentStateString("News"); });
  data_->signPlayer->PressedAction().Add([this] { SignPlayer(); });
  data_->sortPlayers->PressedAction().Add([this] { SortPlayers(); });
  data_->showFacts->PressedAction().Add([this] {
    data_->attendance->SetProgress(0.8f);
    data_->facts->SetCurrentBooleanState(true);
  });
  data_->hideFacts->PressedAction().Add([this] { data_->facts->SetCurrentBooleanState(false); });
  data_->offer->PressedAction().Add([this] { OpenOffer(); });
}

void SampleMenu::AddCoins(double amount) {
  balance_ += amount;
  // Counts on from the value now on display and not from the old balance, so a press in the middle
  // of a count causes no jump: with 300 of 500 shown, opening the gates counts from 300 to 1750.
  data_->coins->SetCountValues(data_->coins->GetRawCurrentValue(), balance_);
  UiDataStorageNodeAnimate& count = *data_->coins->animateCountDataStorage;
  // Start has to come before Forward, so that each call plays the count from its beginning, even
  // if an earlier one has run.
  count.SetAnimateState(UiDataStorageNodeAnimate::State::Start);
  count.SetAnimateState(UiDataStorageNodeAnimate::State::Forward);
}

void SampleMenu::ChangeLanguage() {
  const auto manager = GetManager().As<SampleUiManager>();
  // GetLanguage() gives the part before the dash, hence "en" in the comparison, while SetLanguage
  // takes the full code. Anything but English switches to English.
  manager->SetLanguage(manager->GetLanguage() == "en" ? "fr-FR" : "en-US");
}

void SampleMenu::SignPlayer() {
  // The remainder wraps around: with six players, the seventh signing has index 6 and takes entry
  // 0 again, so a player can be on the list twice.
  const Player& player = players[signedPlayers_++ % players.size()];
  const auto cell = GetManager()->CloneListElement<UiDataStorageNodeCell>(*this, *data_->players);
  // data_->playerName serves as a key here: FindNode gives this cell's copy of it, so the text
  // reaches one row only.
  cell->FindNode(data_->playerName)->text.SetValue(player.name);
  cell->FindNode(data_->playerRating)->SetNumber(player.rating);
  // The handler holds the cell itself and not its position, which would no longer fit after a sort
  // or a release.
  cell->FindNode(data_->releasePlayer)->PressedAction().Add([this, cell] { ReleasePlayer(cell); });
}

void SampleMenu::ReleasePlayer(const Ref<UiDataStorageNodeCell>& player) {
  GetManager()->RemoveListElement(*this, *data_->players, player);
}

void SampleMenu::SortPlayers() {
  const auto getRating = [this](const Ref<UiDataStorageNode>& node) {
    return node.As<UiDataStorageNodeCell>()->FindNode(data_->playerRating)->GetNumber();
  };
  data_->players->order->Sort([&getRating](const auto& left, const auto& right) {
    // Right minus left puts the highest rating first: 71 on the left and 84 on the right give 13,
    // so 84 goes ahead. Ratings start as whole numbers, so the cast to int loses nothing.
    return static_cast<int>(getRating(right) - getRating(left));
  });
}

void SampleMenu::OpenOffer() {
  // The menu may close while the offer loads or waits for an answer. A weak pointer neither keeps
  // the menu alive nor dangles, as a captured this would.
  GetManager()->Load<SampleOffer>("ScreenOffer", [menu = std::weak_ptr<Panel>(weak_from_this())](
                                                     const std::shared_ptr<SampleOffer>& offer) {
    offer->Start(2000, [menu](double coins) {
      // If the menu has gone, its balance has gone too, and the coins are dropped. The cast below
      // holds because the pointer was taken from a SampleMenu.
      if (const std::shared_ptr<Panel> open = menu.lock()) {
        static_cast<SampleMenu&>(*open).AddCoins(coins);
      }
    });
  });
}

}  // namespace Game::Sample
