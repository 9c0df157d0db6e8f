/*
 * Turns each request for an asset, a scene or an empty group into a loader object, and returns
 * that loader as the handle. CreateLoader checks the parent, creates the loader and attaches it.
 * Start then begins the work, and the loader later reports its end through the callbacks. Load
 * takes an asset from a bundle if the bundle manager is ready and contains it, and otherwise from
 * the resources. OnInitialise must run before a scene is loaded, because it fetches the scene
 * manager that the loader uses.
 */
#include "framework/persistence/assets/asset_manager.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/assets/asset_bundle_manager.h"
#include "framework/persistence/assets/asset_loader.h"

namespace Brumbold::AssetManagement {

namespace {

// Builds the callbacks for failure, cancellation, exceptions and finalising. Success isn't among
// them, because the loader gets a separate completion function for the result. The lambdas hold
// copies of `operation`, because the load usually ends after the requesting function has returned.
template <typename... TData>
AssetLoader::Actions GetActions(const DefaultAsynchronousOperation<TData...>& operation,
                                std::function<void()> finaliseAction) {
  return {
      .failed = [operation](const auto& error) { operation.OnFailed(error); },
      .cancelled = [operation] { operation.OnCancel(); },
      .finalise = std::move(finaliseAction),
      .exception = [operation](const auto& exception) { operation.OnException(exception); },
  };
}

// Runs before a loader exists, so a rejected name leaves nothing to end or release.
void RequireName(const std::string& name) {
  if (name.empty()) {
    throw engine::InvalidOperationError(
        "Cannot pass a null or empty file name to Load/Clone. Use CreateAssetLoadGroup if a handle "
        "is required");
  }
}

// Returns the parent of a new load. Throws if the parent can't take another load, so call this
// before creating the load.
std::shared_ptr<AssetLoader> FindParent(const AssetManager::Handle& parentHandle) {
  const std::shared_ptr<AssetLoader> parent = std::dynamic_pointer_cast<AssetLoader>(parentHandle);
  // The cast gives nullptr both for a missing parent, which is allowed, and for a handle of a
  // foreign class, which isn't. The original handle tells the two apart.
  if (parent == nullptr && parentHandle != nullptr) {
    throw engine::InvalidCastError("The parent handle does not belong to the asset manager.");
  }
  // A parent that has ended itself can still take children while another child is loading. With
  // one such child its reference count is 1, and the new load raises it to 2. At 0, its finalise
  // action has already been started, so it is too late.
  if (parent != nullptr && parent->IsFinalised()) {
    throw engine::InvalidOperationError("Parent has already finalised");
  }
  return parent;
}

template <typename TLoader>
std::shared_ptr<TLoader> CreateLoader(AssetManager& manager, AssetLoader::Actions actions,
                                      const AssetManager::Handle& parentHandle,
                                      PersistDeactivate persistDeactivate) {
  // Throws if the parent can't take another load, so call this before creating one.
  const std::shared_ptr<AssetLoader> parent = FindParent(parentHandle);
  const std::shared_ptr<TLoader> loader = manager.CreateManagedObject<TLoader>(std::move(actions));
  if (persistDeactivate == PersistDeactivate::Yes) {
    manager.PersistManagedObject(*loader);
  }
  // Raises the parent's reference count, so from here on the parent can't finalise before this
  // loader does.
  loader->SetParent(parent);
  return loader;
}

// Begins a load. If that throws, ends the load, so that its parent doesn't wait for it.
template <typename Begin>
void Start(AssetLoader& loader, const Begin& begin) {
  try {
    begin();
  } catch (...) {
    // Lowers the loader's own count, normally from 1 to 0, which finalises it and releases its
    // parent. The finalise action doesn't run either, because the actions are cleared first.
    loader.EndWithoutCallbacks();
    throw;
  }
}

}  // namespace

AssetManager::Handle AssetManager::LoadAssetScene(
    const std::string& sceneName, DefaultAsynchronousOperation<Scene> asynchronousOperation,
    const Handle& parentHandle, std::function<void()> finaliseAction,
    PersistDeactivate persistDeactivate) {
  RequireName(sceneName);
  if (IsAssetBundleAsset(sceneName)) {
    throw engine::NotImplementedError("Asset bundle loading is not yet implemented");
  }
  const std::shared_ptr<ResourceAssetLoader> loader = CreateLoader<ResourceAssetLoader>(
      *this, GetActions(asynchronousOperation, std::move(finaliseAction)), parentHandle,
      persistDeactivate);
  const auto complete = [asynchronousOperation](const Scene& scene) {
    asynchronousOperation.OnComplete(scene);
  };
  // The lambda can capture by reference, because Start calls it at once and doesn't keep it.
  Start(*loader, [&] { loader->LoadScene(sceneName, complete); });
  return loader;
}

AssetManager::Handle AssetManager::CreateAssetLoadGroup(
    DefaultAsynchronousOperation<> asynchronousOperation, const Handle& parentHandle,
    std::function<void()> finaliseAction, PersistDeactivate persistDeactivate) {
  const std::shared_ptr<GroupAssetLoader> loader = CreateLoader<GroupAssetLoader>(
      *this, GetActions(asynchronousOperation, std::move(finaliseAction)), parentHandle,
      persistDeactivate);
  // Reports only that the group's own part has ended, one frame after the start. Children may
  // still be loading then, so code that waits for them needs finaliseAction.
  const auto complete = [asynchronousOperation] { asynchronousOperation.OnComplete(); };
  Start(*loader, [&] { loader->Start(complete); });
  return loader;
}

bool AssetManager::IsAssetBundleAsset(const std::string& assetName) const {
  const auto bundles = GetInitialiser()->TryGetManager<AssetBundleManager>();
  // A missing or unready bundle manager counts as "not in a bundle", so the same name can come
  // from the resources now and from a bundle later.
  return bundles && bundles->IsReady() && bundles->ContainsAsset(assetName);
}

void AssetManager::OnInitialise() {
  Manager::OnInitialise();
  sceneManager_ = GetInitialiser()->GetManager<SceneManager>();
}

AssetManager::Handle AssetManager::Load(
    const std::string& assetName, const engine::Type& type,
    DefaultAsynchronousOperation<engine::Ref<engine::Object>> asynchronousOperation,
    const Handle& parentHandle, std::function<void()> finaliseAction,
    PersistDeactivate persistDeactivate) {
  RequireName(assetName);
  const auto complete = [asynchronousOperation](const engine::Ref<engine::Object>& asset) {
    asynchronousOperation.OnComplete(asset);
  };
  const AssetLoader::Actions actions = GetActions(asynchronousOperation, std::move(finaliseAction));
  if (IsAssetBundleAsset(assetName)) {
    // This manager exists here, because IsAssetBundleAsset returns true only after finding it.
    const auto bundles = GetInitialiser()->GetManager<AssetBundleManager>();
    const auto loader =
        CreateLoader<BundleAssetLoader>(*this, actions, parentHandle, persistDeactivate);
    Start(*loader, [&] { loader->Load(*bundles, assetName, type, complete); });
    return loader;
  }
  const auto loader =
      CreateLoader<ResourceAssetLoader>(*this, actions, parentHandle, persistDeactivate);
  Start(*loader, [&] { loader->Load(assetName, type, complete); });
  return loader;
}

}  // namespace Brumbold::AssetManagement
