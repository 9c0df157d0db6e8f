#include "framework/ui/widgets/scene_object_disabler.h"

#include "engine/base/logger.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void SceneObjectDisabler::Describe(engine::TypeBuilder<SceneObjectDisabler>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(SceneObjectDisabler, id_);
}
ENGINE_REGISTER_TYPE(SceneObjectDisabler);

std::unique_ptr<SceneObjectDisabler::Handle> SceneObjectDisabler::Disable() {
  auto handle = std::make_unique<Handle>(engine::Ref<SceneObjectDisabler>(this));
  ++handleCount_;
  GetSceneObject()->SetActive(false);
  return handle;
}

void SceneObjectDisabler::Release() {
  if (--handleCount_ == 0) {
    GetSceneObject()->SetActive(true);
  }
}

SceneObjectDisabler::Handle::~Handle() {
  if (!disposed_ && disabler_) {
    engine::CatchAndLog(disabler_, [this] { Dispose(); });
  }
}

void SceneObjectDisabler::Handle::Dispose() {
  if (disposed_) {
    throw engine::InvalidOperationError("Handle disposed twice");
  }
  disposed_ = true;
  // The object may have been destroyed in the meantime.
  if (disabler_) {
    disabler_->Release();
  }
}

}  // namespace Brumbold::Ui
