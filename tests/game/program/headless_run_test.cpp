#include "game/program/headless_run.h"

#include <gtest/gtest.h>
#include <signal.h>

#include "engine/platform/preference_store.h"
#include "engine/scene/component.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "tests/application_fixture.h"

namespace Game {
namespace HeadlessRunTests {

// Raises the given signal, and saves its number when the application quits.
class SignalRaiser final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SignalRaiser>& type) {
    type.Base<engine::Component>();
    ENGINE_MEMBERS(SignalRaiser, signal_);
  }
  void OnFrame() override { raise(signal_); }
  void OnApplicationQuit() override {
    engine::GetService<engine::PreferenceStore>().SetInt("money", signal_);
  }

 private:
  int signal_ = 0;
};
ENGINE_REGISTER_TYPE(SignalRaiser);

class HeadlessRunTest : public tests::ApplicationFixture {
 protected:
  void Run() {
    Options options;
    options.speed = 1000;
    RunHeadless(application_, options, endSignals_);
  }
  static long long CountFrames() { return engine::GetService<engine::FrameTime>().frameCount; }

  // Restores the default handling first, because the tests may have been started with ignored
  // signals, as nohup does.
  static engine::TerminationSignals HandleAll() {
    for (const int number : {SIGTERM, SIGINT, SIGHUP}) {
      signal(number, SIG_DFL);
    }
    return engine::TerminationSignals();
  }

  const engine::TerminationSignals endSignals_ = HandleAll();
};

class SignalledRunTest : public HeadlessRunTest, public testing::WithParamInterface<int> {};

TEST_P(SignalledRunTest, SavesTheGameBeforeASignalEndsIt) {
  // This component raises the signal in the first frame. When the game quits, it saves the signal's
  // number as "money".
  WriteData("scenes/First.json", R"({ "objects": [ { "name": "Player", "components": [
      { "type": "SignalRaiser", "signal": )" +
                                     std::to_string(GetParam()) + " } ] } ] }");
  Run();
  EXPECT_EQ(CountFrames(), 1) << "The run must end after the frame in which the signal came.";
  EXPECT_EQ(engine::PreferenceStore().GetInt("money"), GetParam());
}
INSTANTIATE_TEST_SUITE_P(Signals, SignalledRunTest, testing::Values(SIGTERM, SIGINT, SIGHUP));

}  // namespace HeadlessRunTests
}  // namespace Game
