/*
 * Loads a sprite by asset name and writes it to the inherited sprite value. SetReference stores
 * the name at once and starts the load, and the callbacks change the node only if load_ still
 * accepts the number of their load. After several quick calls, only the latest one can therefore
 * set or clear the sprite.
 */
#include "framework/ui/binding/pictures/ui_data_storage_node_image_reference.h"

#include "engine/type/type_builder.h"
#include "framework/persistence/assets/asset_manager.h"
#include "framework/ui/data/ui_manager_services.h"
#include "framework/ui/widgets/sprite_reference.h"

namespace Brumbold::Ui {

void UiDataStorageNodeImageReference::Describe(
    engine::TypeBuilder<UiDataStorageNodeImageReference>& type) {
  type.Base<UiDataStorageNodeImage>();
  ENGINE_MEMBERS(UiDataStorageNodeImageReference, imageReference);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeImageReference);

void UiDataStorageNodeImageReference::SetReference(const std::string& name) {
  // A failed load unsets the name, so asking for the same name again gets past this check and
  // tries once more.
  if (imageReference.IsAssigned() && imageReference.GetValue() == name) {
    return;
  }
  imageReference.SetValue(name);
  LoadSprite(name);
}

void UiDataStorageNodeImageReference::LoadSprite(const std::string& name) {
  // Begin must come before LoadAsset, because the callbacks capture the number that it returns.
  const int load = load_.Begin();
  const engine::Ref<UiDataStorageNodeImageReference> self = this;
  // Ends this load. Returns false if it was cancelled or replaced by a newer one.
  const auto end = [self, load] { return self && self->load_.End(load); };
  const auto fail = [self, end](const auto&) {
    if (end()) {
      self->imageReference.Unset();
      self->sprite.Unset();
    }
  };
  DefaultAsynchronousOperation<engine::Ref<SpriteReference>> operation;
  operation.completionAction.Add([self, end](const engine::Ref<SpriteReference>& reference) {
    if (end()) {
      self->sprite.SetValue(reference->sprite);
    }
  });
  operation.failedAction.Add(fail);
  operation.exceptionAction.Add(fail);
  // Unlike a failure, a cancelled load leaves the name and the sprite as they are.
  operation.cancelAction.Add([end] { end(); });

  load_.SetHandle(load,
                  GetManager()->GetAssetManager()->LoadAsset<SpriteReference>(name, operation));
}

void UiDataStorageNodeImageReference::Unset() {
  // Cancel first, so that a load in progress can't set the sprite again after it is unset.
  load_.Cancel();
  sprite.Unset();
  imageReference.Unset();
}

void UiDataStorageNodeImageReference::OnShutdown() {
  load_.Cancel();
  UiDataStorageNodeImage::OnShutdown();
}

}  // namespace Brumbold::Ui
