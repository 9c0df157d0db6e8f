#pragma once

#include <memory>
#include <string>
#include <utility>

#include "framework/kernel/asset_handle.h"
#include "framework/kernel/notification.h"
#include "framework/kernel/scene_interface.h"

namespace Brumbold {

// Notifications about scenes. The first five classes below are sent in this order while a main
// scene loads its assets.

class NotificationBeforeLoadSceneAssets final : public NotificationManagement::BaseNotification {};

class NotificationLoadSceneAssets final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationLoadSceneAssets(std::shared_ptr<AssetManagement::IAssetHandle> parentHandle)
      : parentHandle(std::move(parentHandle)) {}

  // To make the scene wait for another load, start that load with this handle as its parent.
  const std::shared_ptr<AssetManagement::IAssetHandle> parentHandle;
};

class NotificationAssetSceneLoaded final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationAssetSceneLoaded(std::shared_ptr<SceneManagement::IScene> loadedScene)
      : loadedScene(std::move(loadedScene)) {}

  const std::shared_ptr<SceneManagement::IScene> loadedScene;
};

class NotificationLoadSceneAssetsComplete final : public NotificationManagement::BaseNotification {
};

class NotificationSceneTransitionComplete final : public NotificationManagement::BaseNotification {
 public:
  NotificationSceneTransitionComplete(std::string previousScene, std::string loadedScene)
      : previousScene(std::move(previousScene)), loadedScene(std::move(loadedScene)) {}

  // previousScene is empty if loadedScene is the game's first scene.
  const std::string previousScene;
  const std::string loadedScene;
};

// Sent when a main scene ends, if an additional scene with assets was loaded together with it.
class NotificationAssetSceneUnloaded final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationAssetSceneUnloaded(std::shared_ptr<SceneManagement::IScene> unloadedScene)
      : unloadedScene(std::move(unloadedScene)) {}

  const std::shared_ptr<SceneManagement::IScene> unloadedScene;
};

namespace SceneManagement {

class SceneLoadedNotification final : public NotificationManagement::INotification {
 public:
  explicit SceneLoadedNotification(std::shared_ptr<IScene> scene) : scene(std::move(scene)) {}

  const std::shared_ptr<IScene> scene;
};

}  // namespace SceneManagement

}  // namespace Brumbold
