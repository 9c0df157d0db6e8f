#pragma once

#include <string>
#include <vector>

#include "framework/ui/binding/pictures/image_look.h"
#include "framework/ui/binding/pictures/image_target.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"
#include "framework/ui/binding/ui_selector_populator.h"

// UI components that change an image with the state of a selector, which is a data node with
// several named states. In a state that has no entry in stateList_, the image shows its original
// look.
namespace Brumbold::Ui {

class UiSelectorPopulatorImage final : public UiSelectorPopulator {
 public:
  struct State : ImageLook {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
  };

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorImage>& type);

  std::vector<std::string> GetStateNameList() const;

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  engine::Ref<engine::Image> image_;
  // Used instead of image_ if both are set.
  engine::Ref<BrumboldImage> brumboldImage_;
  // The index of the state that an editor shows. The game ignores it.
  int editorStateIndex_ = 0;
  std::vector<State> stateList_;
  SwitchableImage target_;
};

class UiSelectorPopulatorImageColour final : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
    DataValue<engine::Colour> colourData;
    ColourValue colourValue;
  };

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorImageColour>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  // If image_ and brumboldImage_ are both set, image_ is used. Beware: UiSelectorPopulatorImage
  // uses brumboldImage_ in this case.
  engine::Ref<engine::Image> image_;
  engine::Ref<BrumboldImage> brumboldImage_;
  std::vector<State> stateList_;
  ImageTarget target_;
  engine::Colour defaultColour_;
};

}  // namespace Brumbold::Ui
