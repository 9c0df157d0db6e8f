#pragma once

namespace engine {

// Fast is for games on machines without a graphics card: a softer world with
// jagged edges and coarser shadows and shapes, in half the time.
enum class PictureQuality { Fine, Fast };

// What suits the driver, for pictures that must follow each other quickly. Needs a current context.
PictureQuality GetQuickestQuality();

}  // namespace engine
