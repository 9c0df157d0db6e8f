#pragma once

#include <string>

namespace Game {

class MainMenuPanel;

// The popup with the settings, the languages, and the links to support and to the community.
class SettingsPopup {
 public:
  explicit SettingsPopup(MainMenuPanel& panel);

 private:
  // Shows only the entries that this game supports.
  void SetupEntries();
  void SetupPrivacy();
  void SetupSwitches();
  void SetupNotifications();
  void SetupLinks();
  void SetupLanguages();
  void Open();
  void OpenLink(const std::string& url);
  std::string GetPageCloseText() const;
  // Opens the support page. If the game has none, writes an e-mail instead.
  void OpenSupport();
  void OpenSupportPage(const std::string& url);
  // Shows the address, and opens an e-mail to it.
  void SendSupportEmail(const std::string& address) const;

  MainMenuPanel& panel_;
};

}  // namespace Game
