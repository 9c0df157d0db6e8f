#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <string>

#include "engine/assets/resource_library.h"
#include "framework/kernel/managed_object.h"
#include "framework/persistence/assets/asset_manager.h"

namespace Brumbold::AssetManagement {

class AssetBundleManager;

// One load of an asset or a scene, which can have other loads as children. It is finalised once it
// and all of its descendants have ended, successfully or not.
class AssetLoader : public ManagedObject<AssetManager>,
                    public IAssetHandle,
                    public std::enable_shared_from_this<AssetLoader> {
 public:
  // The callbacks for the end of the load. Each of them may be empty.
  struct Actions {
    std::function<void(const std::shared_ptr<Error::IError>&)> failed;
    std::function<void()> cancelled;
    std::function<void()> finalise;
    std::function<void(const std::exception_ptr&)> exception = nullptr;
  };

  explicit AssetLoader(Actions actions) : actions_(std::move(actions)) {}

  // Call this at most once, and only while the parent or one of its descendants is still loading.
  void SetParent(const std::shared_ptr<AssetLoader>& parent);

  bool IsFinalised() const override { return referenceCount_ == 0; }
  bool Cancel() override;

  // Ends a load that could not be started. Calls no callbacks, because the caller already gets the
  // exception.
  void EndWithoutCallbacks();

  void OnShutdown() override;

 protected:
  // Ends the load successfully, and passes the results to `completion`.
  template <typename... Results>
  void Complete(const std::function<void(const Results&...)>& completion,
                const Results&... results) {
    ReportEnd([&] { completion(results...); });
  }
  void Fail(const std::string& message);
  void Fail(const std::shared_ptr<Error::IError>& error);
  void Fail(const std::exception_ptr& exception);

 private:
  // What to do if a callback throws, besides throwing the exception again.
  enum class CallbackErrors { TellInitialiser, OnlyThrow };

  // Ends the load. First calls `report`, which passes the result to the code that requested the
  // load. Does nothing and returns false if the load has already ended or is just ending. If
  // `report` throws, the load hasn't ended.
  bool ReportEnd(const std::function<void()>& report,
                 CallbackErrors callbackErrors = CallbackErrors::TellInitialiser);
  // Call this when the load itself has ended, and once for each finalised child. The last call
  // finalises the load.
  void ReleaseReference();
  void Finalise();
  void RunFinaliseAction();

  Actions actions_;
  std::shared_ptr<AssetLoader> parent_;
  // The number of children that aren't finalised yet, plus 1 until this load itself has ended.
  int referenceCount_ = 1;
  // Whether this load has left its manager, or is just leaving it.
  bool released_ = false;
  bool reportingEnd_ = false;
  // Whether this load itself has ended. Its children may still be loading.
  bool finished_ = false;
};

// Loads an asset or a scene from the game's own resources.
class ResourceAssetLoader final : public AssetLoader {
 public:
  using AssetLoader::AssetLoader;

  void Load(const std::string& assetName, const engine::Type& type,
            std::function<void(const engine::Ref<engine::Object>&)> completion);
  void LoadScene(const std::string& sceneName,
                 std::function<void(const AssetManager::Scene&)> completion);

  bool Cancel() override;

 private:
  // The parameter `loader` keeps the load alive while the routine runs.
  static engine::Routine WaitForAsset(
      std::shared_ptr<ResourceAssetLoader> loader, std::string assetName,
      std::shared_ptr<engine::ResourceOperation> operation,
      std::function<void(const engine::Ref<engine::Object>&)> completion);

  // A weak pointer, to avoid a reference cycle: the scene manager holds the load, whose callbacks
  // hold this object.
  std::weak_ptr<SceneManagement::ISceneLoadHandle> sceneLoadHandle_;
};

// Loads an asset from a downloaded bundle.
class BundleAssetLoader final : public AssetLoader {
 public:
  using AssetLoader::AssetLoader;

  void Load(AssetBundleManager& manager, const std::string& assetName, const engine::Type& type,
            std::function<void(const engine::Ref<engine::Object>&)> completion);

  bool Cancel() override;

 private:
  // The request to the bundle manager. This is a weak pointer to avoid a reference cycle, because
  // the request's callbacks hold this object.
  std::weak_ptr<IHandle> handle_;
};

// Loads nothing itself. Serves as a common parent for other loads.
class GroupAssetLoader final : public AssetLoader {
 public:
  using AssetLoader::AssetLoader;

  // Completes the load in the next frame.
  void Start(std::function<void()> completion);

 private:
  // The parameter `loader` keeps the load alive while the routine runs.
  static engine::Routine WaitOneFrame(std::shared_ptr<GroupAssetLoader> loader,
                                      std::function<void()> completion);
};

}  // namespace Brumbold::AssetManagement
