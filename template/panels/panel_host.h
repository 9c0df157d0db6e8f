#pragma once

#include "engine/base/event.h"

namespace Template {

// The functions of a game manager that its panels use.
class IPanelHost {
 public:
  virtual bool IsBannerVisible() const = 0;
  virtual engine::Event<bool>& BannerVisibilityHasChanged() = 0;
  virtual bool IsShowingSimulatedAdverts() const = 0;

  // The player's privacy choices. They are stored at once, and take effect when UpdateGdpr or
  // UpdateCcpa is called.
  virtual bool IsGdprApplicable() const = 0;
  virtual bool IsCcpaApplicable() const = 0;
  virtual bool HasAcceptedGdprAnalytics() = 0;
  virtual void SetAcceptedGdprAnalytics(bool accepted) = 0;
  virtual bool IsGdprAgeConfirmed() = 0;
  virtual void SetGdprAgeConfirmed(bool confirmed) = 0;
  virtual bool HasAcceptedGdprAds() = 0;
  virtual void SetAcceptedGdprAds(bool accepted) = 0;
  virtual bool HasCompletedGdpr() = 0;
  virtual void SetCompletedGdpr(bool completed) = 0;
  virtual bool IsCcpaDoNotSell() = 0;
  virtual void SetCcpaDoNotSell(bool doNotSell) = 0;
  virtual void UpdateGdpr() = 0;
  virtual void UpdateCcpa() = 0;

 protected:
  ~IPanelHost() = default;
};

}  // namespace Template
