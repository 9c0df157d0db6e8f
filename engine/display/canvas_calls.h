#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/maths/geometry.h"
#include "engine/pictures/material.h"

namespace engine {

// The draw calls of one canvas. A graphic joins the draw call of an earlier one that looks alike,
// unless it overlaps something that was drawn in between.
class CanvasCalls {
 public:
  enum class Stencil {
    // Draws only inside all open masks.
    Inside,
    // Draws inside all open masks, too, and makes the shape the next mask.
    Open,
    // Ends the mask that the same shape opened.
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
    friend class CanvasCalls;
    // Indices into graphics_: both ends of a list that is linked by Graphic::next.
    std::size_t firstGraphic = 0;
    std::size_t lastGraphic = 0;
  };

  void Clear();
  // Call this in drawing order. The bounds are in the canvas's space. The indices refer to the
  // graphic's own vertices, which start at firstVertex.
  void Add(const Look& look, const Rectangle& bounds, std::span<const std::uint32_t> indices,
           std::uint32_t firstVertex);
  // Closes all open masks of this depth or deeper.
  void CloseMasks(int depth);
  // Puts the indices of each call together. Call this after adding all graphics.
  void Arrange();

  std::span<const Call> GetCalls() const { return calls_; }
  std::span<const std::uint32_t> GetIndices() const { return arranged_; }

 private:
  struct Graphic {
    Rectangle bounds;
    std::size_t firstIndex = 0;
    std::size_t indexCount = 0;
    std::size_t next = 0;
  };

  Call* FindCall(const Look& look, const Rectangle& bounds);
  bool OverlapsGraphics(const Call& call, const Rectangle& bounds) const;

  // Kept between frames to avoid allocations.
  std::vector<Call> calls_;
  std::vector<Call> openMasks_;
  std::vector<Graphic> graphics_;
  std::vector<std::uint32_t> indices_;
  std::vector<std::uint32_t> arranged_;
};

}  // namespace engine
