#pragma once

#include <string>
#include <vector>

#include "framework/ui/binding/pictures/image_look.h"
#include "framework/ui/binding/pictures/image_target.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"
#include "framework/ui/binding/ui_selector_populator.h"

// Selectors that change an image. In a state without an entry, it has its authored look.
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
  // Where both are set, this one changes.
  engine::Ref<BrumboldImage> brumboldImage_;
  // The entry that an editor shows.
  int editorStateIndex_ = 0;
  std::vector<State> stateList_;
  ImageWithLooks target_;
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
  // Where both are set, this one changes: here it is the engine's, unlike above.
  engine::Ref<engine::Image> image_;
  engine::Ref<BrumboldImage> brumboldImage_;
  std::vector<State> stateList_;
  ImageTarget target_;
  engine::Colour defaultColour_;
};

}  // namespace Brumbold::Ui
