#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/maths/geometry.h"
#include "engine/pictures/material.h"

namespace engine {

// Groups the graphics of one canvas into few draw calls. A graphic joins an earlier draw call with
// the same look, unless it overlaps something that is drawn in between.
class CanvasDrawCalls {
 public:
  enum class Stencil {
    // Draws only inside all open masks.
    Inside,
    // Draws inside all open masks, and makes the graphic's shape a new mask for the graphics that
    // follow.
    Open,
    // Ends a mask: draws its shape again to remove it from the stencil buffer.
    Close
  };

  // Graphics can share a draw call only if all of these are equal.
  struct Look {
    Ref<Material> material;
    Ref<Texture> texture;
    Ref<Texture> alphaTexture;
    bool isClipped = false;
    Rectangle clip;
    int maskDepth = 0;
    Stencil stencil = Stencil::Inside;
    bool isSeen = true;

    bool operator==(const Look&) const = default;
  };

  struct Call {
    Look look;
    std::size_t firstIndex = 0;
    std::size_t indexCount = 0;

   private:
    friend class CanvasDrawCalls;
    // The first and last graphic of this draw call, as indices into graphics_. Graphic::next links
    // the graphics between them.
    std::size_t firstGraphic = 0;
    std::size_t lastGraphic = 0;
  };

  void Clear();
  // Adds the next graphic in drawing order. `bounds` is its area on the canvas. `indices` refer to
  // the graphic's own vertices. Adding `firstVertex` turns them into indices for the whole canvas.
  void Add(const Look& look, const Rectangle& bounds, std::span<const std::uint32_t> indices,
           std::uint32_t firstVertex);
  // Closes all open masks whose nesting depth is at least `depth`.
  void CloseMasks(int depth);
  // Puts the indices of each draw call next to each other, because a call can only draw a
  // contiguous range. Call this after adding all graphics.
  void Arrange();

  std::span<const Call> GetCalls() const { return calls_; }
  std::span<const std::uint32_t> GetIndices() const { return arranged_; }

 private:
  struct Graphic {
    Rectangle bounds;
    std::size_t firstIndex = 0;
    std::size_t indexCount = 0;
    // The next graphic of the same draw call. Unused in the last one.
    std::size_t next = 0;
  };

  // Returns the draw call that a graphic can join, or null if it needs a new one.
  Call* FindCall(const Look& look, const Rectangle& bounds);
  bool OverlapsGraphics(const Call& call, const Rectangle& bounds) const;

  // Kept between frames to avoid allocations.
  std::vector<Call> calls_;
  std::vector<Call> openMasks_;
  std::vector<Graphic> graphics_;
  // The indices of all graphics in the order in which they were added, and in the order of the draw
  // calls.
  std::vector<std::uint32_t> indices_;
  std::vector<std::uint32_t> arranged_;
};

}  // namespace engine
