/*
 * Checks how controllers report that they are initialised and how a group reports once all its
 * controllers are. SetInitialised only requests the report, which follows in the next frame, first
 * to the controller's own OnInitialised and then to its listeners, so the tests run frames between
 * a call and its result. A group needs one more frame after the last of its controllers. A reset
 * or a revocation before that frame cancels a controller's pending report.
 */
#include "framework/kernel/controller.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/type/type_builder.h"
#include "framework/collections/reference_count.h"
#include "framework/kernel/controller_group.h"
#include "tests/framework/manager_fixture.h"

namespace controller_test {

using namespace Brumbold::Pattern;

// Each number makes a class of its own, because a group can contain only one controller per class.
template <int number>
class Loader final : public BaseNotificationController<> {
 public:
  ENGINE_BASES(Loader, BaseNotificationController<>);

  using BaseNotificationController::SetInitialised;
  void OnInitialised() override { ++completions; }

  int completions = 0;
};

class ControllerTest : public tests::ManagerFixture {
 protected:
  ControllerTest() {
    StartScene<>();
    loader_ = CreateLoader<1>();
    loader_->OnInitialisationComplete().Add([this](IController&) { ++completionEvents_; });
  }

  template <int number>
  engine::Ref<Loader<number>> CreateLoader() {
    // The template keyword is needed because Loader<number> depends on the template parameter.
    return Loader<number>::template Create<Loader<number>>(initialiser_);
  }

  engine::Ref<Loader<1>> loader_;
  // The number of OnInitialisationComplete events of loader_.
  int completionEvents_ = 0;
};

TEST_F(ControllerTest, ReportsItsInitialisationOnceInTheNextFrame) {
  loader_->SetInitialised(true);
  loader_->SetInitialised(true);
  EXPECT_FALSE(loader_->IsInitialised()) << "The controller must wait for the next frame.";
  RunFrames(1);
  EXPECT_TRUE(loader_->IsInitialised());
  EXPECT_EQ(completionEvents_, 1);
  RunFrames(1);
  EXPECT_EQ(completionEvents_, 1)
      << "The second call of SetInitialised must not cause another report.";
}

TEST_F(ControllerTest, CallsItsOwnHookBeforeTheListeners) {
  int completionsBeforeListener = 0;
  // The listener reads the counter of the hook: 1 means that the hook ran first, 0 would mean the
  // reverse order.
  loader_->OnInitialisationComplete().Add(
      [&](IController&) { completionsBeforeListener = loader_->completions; });
  loader_->SetInitialised(true);
  RunFrames(1);
  EXPECT_EQ(completionsBeforeListener, 1);
}

TEST_F(ControllerTest, DoesNotReportAnInitialisationThatWasRevoked) {
  loader_->SetInitialised(true);
  loader_->SetInitialised(false);
  // Runs a second frame as well, to catch a report that comes late.
  RunFrames(2);
  EXPECT_FALSE(loader_->IsInitialised());
  EXPECT_EQ(completionEvents_, 0);
}

TEST_F(ControllerTest, CanBeInitialisedAgainAfterAReset) {
  loader_->SetInitialised(true);
  RunFrames(1);
  EXPECT_EQ(completionEvents_, 1);
  loader_->Reset();
  EXPECT_FALSE(loader_->IsInitialised());

  // The controller reports in the next frame, so this reset prevents the report.
  loader_->SetInitialised(true);
  loader_->Reset();

  loader_->SetInitialised(true);
  RunFrames(2);
  EXPECT_TRUE(loader_->IsInitialised());
  // One report came before the first reset and one from the last request; the request in between
  // was cancelled. The listener was added only once, so listeners also survive a reset.
  EXPECT_EQ(completionEvents_, 2);
}

TEST_F(ControllerTest, AListenerMayDisposeTheController) {
  // Disposes the controller while it is still reporting. Its hook has already run by then, so
  // completions is 1 afterwards.
  loader_->OnInitialisationComplete().Add([](IController& controller) { controller.Dispose(); });
  loader_->SetInitialised(true);
  RunFrames(1);
  EXPECT_FALSE(loader_->IsInitialised());
  EXPECT_EQ(loader_->completions, 1);
  EXPECT_THROW(loader_->SetInitialised(true), engine::InvalidOperationError);
}

// A group with two controllers.
class ControllerGroupTest : public ControllerTest {
 protected:
  ControllerGroupTest() {
    group_->RegisterController(first_);
    group_->RegisterController(second_);
  }

