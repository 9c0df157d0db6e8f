#pragma once

// A manager that takes touches away from the game world. The touch manager asks all that there are.
class IInputHandlerManager {
 public:
  virtual ~IInputHandlerManager() = default;

  virtual bool IsHandlingInput() = 0;
  // The pointer of a touch is its finger id.
  virtual bool IsHandlingInput(int pointerId) = 0;
};
