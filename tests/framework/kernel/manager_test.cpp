/*
 * Checks the life cycle of managers and of the objects that belong to them, mainly across scene
 * changes. StartScene creates a scene with one initialiser and runs a frame, in which the
 * initialiser calls the test's function to acquire managers. Calling StartScene again is a scene
 * change: managers that the new scene acquires move over to it, and the others are shut down.
 * Managers derived from Recorder append their hooks to the global list steps, which tests clear
 * before the part they examine and then compare as a whole. Further tests cover notification
 * objects and the scene hierarchy.
 */
#include <functional>
#include <string>
#include <vector>

#include "engine/type/type_builder.h"
#include "framework/kernel/base_notification_object.h"
#include "framework/kernel/brumbold_root.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/managed_behaviour.h"
#include "framework/kernel/manager.h"
#include "framework/kernel/notification_manager.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace ManagerTests {

using Execution::UpdateState;
using Execution::UpdateType;
using Hierarchy::HierarchyHelper;

using Steps = std::vector<std::string>;

// The hooks that were called, such as "Bank register".
Steps steps;

// Records the calls of its hooks under the name of its class.
class Recorder : public Manager {
 public:
  ENGINE_BASES(Recorder, Manager);

  void OnInitialise() override { Record("initialise"); }
  void OnRegister() override { Record("register"); }
  // Records the hook before calling the base class, so that hooks called from within the base
  // class would appear after it, in the true order.
  void OnActivate(bool firstActivation) override {
    Record(firstActivation ? "activate first" : "activate");
    Manager::OnActivate(firstActivation);
  }
  void OnDeactivate() override {
    Record("deactivate");
    Manager::OnDeactivate();
  }
  void OnShutdown() override {
    Record("shutdown");
    Manager::OnShutdown();
  }
  void OnPause(bool paused) override { Record(paused ? "pause" : "resume"); }

 private:
  // GetType returns the class of the actual object, so a Bank records "Bank register" although the
  // hook is implemented here.
  void Record(const std::string& hook) const {
    steps.push_back(GetType().GetShortName() + " " + hook);
  }
};

class Bank : public Recorder {
 public:
  ENGINE_BASES(Bank, Recorder);
};

// Depends on Bank.
class Club : public Recorder {
 public:
  ENGINE_BASES(Club, Recorder);

  // Records its own step before it acquires the bank, which is why "Club initialise" comes before
  // "Bank initialise" in the expected steps.
  void OnInitialise() override {
    Recorder::OnInitialise();
    GetInitialiser()->AcquireManager<Bank>();
  }
};

// Acquires the managers that the test asks for.
class TestInitialiser : public Hierarchy::Initialiser {
 public:
  ENGINE_BASES(TestInitialiser, Initialiser);

  void OnInitialise() override {
    Initialiser::OnInitialise();
    acquire(*this);
  }
  void OnPause(bool paused) override {
    steps.push_back(paused ? "initialiser pause" : "initialiser resume");
  }
  // The marker is the text last passed to SetInitialisationMarker, so the step tells how far the
  // initialisation got.
  void OnInitialisationException(const std::exception_ptr&, const std::string& marker) override {
    steps.push_back("failed at " + marker);
  }

  // Must be set before the first frame of the scene, because OnInitialise calls it without a
  // check, and calling an empty function throws.
  std::function<void(TestInitialiser&)> acquire;
};

// For a scene that needs no managers, so that those of the previous scene are shut down.
void AcquireNothing(TestInitialiser&) {
}

void AcquireBank(TestInitialiser& initialiser) {
  initialiser.AcquireManager<Bank>();
}

void AcquireClub(TestInitialiser& initialiser) {
  initialiser.AcquireManager<Club>();
}

class ManagerTest : public tests::ApplicationFixture {
 protected:
  // The list is global and would otherwise still contain the steps of the previous test.
  ManagerTest() { steps.clear(); }

