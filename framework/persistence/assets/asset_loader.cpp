#include "framework/persistence/assets/asset_loader.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "framework/kernel/error_value.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/assets/asset_bundle_manager.h"

namespace Brumbold::AssetManagement {

void AssetLoader::SetParent(const std::shared_ptr<AssetLoader>& parent) {
  if (parent_ != nullptr) {
    throw engine::InvalidOperationError("Parent has already been set");
  }
  if (parent == nullptr) {
    return;
  }
  if (parent->IsFinalised()) {
    throw engine::InvalidOperationError("Parent has already finalised");
  }
  parent_ = parent;
  ++parent_->referenceCount_;
}

bool AssetLoader::Cancel() {
  return ReportEnd([this] {
    if (actions_.cancelled) {
      actions_.cancelled();
    }
  });
}

void AssetLoader::EndWithoutCallbacks() {
  actions_ = {};
  finished_ = true;
  ReleaseReference();
}

void AssetLoader::OnShutdown() {
  if (!released_) {
    // The manager or its scene ends before this load.
    released_ = true;
    engine::CatchAndLog(GetManager(), [this] { Cancel(); });
    // If this shutdown comes from one of the load's own callbacks, reportingEnd_ is set, and
    // ReportEnd ends the load after the callback.
    const bool hasCancelActionThrown = !finished_ && !reportingEnd_;
    if (hasCancelActionThrown) {
      // End this load anyway, because its parent waits for it.
      finished_ = true;
      ReleaseReference();
    }
  }
  ManagedObject::OnShutdown();
}

void AssetLoader::Fail(const std::string& message) {
  Fail(std::make_shared<Error::LogError>(std::string(AssetManager::logCategory), message));
}

void AssetLoader::Fail(const std::shared_ptr<Error::IError>& error) {
  ReportEnd([this, &error] {
    if (actions_.failed) {
      actions_.failed(error);
    }
  });
}

void AssetLoader::Fail(const std::exception_ptr& exception) {
  const auto report = [this, &exception] {
    if (actions_.exception) {
      actions_.exception(exception);
    }
  };
  // The caller already knows that the load has failed with an exception.
  ReportEnd(report, CallbackErrors::OnlyThrow);
}

bool AssetLoader::ReportEnd(const std::function<void()>& report, CallbackErrors callbackErrors) {
  if (finished_ || reportingEnd_) {
    return false;
  }
  // Keeps this load alive, because `report` may drop all other references to it.
  const std::shared_ptr<AssetLoader> self = shared_from_this();
  reportingEnd_ = true;
  try {
    report();
  } catch (...) {
    // The load hasn't ended, so its end can be reported again, for example as a cancellation.
    reportingEnd_ = false;
    // While the game starts, the initialiser shows the player an error. `report` may have ended the
    // manager, which then has no initialiser any more.
    if (callbackErrors == CallbackErrors::TellInitialiser && GetManager()) {
      GetInitialiser()->InitialisationException(std::current_exception());
    }
    throw;
  }
  reportingEnd_ = false;
  finished_ = true;
  ReleaseReference();
  return true;
}

void AssetLoader::ReleaseReference() {
  if (referenceCount_ == 0) {
    throw engine::InvalidOperationError("Reference count error");
  }
  --referenceCount_;
  if (referenceCount_ == 0) {
    Finalise();
  }
}

void AssetLoader::Finalise() {
  // Keeps this load alive, because the callbacks may drop all other references to it.
  const std::shared_ptr<AssetLoader> self = shared_from_this();
  RunFinaliseAction();
  if (parent_ != nullptr) {
    const std::shared_ptr<AssetLoader> parent = std::move(parent_);
    parent->ReleaseReference();
  }
  if (!released_) {
    released_ = true;
    GetManager()->ReleaseManagedObject(*this);
  }
}

void AssetLoader::RunFinaliseAction() {
  // Clear the callbacks, because they often refer to the object that holds this load. Otherwise,
  // that object and this load would keep each other alive.
  const std::function<void()> finaliseAction = std::exchange(actions_, {}).finalise;
  if (finaliseAction) {
    // An exception must not prevent this load and its parent from ending.
    engine::CatchAndLog(GetManager(), finaliseAction);
  }
}

void ResourceAssetLoader::Load(const std::string& assetName, const engine::Type& type,
                               std::function<void(const engine::Ref<engine::Object>&)> completion) {
  const auto self = std::static_pointer_cast<ResourceAssetLoader>(shared_from_this());
  const auto operation = engine::GetService<engine::ResourceLibrary>().LoadLater(assetName, type);
  GetManager()->StartRoutine(WaitForAsset(self, assetName, operation, std::move(completion)));
}

engine::Routine ResourceAssetLoader::WaitForAsset(
    std::shared_ptr<ResourceAssetLoader> loader, std::string assetName,
    std::shared_ptr<engine::ResourceOperation> operation,
    std::function<void(const engine::Ref<engine::Object>&)> completion) {
  co_await engine::Until(operation);
  const engine::Ref<engine::Object> asset = operation->GetAsset();
  if (asset) {
    loader->Complete(completion, asset);
  } else {
    loader->Fail("Failed to load asset: '" + assetName + "'.");
  }
}

void ResourceAssetLoader::LoadScene(const std::string& sceneName,
                                    std::function<void(const AssetManager::Scene&)> completion) {
  const auto self = std::static_pointer_cast<ResourceAssetLoader>(shared_from_this());
  sceneLoadHandle_ = GetManager()->GetSceneManager()->LoadSceneAdditive(
      sceneName,
      [self, sceneName, completion = std::move(completion)](const AssetManager::Scene& scene) {
        if (scene != nullptr) {
          self->Complete(completion, scene);
        } else {
          self->Fail("Failed to load scene: '" + sceneName + "'.");
        }
        self->sceneLoadHandle_.reset();
      },
      // Called when the scene manager cancels the load. The scene manager does so at each scene
      // change, even for loads with PersistDeactivate::Yes.
      [self] { self->AssetLoader::Cancel(); });
}

bool ResourceAssetLoader::Cancel() {
  const auto sceneLoad = sceneLoadHandle_.lock();
  sceneLoadHandle_.reset();
  // Cancel this load before the scene manager's. Otherwise, the callback in LoadScene would already
  // have cancelled it, and this function would return false.
  const bool cancelled = AssetLoader::Cancel();
  if (sceneLoad != nullptr) {
    sceneLoad->Cancel();
  }
  return cancelled;
}

void BundleAssetLoader::Load(AssetBundleManager& manager, const std::string& assetName,
                             const engine::Type& type,
                             std::function<void(const engine::Ref<engine::Object>&)> completion) {
  const auto self = std::static_pointer_cast<BundleAssetLoader>(shared_from_this());
  DefaultAsynchronousOperation<engine::Ref<engine::Object>> operation(
      [self, completion = std::move(completion)](const engine::Ref<engine::Object>& asset) {
        self->Complete(completion, asset);
      });
  operation.failedAction.Add(
      [self](const std::shared_ptr<Error::IError>& error) { self->Fail(error); });
  operation.exceptionAction.Add(
      [self](const std::exception_ptr& exception) { self->Fail(exception); });
  // The request has already been cancelled, so only cancel this load.
  operation.cancelAction.Add([self] { self->AssetLoader::Cancel(); });
  handle_ = manager.LoadAsset(assetName, type, std::move(operation));
}

bool BundleAssetLoader::Cancel() {
  const std::shared_ptr<IHandle> bundleRequest = handle_.lock();
  handle_.reset();
  // Cancel this load before the request. Otherwise, the callback in Load would already have
  // cancelled it, and this function would return false.
  const bool cancelled = AssetLoader::Cancel();
  if (cancelled && bundleRequest != nullptr) {
    bundleRequest->Cancel();
  }
  return cancelled;
}

void GroupAssetLoader::Start(std::function<void()> completion) {
  const auto self = std::static_pointer_cast<GroupAssetLoader>(shared_from_this());
  GetManager()->StartRoutine(WaitOneFrame(self, std::move(completion)));
}

engine::Routine GroupAssetLoader::WaitOneFrame(std::shared_ptr<GroupAssetLoader> loader,
                                               std::function<void()> completion) {
  co_await engine::NextFrame();
  loader->Complete(completion);
}

}  // namespace Brumbold::AssetManagement
