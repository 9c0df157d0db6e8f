#pragma once

namespace Game {

class EconomyHost;
class IMainScreen;
class Sessions;

// Decides when to ask the player for a review, or to join the game's Discord. Asks for a review at
// most once a day.
class SocialPrompts {
 public:
  SocialPrompts(EconomyHost& host, const Sessions& sessions) : host_(host), sessions_(sessions) {}
  SocialPrompts(const SocialPrompts&) = delete;
  SocialPrompts& operator=(const SocialPrompts&) = delete;

  // To be called after a purchase. Never asks on the first day. If there is no screen or another
  // popup is open, the next purchase tries again.
  void AskAfterPurchase(IMainScreen* screen);
  // For the debug menu. Asks the player to join the game's Discord or, if that isn't possible, for
  // a review.
  void ShowSocialDialog(IMainScreen* screen);

  // Whether the player has ever seen the popup that welcomes them back after an absence.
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