  // Runs enough frames for the controller and then for the group to report.
  template <typename TController>
  void Initialise(const TController& controller) {
    controller->SetInitialised(true);
    // One frame is for the controller, one for the group, and one more would show an unwanted
    // second report.
    RunFrames(3);
  }

  int groupReports_ = 0;
  const engine::Ref<ControllerGroup> group_ = ControllerGroup::Create([this] { ++groupReports_; });
  // The constructor of the base class has already run, so loader_ is set when this member is
  // initialised.
  const engine::Ref<Loader<1>> first_ = loader_;
  const engine::Ref<Loader<2>> second_ = CreateLoader<2>();
};

TEST_F(ControllerGroupTest, ReportsOnceAllControllersAreInitialised) {
  Initialise(first_);
  EXPECT_FALSE(group_->AllControllersInitialised());
  Initialise(second_);
  EXPECT_TRUE(group_->AllControllersInitialised());
  EXPECT_EQ(groupReports_, 1);
}

TEST_F(ControllerGroupTest, WaitsForAControllerThatIsRegisteredJustBeforeTheReport) {
  first_->SetInitialised(true);
  second_->SetInitialised(true);
  // In this frame, both controllers report to the group. The group would report in the next one.
  RunFrames(1);
  // Registered between the reports of the controllers and that of the group, so the group's
  // report, already due, has to be held back.
  const engine::Ref<Loader<3>> late = CreateLoader<3>();
  group_->RegisterController(late);
  RunFrames(3);
  EXPECT_EQ(groupReports_, 0) << "The new controller isn't initialised yet.";
  Initialise(late);
  EXPECT_EQ(groupReports_, 1);
}

TEST_F(ControllerGroupTest, ReportsAgainAfterAReset) {
  Initialise(first_);
  Initialise(second_);
  group_->Reset();
  EXPECT_FALSE(group_->AllControllersInitialised());
  Initialise(first_);
  // The reset also covers second_, so initialising first_ alone isn't enough.
  EXPECT_FALSE(group_->AllControllersInitialised());
  Initialise(second_);
  EXPECT_TRUE(group_->AllControllersInitialised());
  EXPECT_EQ(groupReports_, 2);
}

TEST_F(ControllerGroupTest, RefusesASecondControllerOfTheSameClass) {
  // The new object is refused although it isn't second_ itself, because the class is what counts.
  EXPECT_THROW(group_->RegisterController(CreateLoader<2>()), engine::DuplicateKeyError);
}

TEST_F(ControllerGroupTest, RegistersOnlyBeforeAndUnregistersOnlyAfterTheInitialisation) {
  EXPECT_THROW(group_->UnregisterController(first_), engine::InvalidOperationError);
  Initialise(first_);
  Initialise(second_);
  EXPECT_THROW(group_->RegisterController(CreateLoader<3>()), engine::InvalidOperationError);
  EXPECT_NO_THROW(group_->UnregisterController(first_));
}

TEST_F(ControllerGroupTest, VisitsItsControllersInOrder) {
  std::vector<IController*> visited;
  group_->ForeachController<IController>(
      [&visited](IController& controller) { visited.push_back(&controller); });
  // Compares addresses, so the visit must yield these very objects in the order of their
  // registration.
  EXPECT_EQ(visited, (std::vector<IController*>{&*first_, &*second_}));
}

TEST_F(ControllerGroupTest, RefusesToVisitControllersOfAnotherClass) {
  // One controller of the group is a Loader<2>, and the visit must throw instead of skipping it.
  EXPECT_THROW(group_->ForeachController<Loader<1>>([](Loader<1>&) {}), engine::InvalidCastError);
}

TEST_F(ControllerGroupTest, DisposesOnlyRegisteredControllers) {
  Initialise(first_);
  Initialise(second_);
  group_->UnregisterController(first_);
  group_->Dispose();
  // A disposed controller is no longer initialised.
  EXPECT_TRUE(first_->IsInitialised());
  EXPECT_FALSE(second_->IsInitialised());
}

TEST(ReferenceCount, RefusesAnExtraRelease) {
  ReferenceCount<std::string> count("data");
  count.Acquire();
  count.Acquire();
  count.Release();
  count.Release();
  EXPECT_EQ(count.GetReferenceCount(), 0);
  // Two acquisitions allow two releases. The third is refused and leaves the data readable.
  EXPECT_THROW(count.Release(), engine::InvalidOperationError);
  EXPECT_EQ(count.GetData(), "data");
}

}  // namespace controller_test
