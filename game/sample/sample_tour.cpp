/*
 * Plays a scripted walk through the framework and prints each step with the frame time. Once the
 * scene's assets are loaded, Run goes through texts, a file, a download and touches as one
 * coroutine, which waits wherever a result comes later. Touches don't report to the script: the
 * listeners from OnRegister print them while it waits. A first Run ends with a restart; the next
 * is told apart by rounds_ and asks the application to quit.
 */
#include "game/sample/sample_tour.h"

#include <cstdio>

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/http_client.h"
#include "engine/platform/input.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/notification_manager.h"
#include "framework/kernel/scene_initialiser.h"
#include "framework/persistence/assets/asset_manager.h"
#include "framework/persistence/files/cache_manager.h"
#include "framework/persistence/files/cache_url.h"
#include "framework/persistence/files/file_manager.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/template_services.h"
#include "framework/utilities/touch/touch_notifications.h"

namespace Game::Sample {

using Brumbold::Io::FileManager;
using Brumbold::Io::Path::SystemPath;
using engine::GetService;

namespace {

constexpr std::string_view visitsKey = "Sample_Visits";
const char* const trophyText = "One silver cup";

// Adds an s for every number but 1: "0 visits", "1 visit", "2 visits".
std::string Count(int number, const std::string& thing) {
  return std::to_string(number) + " " + thing + (number == 1 ? "" : "s");
}

// Queues a whole drag in advance: the finger goes down at start, moves eight times 0.02 s apart
// and lifts at the time of the last move, 0.16 s after start. If both ends are equal, the finger
// stays in place, which makes a tap.
void Drag(int fingerId, const glm::vec2& from, const glm::vec2& to, double start) {
  constexpr int steps = 8;
  engine::Input& input = GetService<engine::Input>();
  const auto queue = [&](engine::TouchAction action, float part, double time) {
    engine::TouchEvent event{fingerId, action, {}};
    // A straight line between the ends: from x 300 to 700, step 4 of 8 has part 0.5 and lands on x
    // 500.
    event.contact.position = from + (to - from) * part;
    input.Queue(event, time);
  };
  queue(engine::TouchAction::Down, 0, start);
  for (int step = 1; step <= steps; ++step) {
    // The cast has to come before the division: int division would give 0 for every step but the
    // last.
    queue(engine::TouchAction::Move, static_cast<float>(step) / steps, start + 0.02 * step);
  }
  queue(engine::TouchAction::Up, 1, start + 0.02 * steps);
}

}  // namespace

void SampleTour::OnRegister() {
  Manager::OnRegister();
  Listen<Brumbold::NotificationSingleTouchAndLift>(
      *this, [this](const Brumbold::NotificationSingleTouchAndLift&) { Say("  a tap"); });
  Listen<Brumbold::NotificationInputSwipe>(
      *this, [this](const Brumbold::NotificationInputSwipe& notification) {
        Say("  a swipe: " + engine::GetEnumerationName(notification.swipeData.GetSwipeDirection()));
      });
  Listen<Brumbold::NotificationInputZoom>(*this, [this](const Brumbold::NotificationInputZoom&) {
    // Two moving fingers can report a zoom many times, so the listener ends itself and the line is
    // printed once.
    StopListener<Brumbold::NotificationInputZoom>(*this);
    Say("  two fingers zoom");
  });
}

void SampleTour::OnDeactivate() {
  // The listeners and the routines work on this object, so they end before the base class
  // deactivates it.
  StopListener(*this);
  StopAllRoutines();
  Manager::OnDeactivate();
}

void SampleTour::OnLoadSceneAssets(
    const std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>& parentHandle) {
  using Brumbold::DataManagement::LocalisationDataStorage;
  // texts_ is set in the callback, not by the time LoadAsset returns. ShowTexts uses it without a
  // check, so the tour doesn't start here but in OnAssetLoadingComplete.
  GetInitialiser()
      ->GetManager<Brumbold::AssetManagement::AssetManager>()
      ->LoadAsset<engine::SceneObject>(
          "sample/storage",
          [this](const engine::Ref<engine::SceneObject>& storage) {
            texts_ = storage->GetComponent<LocalisationDataStorage>();
          },
          parentHandle);
}

void SampleTour::OnAssetLoadingComplete(
    const std::shared_ptr<Brumbold::SceneManagement::IScene>& scene) {
  Say("The scene \"" + scene->GetName() + "\" is ready, with " +
      Count(static_cast<int>(scene->GetRootSceneObjectList().size()), "root object") + ".");
  StartRoutine(Run());
}

engine::Routine SampleTour::Run() {
  const auto initialiser = GetInitialiser().As<Brumbold::Hierarchy::SceneInitialiser>();
  const engine::Ref<Brumbold::SaveGameManager> save = initialiser->GetSaveGameManager();
  // Only the first Run gets past this block. Without it, every round would end in another restart.
  if (++rounds_ > 1) {
    Say("Back after the restart. The save document knows of " +
        Count(save->GetInt(visitsKey, 0), "visit") + ".");
    GetService<engine::ApplicationFacts>().quitRequested = true;
    co_return;
  }
  // Written before the restart, so that the next round can read it back. With nothing stored, the
  // count goes from 0 to 1.
  save->SetInt(visitsKey, save->GetInt(visitsKey, 0) + 1);
  ShowTexts();
  // Each wait holds back the next step until this one is done, so their lines don't mix and the
  // restart comes last.
  co_await ShowFiles();
  co_await ShowDownload();
  co_await ShowTouches();
  Say("Restarting.");
  initialiser.As<Brumbold::ITemplateServices>()->Restart();
}

void SampleTour::ShowTexts() {
  // Translate answers in the language set last, so one key gives two texts. The storage is left in
  // French.
  for (const char* language : {"en-US", "fr-FR"}) {
    texts_->SetLanguage(language);
    Say(std::string(language) + ": " + texts_->Translate("loc_sample_welcome"));
  }
}

engine::Routine SampleTour::ShowFiles() {
  const engine::Ref<FileManager> files = GetInitialiser()->GetManager<FileManager>();
  const SystemPath path(
      (GetService<engine::ApplicationFacts>().persistentDataFolder / "Sample/trophies.txt")
          .string());
  // Shared with the callbacks, which may outlive this routine.
  const auto contents = std::make_shared<std::string>();
  const std::string text = trophyText;
  // The read starts in the callback of the write, so it can't overtake it and look for a file that
  // isn't there yet.
  files->WriteFile(path, FileManager::Bytes(text.begin(), text.end()), [files, path, contents] {
    files->ReadFile(path, [contents](const FileManager::Bytes& bytes) {
      contents->assign(bytes.begin(), bytes.end());
    });
  });
  // Text in contents is the sign that the read is done. This works because trophyText isn't empty;
  // an empty text would leave the routine waiting.
  co_await engine::Until([&contents] { return !contents->empty(); });
  Say("A file was written and read on the worker threads: " + *contents + ".");
}

engine::Routine SampleTour::ShowDownload() {
  const auto sayWhere = [this](const Brumbold::Cache::CacheUrl& cached) {
    Say("A download is in the cache: " + SystemPath::Manipulator::GetAsString(cached.GetPath()));
  };
  // A server inside the program gives the same answer to every request, so the download doesn't
  // depend on an outside host. It starts before the cache is checked, as the URL needs its
  // address.
  server_ = std::make_unique<engine::LoopbackServer>([](const std::string&) {
    return engine::LoopbackServer::Respond("200 OK", "the picture of a ball");
  });
  const Brumbold::Cache::CacheUrl url(server_->GetAddress() + "/ball.png", "Sample", "ball");
  if (url.IsComplete()) {
    sayWhere(url);
    co_return;
  }
  engine::HttpRequest request;
  request.address = url.GetUrl();
  // The body goes to the download path, which is separate from the path of the finished file, so a
  // partial download isn't taken for a complete one.
  request.downloadPath = SystemPath::Manipulator::GetAsString(url.GetDownloadPath());
  const std::shared_ptr<engine::HttpExchange> exchange =
      GetService<engine::HttpClient>().Send(request);
  // The result is null until the exchange is over, and it is dereferenced below.
  co_await engine::Until([&exchange] { return exchange->GetResult() != nullptr; });
  server_ = nullptr;
  const engine::HttpResult& result = *exchange->GetResult();
  // The order matters: a failed response must not be marked complete. If marking fails, that
  // counts as a failed download too.
  if (result.IsSuccessful() && url.MarkComplete()) {
    sayWhere(url);
  } else {
    Say("The download failed with status " + std::to_string(result.statusCode) + ". " +
        result.errorText);
  }
}

engine::Routine SampleTour::ShowTouches() {
  Say("Fingers on the screen:");
  // Three gestures on one timeline: a tap at 0 s, a swipe to the right at 0.5 s, and two fingers
  // that move apart from 1 s on. Their distance grows from about 141 to about 707.
  Drag(0, {500, 900}, {500, 900}, 0);
  Drag(0, {300, 900}, {700, 900}, 0.5);
  Drag(0, {500, 900}, {300, 700}, 1);
  Drag(1, {600, 1000}, {800, 1200}, 1);
  // The touches have only been queued so far. The last finger lifts at 1.16 s, so two seconds
  // leave time for the listeners to print before the restart.
  co_await engine::Seconds(2);
}

void SampleTour::Say(const std::string& text) const {
  std::printf("%6.2f s  %s\n", static_cast<double>(GetService<engine::FrameTime>().time),
              text.c_str());
  // Output to a file or a pipe is usually buffered; flushing makes each line appear at once.
  std::fflush(stdout);
}

ENGINE_REGISTER_TYPE(SampleTexts);

}  // namespace Game::Sample
