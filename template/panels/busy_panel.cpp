/*
 * Draws a black cover over the game and counts who still needs it. SetBusy raises the count,
 * stores the requested look and returns a blocker. Destroying the blocker calls Release, which
 * hides the panel once the count reaches zero. BusyCover keeps the request itself, so SetPanel can
 * apply it to a panel that is loaded later.
 */
#include "template/panels/busy_panel.h"

#include "engine/base/logger.h"
#include "framework/ui/binding/layout/drawing_order_nodes.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"

namespace Template {

BusyPanel::BusyPanel(const Brumbold::Ui::UiManager::Scene& uiScene,
                     const engine::Ref<Brumbold::Ui::UiDataStorage>& uiData,
                     const UiDataStorageList& secondaryDataList)
    : Panel(uiScene, uiData, secondaryDataList), panelData_(GetPanelData<UiDataPanelBusy>()) {
  SetSolid(false);
  SetVisible(false);
}

void BusyPanel::SetVisible(bool visible) {
  visible_ = visible;
  panelData_->rootCanvas->disabled.SetValue(!visible);
  if (!visible) {
    panelData_->messageText->text.Unset();
  }
}

bool BusyPanel::IsSolid() const {
  // The exact comparison works because SetSolid stores either 1 or 0.5, and a float holds both
  // exactly.
  return panelData_->backgroundImage->colour.GetValue().alpha == 1;
}

void BusyPanel::SetSolid(bool solid) {
  panelData_->backgroundImage->colour.SetValue(engine::Colour{0, 0, 0, solid ? 1.0f : 0.5f});
}

void BusyPanel::SetMessage(const std::string& message) {
  panelData_->messageText->text.SetValue(message);
}

// The game stays covered until all blockers have been destroyed.
class BusyCover::Blocker {
 public:
  explicit Blocker(std::shared_ptr<BusyCover> owner) : owner_(std::move(owner)) {}
  Blocker(const Blocker&) = delete;
  Blocker& operator=(const Blocker&) = delete;
  ~Blocker() {
    // A destructor is noexcept by default, so an exception that left it would end the program.
    engine::CatchAndLog(nullptr, [this] { owner_->Release(); });
  }

 private:
  std::shared_ptr<BusyCover> owner_;
};

// Returns null if the panel has been destroyed, and also if it exists but its nodes are gone.
// Callers then skip the drawing, while the count and the request stay up to date.
std::shared_ptr<BusyPanel> BusyCover::GetPanel() const {
  std::shared_ptr<BusyPanel> panel = panel_.lock();
  return panel != nullptr && panel->IsOpen() ? panel : nullptr;
}

void BusyCover::SetPanel(const std::shared_ptr<BusyPanel>& panel) {
  panel_ = panel;
  if (IsBusy()) {
    Show();
  }
}

IGamePanels::BusyBlocker BusyCover::SetBusy(Cover cover, const std::string& message) {
  ++blockerCount_;
  // The blocker owns a share of the cover, so the cover lives at least as long as its handles. The
  // cover must itself be owned by a shared_ptr, or shared_from_this throws.
  auto blocker = std::make_shared<Blocker>(shared_from_this());
  // A transparent cover or an empty message doesn't replace what an earlier blocker has requested.
  if (cover == Cover::Solid) {
    cover_ = cover;
  }
  if (!message.empty()) {
    message_ = message;
  }
  Show();
  return blocker;
}

void BusyCover::Show() {
  if (const std::shared_ptr<BusyPanel> panel = GetPanel()) {
    panel->SetVisible(true);
    panel->SetSolid(cover_ == Cover::Solid);
    panel->SetMessage(message_);
  }
}

void BusyCover::Release() {
  // With two blockers, the first release lowers the count from 2 to 1 and changes nothing else.
  // The second reaches 0 and resets the look, so that the next SetBusy starts afresh.
  if (--blockerCount_ > 0) {
    return;
  }
  cover_ = Cover::Transparent;
  message_.clear();
  if (const std::shared_ptr<BusyPanel> panel = GetPanel()) {
    panel->SetVisible(false);
    panel->SetSolid(false);
  }
}

}  // namespace Template
