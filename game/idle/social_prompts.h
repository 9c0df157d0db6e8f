#pragma once

namespace Game {

class EconomyHost;
class IMainScreen;
class Sessions;

// Decides when to ask the player for a review, or to join the others who play. Never on the first
// day, and each review question only once a day.
class SocialPrompts {
 public:
  SocialPrompts(EconomyHost& host, const Sessions& sessions) : host_(host), sessions_(sessions) {}
  SocialPrompts(const SocialPrompts&) = delete;
  SocialPrompts& operator=(const SocialPrompts&) = delete;

  // The player has just bought something. Nothing happens without a screen, or while it shows
  // another popup; the next purchase tries again.
  void AskAfterPurchase(IMainScreen* screen);
  // Asks whatever day it is.
  void ShowSocialDialog(IMainScreen* screen);

  // Whether the popup that welcomes the player back was ever offered.
  bool HasBeenOffline() const;
  void SetHasBeenOffline(bool hasBeenOffline);
  bool HasSeenJoinDiscord() const;
  void SetSeenJoinDiscord(bool seen);
  int GetReviewLastSeenDay() const;
  void SetReviewLastSeenDay(int day);

 private:
  bool MayAskToJoin(const IMainScreen* screen) const;
  void AskToJoin(IMainScreen* screen);
  void AskForReview(IMainScreen* screen);

  EconomyHost& host_;
  const Sessions& sessions_;
};

}  // namespace Game
