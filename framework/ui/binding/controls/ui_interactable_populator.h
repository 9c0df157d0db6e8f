#pragma once

#include <optional>
#include <vector>

#include "engine/ui/controls/button.h"
#include "engine/ui/image.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/ui_feedback_populator.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "framework/ui/widgets/brumbold_sdf_text.h"

namespace Brumbold::Ui {

// Brings a control's node to an engine button, which decides whether it can be pressed, and gives
// the control's pictures and texts the look for that.
class UiInteractablePopulator : public UiFeedbackPopulator, public engine::IPointerClickHandler {
 public:
  // Which parts of the look follow the node. Without any, only the button does.
  enum class ImageChangeFlags { None = 0, Colour = 1, Material = 2 };

  static void Describe(engine::TypeBuilder<UiInteractablePopulator>& type);

  void OnPointerClick(engine::PointerEventData& data) override { pointerData_ = data; }

  void OnCreated() override;
  void OnDisabled() override;

 protected:
  bool Setup() override;
  // With the button and the node there.
  virtual void Initialise();
  void Refresh() override;

  bool IsInteractable() const { return button_ && button_->IsInteractable(); }

  // Each picture and text that follows along.
  struct ImageReference {
    static void Describe(engine::TypeBuilder<ImageReference>& type);
    engine::Ref<engine::Image> image;
  };
  struct LegacyImageReference {
    static void Describe(engine::TypeBuilder<LegacyImageReference>& type);
    engine::Ref<BrumboldImage> image;
  };
  struct TextReference {
    static void Describe(engine::TypeBuilder<TextReference>& type);
    engine::Ref<BrumboldSdfText> text;
  };

  engine::Ref<engine::Button> button_;
  // Of the last pointer event since the last feedback.
  std::optional<engine::PointerEventData> pointerData_;

 private:
  struct Look {
    engine::Ref<engine::Graphic> graphic;
    // The same once more when it is a text: it keeps its own material.
    engine::Ref<BrumboldSdfText> text;
    ColourValue colour;
    ColourValue disabledColour;
    MaterialValue material;
    MaterialValue disabledMaterial;
  };

  bool Changes(ImageChangeFlags part) const {
    return (static_cast<int>(imageChangeFlags_) & static_cast<int>(part)) != 0;
  }
  void AddLook(const engine::Ref<UiDataStorageNodeInteractable>& node,
               const engine::Ref<engine::Graphic>& graphic);

  std::vector<LegacyImageReference> legacyImageList_;
  std::vector<ImageReference> imageChangeList_;
  std::vector<TextReference> textChangeList_;
  // Older data has it in place of the flags, for both of them.
  bool allowImageChanges_ = false;
  ImageChangeFlags imageChangeFlags_ = ImageChangeFlags::None;

  BooleanValue interactableValue_;
  std::vector<Look> looks_;
};
ENGINE_FLAGS(UiInteractablePopulator::ImageChangeFlags, None, Colour, Material);

// A control whose node hears of clicks alone, of one in a frame at the most.
template <typename TNode>
class ClickPopulator : public BoundPopulator<TNode, UiInteractablePopulator> {
 public:
  using Base = BoundPopulator<TNode, UiInteractablePopulator>;
  ENGINE_BASES(ClickPopulator, Base);

 protected:
  void Feedback() override {
    std::optional<engine::PointerEventData> click = std::exchange(this->pointerData_, {});
    if (click && this->IsInteractable()) {
      this->node_->OnPressed(&*click);
    }
  }
};

}  // namespace Brumbold::Ui