  // Switches to a new scene that contains only its initialiser, and runs one frame.
  engine::Ref<TestInitialiser> StartScene(std::function<void(TestInitialiser&)> acquire) {
    engine::Scenes& scenes = engine::GetService<engine::Scenes>();
    scenes.SetActive(scenes.CreateScene("Scene " + std::to_string(++sceneCount_)));
    const engine::Ref<TestInitialiser> initialiser =
        scenes.CreateObject("Initialiser")->AddComponent<TestInitialiser>();
    // This is early enough, because the initialiser doesn't run OnInitialise when it is added, but
    // in the frame below.
    initialiser->acquire = std::move(acquire);
    RunFrames(1);
    return initialiser;
  }

  // Numbers the scenes of a test from "Scene 1", so that the old and the new scene have different
  // names during a change.
  int sceneCount_ = 0;
};

TEST_F(ManagerTest, ActivatesTheDependenciesOfAManagerFirst) {
  const engine::Ref<TestInitialiser> initialiser = StartScene(AcquireClub);
  // Acquiring the bank initialises and registers it before AcquireManager returns to the club, so
  // the bank is registered first. Activation starts only after both are registered, and follows
  // the same order.
  EXPECT_EQ(steps, (Steps{"Club initialise", "Bank initialise", "Bank register", "Club register",
                          "Bank activate first", "Club activate first"}));
  EXPECT_EQ(initialiser->GetManager<Bank>()->GetSceneObject()->GetParent()->GetName(),
            "ManagerRoot");
}

TEST_F(ManagerTest, AcquiresAManagerOnlyWhileTheSceneInitialises) {
  const engine::Ref<TestInitialiser> initialiser = StartScene([](TestInitialiser& initialising) {
    const engine::Ref<Bank> bank = initialising.AcquireManager<Bank>();
    EXPECT_EQ(initialising.AcquireManager<Bank>(), bank) << "Acquired again, it must be the same.";
  });
  // StartScene has run the frame that initialises the scene, so it is too late to acquire even a
  // manager that the scene already has.
  EXPECT_THROW(initialiser->AcquireManager<Bank>(), engine::InvalidOperationError);
}

TEST_F(ManagerTest, ShutsDownUnneededManagersAfterTheSceneChange) {
  // The club depends on the bank, so the first scene has both managers.
  StartScene(AcquireClub);
  steps.clear();
  StartScene(AcquireBank);
  // Both managers are deactivated and paused with the old scene. The bank then joins the new one
  // without another "initialise", and its "activate" lacks "first". The club is shut down last,
  // after the bank has resumed.
  EXPECT_EQ(steps, (Steps{"Bank deactivate", "Bank pause", "Club deactivate", "Club pause",
                          "Bank register", "Bank activate", "Bank resume", "Club shutdown"}));
}

TEST_F(ManagerTest, KeepsOnlyTheManagersThatTheNextSceneAcquires) {
  // The club depends on the bank, so the first scene has both managers.
  const engine::Ref<TestInitialiser> first = StartScene(AcquireClub);
  const engine::Ref<Bank> bank = first->GetManager<Bank>();
  const engine::Ref<Club> club = first->GetManager<Club>();

  const engine::Ref<TestInitialiser> second = StartScene(AcquireBank);
  EXPECT_FALSE(first->IsActivated());
  EXPECT_TRUE(second->IsActivated());
  // The new scene must get the same object, not a new bank, and the bank must then refer to the
  // new initialiser.
  EXPECT_EQ(second->GetManager<Bank>(), bank);
  EXPECT_EQ(bank->GetInitialiser(), second);
  // The reference itself hasn't changed. It tests as false because the object it refers to is
  // gone.
  EXPECT_FALSE(club) << "The club must have been destroyed.";
  EXPECT_THROW(second->GetManager<Club>(), engine::KeyNotFoundError);
}

TEST_F(ManagerTest, ReportsEachPauseAndResumeOnce) {
  StartScene(AcquireBank);
  steps.clear();
  application_.SetPaused(true);
  application_.SetPaused(true);
  // The initialiser hears of a pause before the managers do.
  EXPECT_EQ(steps, (Steps{"initialiser pause", "Bank pause"}))
      << "The second call must not report another pause.";

  steps.clear();
  application_.SetPaused(false);
  EXPECT_EQ(steps, (Steps{"initialiser resume", "Bank resume"}));

  steps.clear();
  // The application is already paused when it quits, so this pause must remain the only one in the
  // list.
  application_.SetPaused(true);
  application_.Quit();
  EXPECT_EQ(steps, (Steps{"initialiser pause", "Bank pause"}))
      << "Quitting must not report another pause.";
}

