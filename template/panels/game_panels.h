#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/maths/colour.h"
#include "engine/type/enumeration.h"
#include "framework/kernel/asset_handle.h"

namespace Template {

// The pages of the consent panel. The panel's data file refers to these names.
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

// The panels that every game has, such as the consent panel and the changelog. The game manager
// creates this object in OnInitialise and destroys it in OnShutdown.
class IGamePanels {
 public:
  virtual ~IGamePanels() = default;

  using AssetHandle = std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>;
  // Loads the panels that every scene needs: the busy panel, the overlay and the changelog.
  virtual void Load(const AssetHandle& parentHandle) = 0;

  // Covers the game until all returned handles have been destroyed. The cover is solid if any
  // caller has requested that, and shows the latest message. Handles may outlive this object.
  enum class Cover { Transparent, Solid };
  using BusyBlocker = std::shared_ptr<void>;
  [[nodiscard]] virtual BusyBlocker SetBusy(Cover cover, const std::string& message) = 0;
  virtual bool IsBusy() const = 0;

  // `title` and `button` can be translation keys, but not `body`. The callback runs when the player
  // confirms this message, or a later one that has replaced it.
  virtual void ShowMessage(const std::string& title, const std::string& body,
                           const std::string& button,
                           std::function<void()> onComplete = nullptr) = 0;
  // Closes the message as if the player had confirmed it.
  virtual void HideMessage() = 0;

  // The background behind the banner advert. Without a colour, it gets the colour from the data
  // files.
  virtual void SetBannerBackgroundVisible(bool visible) = 0;
  virtual void SetBannerBackgroundColour(const std::optional<engine::Colour>& colour) = 0;

  // Whether there are changes that the player has not seen yet.
  virtual bool IsChangelogAvailable() const = 0;
  // Runs the callback when the player closes the changelog, or immediately if there are no changes
  // to show. The callback may be empty.
  virtual void ShowChangelog(std::function<void()> onComplete) = 0;
  // Marks all changes until now as seen. For example, new players don't need to know what has
  // changed.
  virtual void SkipChangelog() = 0;

  // Opens the consent panel. Runs `onOpened` when the panel is visible, or `onFailed` if it cannot
  // be loaded. Neither may be empty. The panel closes automatically when the player has finished.
  virtual void OpenConsent(GdprMode mode, std::function<void()> onOpened,
                           std::function<void()> onFailed) = 0;
  virtual bool IsConsentOpen() const = 0;
};

}  // namespace Template
