#include "engine/display/canvas_draw_calls.h"

namespace engine {

void CanvasDrawCalls::Clear() {
  calls_.clear();
  openMasks_.clear();
  graphics_.clear();
  indices_.clear();
}

void CanvasDrawCalls::Add(const Look& look, const Rectangle& bounds,
                          std::span<const std::uint32_t> indices, std::uint32_t firstVertex) {
  const std::size_t number = graphics_.size();
  Graphic& graphic = graphics_.emplace_back();
  graphic.bounds = bounds;
  graphic.firstIndex = indices_.size();
  graphic.indexCount = indices.size();
  for (const std::uint32_t index : indices) {
    indices_.push_back(index + firstVertex);
  }
  if (Call* const earlier = FindCall(look, bounds)) {
    // Append the graphic to the linked list of this call's graphics.
    graphics_[earlier->lastGraphic].next = number;
    earlier->lastGraphic = number;
    return;
  }
  Call& call = calls_.emplace_back();
  call.look = look;
  call.firstGraphic = number;
  call.lastGraphic = number;
  if (look.stencil == Stencil::Open) {
    // CloseMasks draws the same shape again.
    openMasks_.push_back(call);
  }
}

CanvasDrawCalls::Call* CanvasDrawCalls::FindCall(const Look& look, const Rectangle& bounds) {
  // A mask always needs its own call.
  if (look.stencil != Stencil::Inside) {
    return nullptr;
  }
  // Search backwards. Joining a call means that the graphic is drawn before all later calls.
  for (std::size_t number = calls_.size(); number-- > 0;) {
    Call& call = calls_[number];
    if (call.look == look) {
      return &call;
    }
    // Don't draw the graphic before this call if that would change the result.
    if (call.look.stencil != Stencil::Inside || OverlapsGraphics(call, bounds)) {
      return nullptr;
    }
  }
  return nullptr;
}

bool CanvasDrawCalls::OverlapsGraphics(const Call& call, const Rectangle& bounds) const {
  for (std::size_t number = call.firstGraphic;; number = graphics_[number].next) {
    if (graphics_[number].bounds.Overlaps(bounds)) {
      return true;
    }
    if (number == call.lastGraphic) {
      return false;
    }
  }
}

void CanvasDrawCalls::CloseMasks(int depth) {
  while (!openMasks_.empty() && openMasks_.back().look.maskDepth >= depth) {
    // Draw the mask's shape again, but invisibly, to remove it from the stencil buffer.
    Call& call = calls_.emplace_back(openMasks_.back());
    call.look.stencil = Stencil::Close;
    call.look.isSeen = false;
    openMasks_.pop_back();
  }
}

void CanvasDrawCalls::Arrange() {
  arranged_.clear();
  // Put the indices of each call's graphics next to each other, because a call can only draw a
  // contiguous range.
  for (Call& call : calls_) {
    call.firstIndex = arranged_.size();
    for (std::size_t number = call.firstGraphic;; number = graphics_[number].next) {
      const Graphic& graphic = graphics_[number];
      const auto first = indices_.begin() + static_cast<std::ptrdiff_t>(graphic.firstIndex);
      arranged_.insert(arranged_.end(), first,
                       first + static_cast<std::ptrdiff_t>(graphic.indexCount));
      if (number == call.lastGraphic) {
        break;
      }
    }
    call.indexCount = arranged_.size() - call.firstIndex;
  }
}

}  // namespace engine