TEST_F(ManagerTest, ReportsWhereInitialisationFailed) {
  const engine::Ref<TestInitialiser> initialiser = StartScene([](TestInitialiser& failing) {
    failing.SetInitialisationMarker("the bank");
    throw engine::InvalidOperationError("closed");
  });
  // The failure must reach the initialiser's hook and must also be reported as an exception, which
  // the last check of this test counts.
  EXPECT_EQ(steps, Steps{"failed at the bank"});
  EXPECT_FALSE(initialiser->IsActivated());
  EXPECT_EQ(TakeExceptions().size(), 1u);
}

// Throws from both hooks that run when a scene gives up a manager, and never calls the base class
// there.
class BrokenManager : public Manager {
 public:
  ENGINE_BASES(BrokenManager, Manager);

  void OnDeactivate() override { throw engine::FormatError("deactivate"); }
  void OnShutdown() override { throw engine::FormatError("shutdown"); }
};

TEST_F(ManagerTest, AFailingShutdownDoesNotAffectOtherManagers) {
  StartScene([](TestInitialiser& initialiser) {
    // Acquired before the bank, so that its failures could keep the bank's hooks from running if
    // they weren't contained.
    initialiser.AcquireManager<BrokenManager>();
    initialiser.AcquireManager<Bank>();
  });
  steps.clear();
  const engine::Ref<TestInitialiser> next = StartScene(AcquireNothing);
  EXPECT_TRUE(next->IsActivated());
  EXPECT_EQ(steps, (Steps{"Bank deactivate", "Bank pause", "Bank shutdown"}));
  EXPECT_EQ(TakeExceptions().size(), 2u) << "BrokenManager throws in OnDeactivate and OnShutdown.";
  // The manager must be destroyed although its shutdown failed.
  EXPECT_FALSE(engine::GetService<engine::Scenes>().FindComponent<BrokenManager>());
}

// Belongs to the bank, and counts its updates.
class Account : public ManagedObject<Bank> {
 public:
  // Returning Updating keeps the registration alive. The persistent account relies on this to be
  // updated again in the next scene.
  UpdateState OnUpdate() override {
    ++updates;
    return UpdateState::Updating;
  }
  int updates = 0;
};

// The counterpart of Account that is a component of a scene object, and so disappears together
// with its scene.
class Vault : public ManagedBehaviour<Bank> {
 public:
  ENGINE_BASES(Vault, ManagedBehaviour<Bank>);
};

class ManagedObjectTest : public ManagerTest {
 protected:
  // Creates an account that is updated once per frame.
  std::shared_ptr<Account> CreateAccount() {
    const std::shared_ptr<Account> account = bank_->CreateManagedObject<Account>();
    account->RegisterForUpdate(UpdateType::Update);
    return account;
  }

  // The base class is complete when this runs, so StartScene can already use sceneCount_. The
  // reference stays valid for as long as each following scene acquires the bank, too.
  const engine::Ref<Bank> bank_ = StartScene(AcquireBank)->GetManager<Bank>();
};

TEST_F(ManagedObjectTest, OnlyPersistentObjectsOutliveTheScene) {
  const std::shared_ptr<Account> ordinary = CreateAccount();
  const std::shared_ptr<Account> persistent = CreateAccount();
  bank_->PersistManagedObject(*persistent);
  const engine::Ref<Vault> vault = HierarchyHelper::CreateSceneObjectWithComponent<Vault>("Vault");
  bank_->RegisterManagedBehaviour(vault);
  RunFrames(1);
  EXPECT_EQ(ordinary->updates, 1);
  EXPECT_EQ(persistent->updates, 1);

  // The next scene needs the bank, too, so the bank survives. StartScene also runs a frame, in
  // which the persistent account gets its second update.
  StartScene(AcquireBank);
  EXPECT_FALSE(vault);
  EXPECT_FALSE(ordinary->GetManager());
  // The test's own pointer keeps the account alive after the bank has let go of it. Its count
  // stays at 1, because it is no longer updated.
  EXPECT_EQ(ordinary->updates, 1);
  EXPECT_EQ(persistent->GetManager(), bank_);
  EXPECT_EQ(persistent->updates, 2);
  // Of the two accounts, only the persistent one is still counted.
  EXPECT_EQ(bank_->GetManagedCount(), 1);
}

