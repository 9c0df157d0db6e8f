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

// Enables or disables a control, and updates the look of its images and texts to match. Whether the
// control is enabled is stored in its engine::Button.
class UiInteractablePopulator : public UiFeedbackPopulator, public engine::IPointerClickHandler {
 public:
  // What the data node changes in the button's images and texts. With None, the node only enables
  // or disables the button.
  enum class ImageChangeFlags { None = 0, Colour = 1, Material = 2 };

  static void Describe(engine::TypeBuilder<UiInteractablePopulator>& type);

  void OnPointerClick(engine::PointerEventData& data) override { pointerData_ = data; }

  void OnCreated() override;
  void OnDisabled() override;

 protected:
  bool Setup() override;
  // Called by Setup, only if the button and the node exist.
  virtual void Initialise();
  void Refresh() override;

  bool IsInteractable() const { return button_ && button_->IsInteractable(); }

  // Each of these three structs holds an image or a text that changes its look when the control is
  // enabled or disabled.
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
  // The latest pointer event, until the function Feedback reports it to the data node.
  std::optional<engine::PointerEventData> pointerData_;

 private:
  struct Look {
    engine::Ref<engine::Graphic> graphic;
    // The same object as `graphic` if that is a text, otherwise empty. A text gets its material
    // through SetOverrideMaterial, which keeps the original material.
    engine::Ref<BrumboldSdfText> text;
    ColourValue colour;
    ColourValue disabledColour;
    MaterialValue material;
    MaterialValue disabledMaterial;
  };

  bool HasImageChangeFlag(ImageChangeFlags part) const {
    return (static_cast<int>(imageChangeFlags_) & static_cast<int>(part)) != 0;
  }
  void AddLook(const engine::Ref<UiDataStorageNodeInteractable>& node,
               const engine::Ref<engine::Graphic>& graphic);

  std::vector<LegacyImageReference> legacyImageList_;
  std::vector<ImageReference> imageChangeList_;
  std::vector<TextReference> textChangeList_;
  // Old data files have this setting instead of imageChangeFlags_. If it is true, all flags of
  // imageChangeFlags_ are set.
  bool allowImageChanges_ = false;
  ImageChangeFlags imageChangeFlags_ = ImageChangeFlags::None;

  BooleanValue interactableValue_;
  std::vector<Look> looks_;
};
ENGINE_FLAGS(UiInteractablePopulator::ImageChangeFlags, None, Colour, Material);

constexpr UiInteractablePopulator::ImageChangeFlags operator|(
    UiInteractablePopulator::ImageChangeFlags left,
    UiInteractablePopulator::ImageChangeFlags right) {
  return static_cast<UiInteractablePopulator::ImageChangeFlags>(static_cast<int>(left) |
                                                                static_cast<int>(right));
}

// A control that only reports clicks to its data node, and at most one click per frame.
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
