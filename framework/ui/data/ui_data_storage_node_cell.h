#pragma once

#include <vector>

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

class UiDataStorageNodeButton;
class UiDataStorageNodeImage;
class UiDataStorageNodeText;

// The nodes that make up one element of a list. They are cloned and removed with it, and references
// among them lead to the clones.
class UiDataStorageNodeCell : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeCell>& type);

  void OnAddNode(ReferenceMap& referenceMap) override;
  void OnRemoveNode() override;

  // The searches take nodes of the class and of all that derive from it, and give nothing when
  // there is none.
  template <typename T>
  engine::Ref<T> FirstComponent() const {
    for (const engine::Ref<UiDataStorageNode>& component : components) {
      if (const engine::Ref<T> found = component.As<T>()) {
        return found;
      }
    }
    return {};
  }
  // The caller includes the node's class.
  template <typename Button = UiDataStorageNodeButton>
  engine::Ref<Button> FirstButton() const {
    return FirstComponent<Button>();
  }
  template <typename Text = UiDataStorageNodeText>
  engine::Ref<Text> FirstText() const {
    return FirstComponent<Text>();
  }
  template <typename Image = UiDataStorageNodeImage>
  engine::Ref<Image> FirstImage() const {
    return FirstComponent<Image>();
  }
  // The clone of a component of the template: clones keep their identifier.
  template <typename T>
  engine::Ref<T> FindNode(const engine::Ref<T>& matching) const {
    if (matching) {
      for (const engine::Ref<UiDataStorageNode>& component : components) {
        const engine::Ref<T> found = component.As<T>();
        if (found && found->Matches(*matching)) {
          return found;
        }
      }
    }
    return {};
  }
  // All of the class, or just those that match.
  template <typename T>
  std::vector<engine::Ref<T>> FindNodes(const engine::Ref<T>& matching = {}) const {
    std::vector<engine::Ref<T>> found;
    for (const engine::Ref<UiDataStorageNode>& component : components) {
      const engine::Ref<T> node = component.As<T>();
      if (node && (!matching || node->Matches(*matching))) {
        found.push_back(node);
      }
    }
    return found;
  }

  // Each only once.
  std::vector<engine::Ref<UiDataStorageNode>> components;
};

}  // namespace Brumbold::Ui
