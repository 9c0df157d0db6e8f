#include "framework/ui/binding/controls/ui_interactable_populator.h"

#include "engine/pictures/material.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiInteractablePopulator::ImageReference::Describe(engine::TypeBuilder<ImageReference>& type) {
  ENGINE_MEMBERS(ImageReference, image);
}

void UiInteractablePopulator::LegacyImageReference::Describe(
    engine::TypeBuilder<LegacyImageReference>& type) {
  ENGINE_MEMBERS(LegacyImageReference, image);
}

void UiInteractablePopulator::TextReference::Describe(engine::TypeBuilder<TextReference>& type) {
  ENGINE_MEMBERS(TextReference, text);
}

void UiInteractablePopulator::Describe(engine::TypeBuilder<UiInteractablePopulator>& type) {
  using Populator = UiInteractablePopulator;
  type.Base<UiFeedbackPopulator>();
  ENGINE_MEMBERS(Populator, button_);
  type.Member("legacyImageList", &Populator::legacyImageList_).FormerName("imageList");
  ENGINE_MEMBERS(Populator, imageChangeList_);
  type.Member("textChangeList", &Populator::textChangeList_).FormerName("textList");
  ENGINE_MEMBERS(Populator, allowImageChanges_, imageChangeFlags_);
}

void UiInteractablePopulator::OnCreated() {
  UiFeedbackPopulator::OnCreated();
  // Old data files have allowImageChanges_ instead of imageChangeFlags_.
  if (allowImageChanges_ && imageChangeFlags_ == ImageChangeFlags::None) {
    imageChangeFlags_ = ImageChangeFlags::Colour | ImageChangeFlags::Material;
  }
}

void UiInteractablePopulator::OnDisabled() {
  pointerData_.reset();
  UiFeedbackPopulator::OnDisabled();
}

bool UiInteractablePopulator::Setup() {
  if (!button_ || !GetNode()) {
    return false;
  }
  Initialise();
  return true;
}

void UiInteractablePopulator::Initialise() {
  const auto node = GetNode().As<UiDataStorageNodeInteractable>();
  interactableValue_ = BooleanValue(node, node->pressEnabled, button_->IsInteractableSelf());
  if (imageChangeFlags_ == ImageChangeFlags::None) {
    return;
  }
  AddLook(node, button_->GetTargetGraphic().As<engine::Image>());
  for (const ImageReference& reference : imageChangeList_) {
    AddLook(node, reference.image);
  }
  for (const LegacyImageReference& reference : legacyImageList_) {
    AddLook(node, reference.image);
  }
  for (const TextReference& reference : textChangeList_) {
    AddLook(node, reference.text);
  }
}

void UiInteractablePopulator::AddLook(const engine::Ref<UiDataStorageNodeInteractable>& node,
                                      const engine::Ref<engine::Graphic>& graphic) {
  if (!graphic) {
    return;
  }
  Look look;
  look.graphic = graphic;
  look.text = graphic.As<BrumboldSdfText>();
  if (HasImageChangeFlag(ImageChangeFlags::Colour)) {
    look.colour = ColourValue(node, node->colour, graphic->GetColour());
    look.disabledColour = ColourValue(node, node->disabledColour, graphic->GetColour());
  }
  if (HasImageChangeFlag(ImageChangeFlags::Material)) {
    if (look.text) {
      const engine::Ref<engine::Material> original = look.text->GetOriginalMaterial();
      look.material = MaterialValue(node, node->textMaterial, original);
      look.disabledMaterial = MaterialValue(node, node->disabledTextMaterial, original);
    } else {
      const engine::Ref<engine::Material> original = graphic->GetMaterial();
      look.material = MaterialValue(node, node->material, original);
      look.disabledMaterial = MaterialValue(node, node->disabledMaterial, original);
    }
  }
  looks_.push_back(std::move(look));
}

void UiInteractablePopulator::Refresh() {
  if (!button_) {
    return;
  }
  const bool interactable = interactableValue_.GetValue();
  button_->SetInteractable(interactable);
  for (const Look& look : looks_) {
    if (!look.graphic) {
      continue;
    }
    if (HasImageChangeFlag(ImageChangeFlags::Colour)) {
      const ColourValue& colour = interactable ? look.colour : look.disabledColour;
      look.graphic->SetColour(colour.GetValue());
    }
    if (HasImageChangeFlag(ImageChangeFlags::Material)) {
      const MaterialValue& material = interactable ? look.material : look.disabledMaterial;
      if (look.text) {
        look.text->SetOverrideMaterial(material.GetValue());
      } else {
        look.graphic->SetMaterial(material.GetValue());
      }
    }
  }
}

}  // namespace Brumbold::Ui
