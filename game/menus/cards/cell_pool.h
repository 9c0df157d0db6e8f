#pragma once

#include <vector>

#include "engine/assets/instantiate.h"

namespace Game {

// Cells of one kind below a parent, as many as a list needs at the moment. Those that are too many
// are hidden and come back later; none is ever destroyed.
template <typename Cell>
class CellPool {
 public:
  using CellReference = engine::Ref<Cell>;

  // Makes `count` cells visible, and calls the function for each that is new.
  template <typename Function>
  void SetCount(std::size_t count, const CellReference& prefab,
                const engine::Ref<engine::SceneObject>& parent, const Function& onCreated) {
    while (cells_.size() < count) {
      const CellReference cell = engine::InstantiateAs<Cell>(prefab, parent);
      cells_.push_back(cell);
      onCreated(*cell);
    }
    for (std::size_t index = 0; index < cells_.size(); ++index) {
      cells_[index]->GetSceneObject()->SetActive(index < count);
    }
    count_ = count;
  }

  std::size_t GetCount() const { return count_; }
  // Of the visible ones.
  Cell& operator[](std::size_t index) const { return *cells_[index]; }

 private:
  std::vector<CellReference> cells_;
  std::size_t count_ = 0;
};

}  // namespace Game
