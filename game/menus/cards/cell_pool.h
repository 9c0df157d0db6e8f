#pragma once

#include <functional>
#include <vector>

#include "engine/assets/instantiate.h"

namespace Game {

// Creates as many cells as a list currently needs. Spare cells are hidden and reused, never
// destroyed.
template <typename Cell>
class CellPool {
 public:
  using CellReference = engine::Ref<Cell>;

  // Shows `count` cells, and calls `onCreated` (if given) for each new one.
  void SetCount(std::size_t count, const CellReference& prefab,
                const engine::Ref<engine::SceneObject>& parent,
                const std::function<void(Cell&)>& onCreated = nullptr) {
    while (cells_.size() < count) {
      const CellReference cell = engine::InstantiateAs<Cell>(prefab, parent);
      cells_.push_back(cell);
      if (onCreated) {
        onCreated(*cell);
      }
    }
    for (std::size_t index = 0; index < cells_.size(); ++index) {
      cells_[index]->GetSceneObject()->SetActive(index < count);
    }
  }

  // Returns one of the visible cells.
  Cell& operator[](std::size_t index) const { return *cells_[index]; }

 private:
  std::vector<CellReference> cells_;
};

}  // namespace Game
