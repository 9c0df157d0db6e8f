#pragma once

#include <string>

namespace Game {

class MainMenuPanel;

// The popup with the settings, the languages, and the links to support and to the community.
class SettingsPopup {
 public:
  explicit SettingsPopup(MainMenuPanel& panel);

 private:
  void SetupEntries();
  void SetupSwitches();
  void SetupLinks();
  void SetupLanguages();
  void OpenLink(const std::string& url);
  std::string GetPageCloseText() const;
  void OpenSupport();
  void SendSupportEmail(const std::string& address) const;

  MainMenuPanel& panel_;
};

}  // namespace Game
