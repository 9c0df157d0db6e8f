#pragma once

namespace engine {

// Fast is for machines without a graphics card. Drawing takes half the time, but the world looks
// softer, with jagged edges and coarser shadows and shapes.
enum class PictureQuality { Fine, Fast };

// Returns Fast if the driver renders in software, otherwise Fine. Needs a current graphics context.
PictureQuality ChooseQualityForDriver();

}  // namespace engine
