#pragma once

// Implemented by managers that show a user interface. If such a manager handles a touch, the touch
// manager treats this touch as a touch of the UI instead of the game world.
class IInputHandlerManager {
 public:
  virtual ~IInputHandlerManager() = default;

  virtual bool IsHandlingInput() = 0;
  // `pointerId` is the touch's finger ID.
  virtual bool IsHandlingInput(int pointerId) = 0;
};
