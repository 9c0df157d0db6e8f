#pragma once

// Implemented by managers that can take touches away from the game world. The touch manager asks
// all of them.
class IInputHandlerManager {
 public:
  virtual ~IInputHandlerManager() = default;

  virtual bool IsHandlingInput() = 0;
  // `pointerId` is the touch's finger ID.
  virtual bool IsHandlingInput(int pointerId) = 0;
};
