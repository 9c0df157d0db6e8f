#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/maths/colour.h"
#include "engine/type/enumeration.h"
#include "framework/kernel/asset_handle.h"

namespace Template {

// The pages of the consent panel. The names are states of its selector.
enum class GdprMode {
  None = 0,
  Welcome = 1,
  Confirm = 2,
  Settings = 3,
  Information = 4,
  Access = 5,
  BasicWelcome = 6,
  BasicConfirm = 7,
  CcpaSettings = 8,
  Tracking = 9
};
ENGINE_ENUMERATION(GdprMode, None, Welcome, Confirm, Settings, Information, Access, BasicWelcome,
                   BasicConfirm, CcpaSettings, Tracking);

// The panels that a game manager opens by itself, as it works with them. It makes them when it is
// initialised and destroys them at its shut-down, when the panels' scenes are gone already.
class IGamePanels {
 public:
  virtual ~IGamePanels() = default;

  using AssetHandle = std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>;
  // Loads what every scene of the game has: the busy panel, the overlay and the changelog.
  virtual void Load(const AssetHandle& parentHandle) = 0;

  // Covers the game until nobody holds the result any more. Look and message of one caller stay
  // until the last has let go. The result may outlive the panels.
  enum class Cover { Transparent, Solid };
  using BusyBlocker = std::shared_ptr<void>;
  [[nodiscard]] virtual BusyBlocker SetBusy(Cover cover, const std::string& message) = 0;
  virtual bool IsBusy() const = 0;

  // Title and button are texts or keys of texts, the body is shown as it is. The action runs when
  // the player has confirmed it, or another message that has taken its place.
  virtual void ShowMessage(const std::string& title, const std::string& body,
                           const std::string& button,
                           std::function<void()> onComplete = nullptr) = 0;
  // As if the player had confirmed it.
  virtual void HideMessage() = 0;

  // The ground below the banner advert; without a colour in the authored one.
  virtual void SetBannerBackgroundVisible(bool visible) = 0;
  virtual void SetBannerBackgroundColour(const std::optional<engine::Colour>& colour) = 0;

  // Whether there is news of the version that the player has now.
  virtual bool IsChangelogAvailable() const = 0;
  // The action may be empty. It runs when the player has read the news, or at once when there are
  // none.
  virtual void ShowChangelog(std::function<void()> onComplete) = 0;
  // The player starts with this version, so there is no news to tell of it.
  virtual void SkipChangelog() = 0;

  // Just one of the two actions follows: the panel is on the screen, or it could not be loaded.
  // Both are set. The panel closes itself.
  virtual void OpenConsent(GdprMode mode, std::function<void()> onOpened,
                           std::function<void()> onFailed) = 0;
  virtual bool IsConsentOpen() const = 0;
};

}  // namespace Template