TEST_F(ManagedObjectTest, ListsPersistentObjectsLast) {
  const std::shared_ptr<Account> persistent = CreateAccount();
  const std::shared_ptr<Account> ordinary = CreateAccount();
  bank_->PersistManagedObject(*persistent);
  // Persisting an object again changes nothing.
  bank_->PersistManagedObject(*persistent);
  // The persistent account was created first but comes last, so the order isn't that of creation.
  // If the second call had added it again, it would appear twice.
  EXPECT_EQ(bank_->GetManagedObjects<Account>(),
            (std::vector<Account*>{ordinary.get(), persistent.get()}));
}

TEST_F(ManagedObjectTest, ReleasesAnObjectOnlyOnce) {
  const std::shared_ptr<Account> account = CreateAccount();
  // The manager keeps persistent objects in a list of their own, from which it must also remove
  // them.
  bank_->PersistManagedObject(*account);
  bank_->ReleaseManagedObject(*account);
  EXPECT_FALSE(account->GetManager());
  EXPECT_EQ(bank_->GetManagedCount(), 0);
  EXPECT_THROW(bank_->ReleaseManagedObject(*account), engine::InvalidOperationError);
}

TEST_F(ManagedObjectTest, RefusesASecondRegistrationForTheSameUpdate) {
  const std::shared_ptr<Account> account = CreateAccount();
  // CreateAccount has already registered the account for this type of update.
  EXPECT_THROW(account->RegisterForUpdate(UpdateType::Update), engine::DuplicateKeyError);
}

TEST_F(ManagedObjectTest, RefusesToRegisterAManagedObjectTwice) {
  const std::shared_ptr<Account> account = CreateAccount();
  // The manager keeps persistent objects in a list of their own, which it must also check.
  bank_->PersistManagedObject(*account);
  EXPECT_THROW(bank_->RegisterManagedObject(account), engine::InvalidOperationError);
  // The failed registration must not have changed anything.
  EXPECT_EQ(bank_->GetManagedCount(), 1);
  EXPECT_TRUE(account->IsRegisteredForUpdate(UpdateType::Update));
}

// Creates another managed object while it is being shut down. In the game, a cancelled load may
// start another load in the same way.
class AccountWithSuccessor : public Account {
 public:
  void OnShutdown() override {
    // Gets the bank before the base class shuts the account down, because an account that has been
    // released has no manager to ask.
    const engine::Ref<Bank> bank = GetManager();
    Account::OnShutdown();
    // This adds to the bank's objects while the bank is still shutting down others, so the bank
    // must cope with its list changing.
    successor = bank->CreateManagedObject<Account>();
    successor->RegisterForUpdate(UpdateType::Update);
  }
  std::shared_ptr<Account> successor;
};

TEST_F(ManagedObjectTest, ManagesObjectsCreatedDuringAShutdown) {
  const std::shared_ptr<AccountWithSuccessor> account =
      bank_->CreateManagedObject<AccountWithSuccessor>();
  // The scene change shuts down the account, but not the successor that it creates then.
  StartScene(AcquireBank);
  // The successor isn't persistent either. It survives only because it was created after the bank
  // had begun to shut down the old scene's objects.
  EXPECT_EQ(bank_->GetManagedObjects<Account>(), std::vector<Account*>{account->successor.get()});

  // The next scene doesn't need the bank, so the bank shuts down the successor, too.
  StartScene(AcquireNothing);
  // The test still holds the first account, which owns the successor, so both can be examined
  // after the bank is gone.
  EXPECT_FALSE(account->successor->GetManager());
  EXPECT_FALSE(account->successor->IsRegisteredForUpdate(UpdateType::Update));
}

