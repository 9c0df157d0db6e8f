#pragma once

namespace Game {

class IdleGame;

// Actions of the debug menu that do more than set a value.
class DebugTools {
 public:
  explicit DebugTools(IdleGame& game) : game_(game) {}
  DebugTools(const DebugTools&) = delete;
  DebugTools& operator=(const DebugTools&) = delete;

  void SwitchSides();
  void SetGameSpeed(float speed);
  void SetCharacterDebug(bool enabled);
  void UpgradeAllBuildings();
  void UpgradeAllPlayers();
  void UnlockCamera();
  void ToggleCameraPitch();

 private:
  IdleGame& game_;
  bool showCamPitch_ = false;
};

}  // namespace Game
