/*
 * Registers the adjuster for a canvas scaler's match value.
 */
#include "framework/ui/data/adjust/canvas_scaler_adjuster.h"

namespace Brumbold::Ui::UiAdjust {

ENGINE_REGISTER_TYPE(UiAdjustCanvasScalerWidthHeightMatch);

}  // namespace Brumbold::Ui::UiAdjust
