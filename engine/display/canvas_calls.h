#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/maths/geometry.h"
#include "engine/pictures/material.h"

namespace engine {

// The calls that draw one canvas. A graphic joins the call of an earlier one that looks alike,
// unless it lies on something that was drawn in between.
class CanvasCalls {
 public:
  enum class Stencil {
    // Only where all masks around are.
    Inside,
    // The same, and the shape becomes the next mask.
    Open,
    // The same shape is no mask any more.
    Close
  };

  // What has to be alike for two graphics to share a call.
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
    // Numbers of graphics, one leading to the next.
    std::size_t firstGraphic = 0;
    std::size_t lastGraphic = 0;
  };

  void Clear();
  // In the order of drawing. The indices are those of the graphic's triangles, the bounds lie in
  // the canvas.
  void Add(const Look& look, const Rectangle& bounds, std::span<const std::uint32_t> indices,
           std::uint32_t firstVertex);
  // Ends the masks at this depth and deeper ones.
  void CloseMasks(int depth);
  // Once all are added.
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
  bool IsTouched(const Call& call, const Rectangle& bounds) const;

  // Kept, so that a frame needs no new memory.
  std::vector<Call> calls_;
  std::vector<Call> openMasks_;
  std::vector<Graphic> graphics_;
  std::vector<std::uint32_t> indices_;
  std::vector<std::uint32_t> arranged_;
};

}  // namespace engine
