#pragma once

#include "framework/ui/data/ui_populator.h"

namespace Brumbold::Ui {

// Base class for populators (components that show a node's data) whose node is a TNode. Each
// subclass must register the member node_ in its own Describe, because the member has a different
// name in the data files of each subclass.
template <typename TNode, typename TBase = UiPopulator>
class BoundPopulator : public TBase {
 public:
  ENGINE_BASES(BoundPopulator, TBase);

  engine::Ref<UiDataStorageNode> GetNode() const override { return node_; }
  void Register(const engine::Ref<UiDataStorageNode>& node) override {
    node_ = TBase::template CastNode<TNode>(node);
  }

 protected:
  engine::Ref<TNode> node_;
};

}  // namespace Brumbold::Ui
