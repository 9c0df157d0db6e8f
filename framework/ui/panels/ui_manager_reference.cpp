#include "framework/ui/panels/ui_manager_reference.h"

#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

ENGINE_REGISTER_TYPE(UiManagerReference);

void UiManagerReference::OnCreated() {
  // Search all scenes, because a panel's own scene has no initialiser.
  for (const std::shared_ptr<engine::Scene>& scene :
       engine::GetService<engine::Scenes>().GetLoaded()) {
    initialiser_ = Hierarchy::ManagerRoot::GetInitialiser(*scene);
    if (initialiser_) {
      break;
    }
  }
  if (!initialiser_) {
    return;
  }
  if (initialiser_->IsActivated()) {
    FindUiManager();
  } else {
    activationSubscription_ = initialiser_->InitialiserHasActivated().Subscribe([this] {
      activationSubscription_.End();
      FindUiManager();
    });
  }
}

void UiManagerReference::FindUiManager() {
  const std::vector<engine::Ref<IUiManager>>& managers =
      initialiser_->GetManagerImplementerList<IUiManager>();
  if (!managers.empty()) {
    uiManager_ = managers.front();
  }
}

}  // namespace Brumbold::Ui
