#pragma once

#include <memory>
#include <string>

#include "framework/ui/panels/ui_manager.h"
#include "template/panels/game_panels.h"
#include "template/panels/panel_data.h"

namespace Template {

// Covers the screen, with or without a message.
class BusyPanel final : public Brumbold::Ui::UiManager::Panel {
 public:
  BusyPanel(const Brumbold::Ui::UiManager::Scene& uiScene,
            const engine::Ref<Brumbold::Ui::UiDataStorage>& uiData,
            const UiDataStorageList& secondaryDataList);

  // False after the panel's nodes have been destroyed.
  bool IsOpen() const { return static_cast<bool>(panelData_); }

  bool IsVisible() const { return visible_; }
  // Hiding the panel also clears its message.
  void SetVisible(bool visible);
  bool IsSolid() const;
  void SetSolid(bool solid);
  // The message can be a translation key.
  void SetMessage(const std::string& message);

 private:
  engine::Ref<UiDataPanelBusy> panelData_;
  bool visible_ = false;
};

// Keeps the game covered until all blockers (the handles that SetBusy returns) have been destroyed.
// Blockers can be created before the panel is loaded.
class BusyCover : public std::enable_shared_from_this<BusyCover> {
 public:
  using Cover = IGamePanels::Cover;

  // Call this when a scene has loaded its own BusyPanel. From then on, this panel covers the game
  // instead of the previous scene's panel.
  void SetPanel(const std::shared_ptr<BusyPanel>& panel);

  IGamePanels::BusyBlocker SetBusy(Cover cover, const std::string& message);
  bool IsBusy() const { return blockerCount_ > 0; }

 private:
  class Blocker;

  std::shared_ptr<BusyPanel> GetPanel() const;
  void Show();
  void Release();

  std::weak_ptr<BusyPanel> panel_;
  int blockerCount_ = 0;
  Cover cover_ = Cover::Transparent;
  std::string message_;
};

}  // namespace Template
