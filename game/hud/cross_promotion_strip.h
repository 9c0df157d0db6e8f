#pragma once

#include <functional>
#include <string>

#include "engine/base/event.h"
#include "engine/world/video_clip.h"

namespace Brumbold::Cache {
class CacheUrl;
}

namespace Game {

class MainMenuPanel;

// A strip that unfolds to show a video of another game. A tap leads to that game's store page.
class CrossPromotionStrip {
 public:
  explicit CrossPromotionStrip(MainMenuPanel& panel);

  // Plays `clip`, or the video at the URL `video` if `clip` is null. Does nothing while another
  // promotion is shown. Calls onShown once the strip is fully open.
  void Show(const engine::Ref<engine::VideoClip>& clip, const Brumbold::Cache::CacheUrl& video,
            const std::string& storeLink, std::function<void()> onShown,
            std::function<void()> onClicked);
  void Hide();

  // Whether a promotion is being loaded or shown.
  bool IsAssigned() const { return stage_ != Stage::Idle; }
  // Whether the strip with the video is open or opening.
  bool IsExpanded() const;
  void SetExpanded(bool expanded);
  // Raised if Hide is called before the strip with the video was fully open. In this case, Show
  // doesn't call its `onShown` callback.
  engine::Event<>& HasAborted() { return hasAborted_; }

 private:
  enum class Stage { Idle, Loading, Expanding, Expanded };

  void OnVideoReady();
  void OnResized(bool expanded);
  void OnPressed() const;
  void End();

  MainMenuPanel& panel_;
  Stage stage_ = Stage::Idle;
  std::string storeLink_;
  std::function<void()> onShown_;
  std::function<void()> onClicked_;
  engine::Subscription ready_;
  engine::Subscription resized_;
  engine::Subscription pressed_;
  engine::EventSource<> hasAborted_;
};

}  // namespace Game