class RunScored : public NotificationManagement::BaseNotification {};

// Counts the runs in an integer that belongs to its owner.
class Scoreboard : public EngineWrapper::BaseNotificationObject<int*> {
 public:
  ENGINE_BASES(Scoreboard, BaseNotificationObject<int*>);

  using BaseNotificationObject::Setup;
  // This overload would hide the Setup that takes no proxy if the using declaration above didn't
  // bring it back. RefusesASetupWithoutItsProxy calls that one.
  void Setup(const engine::Ref<Hierarchy::IInitialiser>& initialiser, int* score) override {
    BaseNotificationObject::Setup(initialiser, score);
    // Reads the proxy at each notification instead of capturing the pointer, so it uses whichever
    // integer the latest Setup passed.
    Listen<RunScored>(*this, [this](const RunScored&) { ++*GetProxy(); });
  }
};

class NotificationObjectTest : public ManagerTest {
 protected:
  void ScoreRun() { initialiser_->GetNotificationManager()->Trigger(RunScored()); }

  // The order of these members matters, because Create needs the initialiser and the address of
  // the score. If score_ came last, it would be initialised only after the scoreboard already had
  // its address.
  const engine::Ref<TestInitialiser> initialiser_ = StartScene(AcquireNothing);
  int score_ = 0;
  const engine::Ref<Scoreboard> scoreboard_ = Scoreboard::Create<Scoreboard>(initialiser_, &score_);
};

TEST_F(NotificationObjectTest, ListensUntilItIsReset) {
  ScoreRun();
  EXPECT_EQ(score_, 1);
  scoreboard_->Reset();
  ScoreRun();
  // The score stays at 1, because the run after the reset no longer reaches the scoreboard.
  EXPECT_EQ(score_, 1);

  scoreboard_->Setup(initialiser_, &score_);
  ScoreRun();
  EXPECT_EQ(score_, 2) << "After another Setup, it must listen again.";
}

TEST_F(NotificationObjectTest, ListensUntilItIsDisposed) {
  // Triggers through the scoreboard itself instead of the notification manager, and its own
  // listener must get the notification all the same.
  scoreboard_->Trigger(RunScored());
  EXPECT_EQ(score_, 1);
  scoreboard_->Dispose();
  ScoreRun();
  EXPECT_EQ(score_, 1);
}

TEST_F(NotificationObjectTest, RefusesASetupWithoutItsProxy) {
  // The scoreboard can't work without an integer to count in, so a Setup that passes none must
  // fail at once instead of at the first run.
  EXPECT_THROW(scoreboard_->Setup(initialiser_), engine::InvalidOperationError);
}

class HierarchyHelperTest : public tests::ApplicationFixture {
 protected:
  HierarchyHelperTest() { StartEmptyScene(); }
};

TEST_F(HierarchyHelperTest, RefusesASecondRootObject) {
  const engine::Ref<Hierarchy::BrumboldRoot> root = HierarchyHelper::GetBrumboldRoot();
  EXPECT_EQ(root->GetName(), "Brumbold");
  EXPECT_EQ(HierarchyHelper::GetBrumboldRoot(), root);

  // The error doesn't come out of AddComponent. It is reported, so the test has to collect it
  // afterwards.
  HierarchyHelper::CreateSceneObject("Second")->AddComponent<Hierarchy::BrumboldRoot>();
  EXPECT_EQ(TakeExceptions().size(), 1u) << "The second root must report an error.";
  // The first root must stay in charge after the failed attempt.
  EXPECT_EQ(HierarchyHelper::GetBrumboldRoot(), root);
}

TEST_F(HierarchyHelperTest, CreatesObjectsBelowGameObjectsByDefault) {
  // The call names no parent, so the helper has to choose one.
  EXPECT_EQ(HierarchyHelper::CreateSceneObject("Ball")->GetParent()->GetName(), "Game Objects");
}

}  // namespace ManagerTests
}  // namespace Brumbold
