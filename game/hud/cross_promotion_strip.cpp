/*
 * Takes one promotion at a time through loading, unfolding and being open, driven by events from
 * the video player and the layout element. Show hands over the video, OnVideoReady unfolds the
 * strip, and OnResized reports that it is open. Hide folds it again. Each promotion finishes in
 * End, which makes the strip free for the next Show.
 */
#include "game/hud/cross_promotion_strip.h"

#include <memory>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/system_screens.h"
#include "framework/persistence/files/cache_url.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/layout/layout_nodes.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_video_player.h"
#include "game/hud/main_menu_panel.h"
#include "game/nodes/main_menu_nodes.h"

namespace Game {

CrossPromotionStrip::CrossPromotionStrip(MainMenuPanel& panel) : panel_(panel) {
}

void CrossPromotionStrip::Show(const engine::Ref<engine::VideoClip>& clip,
                               const Brumbold::Cache::CacheUrl& video, const std::string& storeLink,
                               std::function<void()> onShown, std::function<void()> onClicked) {
  // This check comes first, so a call without any video throws even while another promotion is
  // running.
  if (!clip && video.IsEmpty()) {
    throw engine::ArgumentError("Clip or clipUrl must be provided");
  }
  if (IsAssigned()) {
    return;
  }
  stage_ = Stage::Loading;
  storeLink_ = storeLink;
  onShown_ = std::move(onShown);
  onClicked_ = std::move(onClicked);
  const auto player = panel_.GetData()->crossPromotionVideoPlayer;
  // Subscribes before the player gets its video, so that a video that is ready at once isn't
  // missed.
  ready_ = player->VideoClipIsReady().Subscribe([this] { OnVideoReady(); });
  if (clip) {
    player->videoClip.SetValue(clip);
  } else {
    player->cacheUrl.SetValue(std::make_shared<Brumbold::Cache::CacheUrl>(video));
  }
}

void CrossPromotionStrip::OnVideoReady() {
  // A further ready event must not set an open strip back to Expanding.
  ready_.End();
  stage_ = Stage::Expanding;
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  resized_ = data.crossPromotionLayoutElement->ElementHasResized().Subscribe(
      [this](bool expanded) { OnResized(expanded); });
  pressed_ = data.crossPromotionButton->PressedAction().Subscribe([this] { OnPressed(); });
  SetExpanded(true);
}

void CrossPromotionStrip::OnResized(bool expanded) {
  // The stage check lets onShown run once per promotion, even if the element reports the open size
  // again.
  if (expanded && stage_ == Stage::Expanding) {
    stage_ = Stage::Expanded;
    if (onShown_) {
      onShown_();
    }
  } else if (!expanded && !IsExpanded()) {
    // The strip has closed, and no other promotion is opening it again.
    End();
  }
}

void CrossPromotionStrip::OnPressed() const {
  // The link comes from a server, so open nothing but web pages and store pages.
  for (const char* scheme : {"https://", "http://", "market://"}) {
    if (storeLink_.starts_with(scheme)) {
      engine::GetService<engine::SystemScreens>().OpenAddress(storeLink_);
      break;
    }
  }
  // The tap is reported even if the link matched no scheme and nothing was opened.
  if (onClicked_) {
    onClicked_();
  }
}

void CrossPromotionStrip::Hide() {
  SetExpanded(false);
  // Only call End now if the strip isn't fully open yet. Otherwise, OnResized calls it when the
  // strip has closed.
  if (stage_ == Stage::Loading || stage_ == Stage::Expanding) {
    // End runs before the event, so a handler finds the strip idle and can call Show right away.
    End();
    hasAborted_.Raise();
  }
}

bool CrossPromotionStrip::IsExpanded() const {
  return panel_.GetData()->crossPromotionLayoutElement->expanded.GetValue();
}

void CrossPromotionStrip::SetExpanded(bool expanded) {
  panel_.GetData()->crossPromotionLayoutElement->expanded.SetValue(expanded);
}

void CrossPromotionStrip::End() {
  ready_.End();
  resized_.End();
  pressed_.End();
  // Show fills just one of the two sources and doesn't record which, so both are cleared.
  panel_.GetData()->crossPromotionVideoPlayer->videoClip.Unset();
  panel_.GetData()->crossPromotionVideoPlayer->cacheUrl.Unset();
  stage_ = Stage::Idle;
}

}  // namespace Game
