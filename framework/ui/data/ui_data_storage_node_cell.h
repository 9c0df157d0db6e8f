#pragma once

#include <vector>

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

class UiDataStorageNodeButton;
class UiDataStorageNodeImage;
class UiDataStorageNodeText;

// Groups the nodes of one list element. They are cloned and removed together with the element. If
// they refer to each other, so do their clones.
class UiDataStorageNodeCell : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeCell>& type);

  void OnAddNode(ReferenceMap& referenceMap) override;
  void OnRemoveNode() override;

  // The searches below also find nodes of derived classes. If nothing matches, they return an empty
  // reference or list.
  template <typename T>
  engine::Ref<T> FirstComponent() const {
    for (const engine::Ref<UiDataStorageNode>& component : components) {
      if (const engine::Ref<T> found = component.As<T>()) {
        return found;
      }
    }
    return {};
  }
  // To call FirstButton, FirstText or FirstImage, include the header of the node's class.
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
  // Returns this cell's node with the same class and identifier as `matching`.
  template <typename T>
  engine::Ref<T> FindNode(const engine::Ref<T>& matching) const {
    if (!matching) {
      return {};
    }
    for (const engine::Ref<UiDataStorageNode>& component : components) {
      const engine::Ref<T> node = component.As<T>();
      if (node && node->Matches(*matching)) {
        return node;
      }
    }
    return {};
  }
  // Returns the cell's nodes of the class T. If `matching` is set, returns only those with the same
  // identifier as `matching`.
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

  // Must not contain a node twice.
  std::vector<engine::Ref<UiDataStorageNode>> components;
};

}  // namespace Brumbold::Ui
