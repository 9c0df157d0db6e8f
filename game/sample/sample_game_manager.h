/*
 * Declares the game manager that keeps coins and the sound switch in the save document, and
 * answers the template's questions about adverts and reminders with fixed rules.
 */
#pragma once

#include "template/game/basic_template_game_manager.h"

namespace Game::Sample {

// A game of one number: coins, which come with adverts.
class SampleGameManager final : public Template::BasicTemplateGameManager {
 public:
  ENGINE_BASES(SampleGameManager, Template::BasicTemplateGameManager);

  int GetCoins();
  // Saves before it returns, so a caller can show GetCoins() right afterwards.
  void AddCoins(int count);

  std::string GetGameManagerKey() const override { return "SampleGameManager"; }
  float GetMaximumAdvertWaitTime() const override { return 1; }
  bool IsShowingReminderNotifications() const override { return true; }
  bool IsAdvertRequestAllowed(AdType type) const override { return type != AdType::Banner; }
  bool IsSoundEnabled() const override;
  void SetSoundEnabled(bool enabled) override;

  void SetupScene(const SceneReference& scene) override;
};

}  // namespace Game::Sample
