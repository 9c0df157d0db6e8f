#pragma once

namespace Brumbold {

// The functions that the initialiser of a game scene provides for the framework's managers.
class ITemplateServices {
 public:
  virtual ~ITemplateServices() = default;

  // True in the first main scene of the first session on this device.
  virtual bool IsFirstSession() const = 0;
  // Ends the session and starts the first scene again. The save manager survives this.
  virtual void Restart() = 0;
};

}  // namespace Brumbold
