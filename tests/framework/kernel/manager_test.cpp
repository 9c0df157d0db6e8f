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

using Steps = std::vector<std::string>;
Steps steps;

template <char name>
class Recorder : public Manager {
 public:
  static void Describe(engine::TypeBuilder<Recorder>& type) { type.template Base<Manager>(); }

  void OnInitialise() override { Add("initialise"); }
  void OnRegister() override { Add("register"); }
  void OnActivate(bool firstActivation) override {
    Add(firstActivation ? "activate first" : "activate");
    Manager::OnActivate(firstActivation);
  }
  void OnDeactivate() override {
    Add("deactivate");
    Manager::OnDeactivate();
  }
  void OnShutdown() override {
    Add("shutdown");
    Manager::OnShutdown();
  }
  void OnPause(bool paused) override { Add(paused ? "pause" : "resume"); }

 private:
  static void Add(const char* step) { steps.push_back(std::string(1, name) + " " + step); }
};

using Bank = Recorder<'B'>;

class Club : public Recorder<'C'> {
 public:
  static void Describe(engine::TypeBuilder<Club>& type) { type.Base<Recorder<'C'>>(); }
  void OnInitialise() override {
    Recorder::OnInitialise();
    GetInitialiser()->AcquireManager<Bank>();
  }
};

// Acquires the managers that the test asks for.
class TestInitialiser : public Hierarchy::Initialiser {
 public:
  static void Describe(engine::TypeBuilder<TestInitialiser>& type) { type.Base<Initialiser>(); }

  void OnInitialise() override {
    Initialiser::OnInitialise();
    acquire(*this);
  }
  void OnPause(bool paused) override { steps.push_back(paused ? "I pause" : "I resume"); }
  void OnInitialisationException(const std::exception_ptr&, const std::string& marker) override {
    steps.push_back("I failed at " + marker);
  }

  std::function<void(TestInitialiser&)> acquire;
};

class ManagerTest : public tests::ApplicationFixture {
 protected:
  ManagerTest() { steps.clear(); }

  // Each call makes a new scene that holds only its initialiser.
  engine::Ref<TestInitialiser> StartScene(std::function<void(TestInitialiser&)> acquire) {
    engine::Scenes& scenes = engine::GetService<engine::Scenes>();
    scenes.SetActive(scenes.CreateScene("Scene " + std::to_string(++sceneCount_)));
    const engine::Ref<TestInitialiser> initialiser =
        scenes.CreateObject("Initialiser")->AddComponent<TestInitialiser>();
    initialiser->acquire = std::move(acquire);
    RunFrames(1);
    return initialiser;
  }

  int sceneCount_ = 0;
};

TEST_F(ManagerTest, KeepsManagersThatTheNextSceneAcquires) {
  const engine::Ref<TestInitialiser> first = StartScene([](TestInitialiser& initialiser) {
    const engine::Ref<Club> club = initialiser.AcquireManager<Club>();
    EXPECT_EQ(initialiser.AcquireManager<Club>(), club);
  });
  EXPECT_EQ(steps, (Steps{"C initialise", "B initialise", "B register", "C register",
                          "B activate first", "C activate first"}));
  const engine::Ref<Bank> bank = first->GetManager<Bank>();
  const engine::Ref<Club> club = first->GetManager<Club>();
  EXPECT_EQ(bank->GetSceneObject()->GetParent()->GetName(), "ManagerRoot");
  EXPECT_THROW(first->AcquireManager<Bank>(), engine::InvalidOperationError);

  steps.clear();
  const engine::Ref<TestInitialiser> second =
      StartScene([](TestInitialiser& initialiser) { initialiser.AcquireManager<Bank>(); });
  EXPECT_EQ(steps, (Steps{"B deactivate", "B pause", "C deactivate", "C pause", "B register",
                          "B activate", "B resume", "C shutdown"}));
  EXPECT_FALSE(first->IsActivated());
  EXPECT_TRUE(second->IsActivated());
  EXPECT_EQ(second->GetManager<Bank>(), bank);
  EXPECT_EQ(bank->GetInitialiser(), second);
  EXPECT_FALSE(club);
  EXPECT_THROW(second->GetManager<Club>(), engine::KeyNotFoundError);
}

TEST_F(ManagerTest, ReportsEachPauseAndResumeOnce) {
  StartScene([](TestInitialiser& initialiser) { initialiser.AcquireManager<Bank>(); });
  steps.clear();
  application_.SetPaused(true);
  application_.SetPaused(true);
  application_.SetPaused(false);
  application_.SetPaused(true);
  application_.Quit();
  EXPECT_EQ(steps, (Steps{"I pause", "B pause", "I resume", "B resume", "I pause", "B pause"}));
}

TEST_F(ManagerTest, ReportsWhereInitialisationFailed) {
  const engine::Ref<TestInitialiser> initialiser = StartScene([](TestInitialiser& failing) {
    failing.SetInitialisationMarker("the bank");
    throw engine::InvalidOperationError("closed");
  });
  EXPECT_EQ(steps, (Steps{"I failed at the bank"}));
  EXPECT_FALSE(initialiser->IsActivated());
  EXPECT_EQ(TakeExceptions().size(), 1u);
}

class BrokenManager : public Manager {
 public:
  static void Describe(engine::TypeBuilder<BrokenManager>& type) { type.Base<Manager>(); }
  void OnDeactivate() override { throw engine::FormatError("deactivate"); }
  void OnShutdown() override { throw engine::FormatError("shutdown"); }
};

TEST_F(ManagerTest, AFailingShutdownDoesNotAffectOtherManagers) {
  StartScene([](TestInitialiser& initialiser) {
    initialiser.AcquireManager<BrokenManager>();
    initialiser.AcquireManager<Bank>();
  });
  steps.clear();
  const engine::Ref<TestInitialiser> next = StartScene([](TestInitialiser&) {});
  EXPECT_TRUE(next->IsActivated());
  EXPECT_EQ(steps, (Steps{"B deactivate", "B pause", "B shutdown"}));
  EXPECT_EQ(TakeExceptions().size(), 2u);
  EXPECT_FALSE(engine::GetService<engine::Scenes>().FindComponent<BrokenManager>());
}

class Account : public ManagedObject<Bank> {
 public:
  Execution::UpdateState OnUpdate() override {
    ++updates;
    return Execution::UpdateState::Updating;
  }
  int updates = 0;
};

class Vault : public ManagedBehaviour<Bank> {
 public:
  static void Describe(engine::TypeBuilder<Vault>& type) { type.Base<ManagedBehaviour<Bank>>(); }
};

TEST_F(ManagerTest, OnlyPersistentManagedObjectsOutliveTheScene) {
  const auto acquire = [](TestInitialiser& initialiser) { initialiser.AcquireManager<Bank>(); };
  const engine::Ref<Bank> bank = StartScene(acquire)->GetManager<Bank>();
  const std::shared_ptr<Account> ordinary = bank->CreateManagedObject<Account>();
  const std::shared_ptr<Account> persistent = bank->CreateManagedObject<Account>();
  bank->PersistManagedObject(*persistent);
  bank->PersistManagedObject(*persistent);
  const engine::Ref<Vault> vault =
      Hierarchy::HierarchyHelper::CreateSceneObjectWithComponent<Vault>("Vault");
  bank->RegisterManagedBehaviour(vault);
  EXPECT_EQ(bank->GetManagedObjects<Account>(),
            (std::vector<Account*>{ordinary.get(), persistent.get()}));
  for (const std::shared_ptr<Account>& account : {ordinary, persistent}) {
    account->RegisterForUpdate(Execution::UpdateType::Update);
    EXPECT_THROW(account->RegisterForUpdate(Execution::UpdateType::Update),
                 engine::DuplicateKeyError);
  }
  RunFrames(2);
  EXPECT_EQ(ordinary->updates, 2);

  StartScene(acquire);
  EXPECT_FALSE(vault);
  EXPECT_FALSE(ordinary->GetManager());
  EXPECT_EQ(ordinary->updates, 2);
  EXPECT_EQ(persistent->updates, 3);
  RunFrames(1);
  EXPECT_EQ(ordinary->updates, 2);
  EXPECT_EQ(persistent->updates, 4);
  EXPECT_EQ(bank->GetManagedCount(), 1);

  bank->ReleaseManagedObject(*persistent);
  EXPECT_FALSE(persistent->GetManager());
  EXPECT_THROW(bank->ReleaseManagedObject(*persistent), engine::InvalidOperationError);
}

// Creates another managed object while it is being shut down. In the game, a cancelled load may
// start another load in the same way.
class AccountWithSuccessor : public Account {
 public:
  void OnShutdown() override {
    const engine::Ref<Bank> bank = GetManager();
    Account::OnShutdown();
    successor = bank->CreateManagedObject<Account>();
    successor->RegisterForUpdate(Execution::UpdateType::Update);
  }
  std::shared_ptr<Account> successor;
};

TEST_F(ManagerTest, ManagesObjectsCreatedDuringAShutdown) {
  const auto acquire = [](TestInitialiser& initialiser) { initialiser.AcquireManager<Bank>(); };
  const engine::Ref<Bank> bank = StartScene(acquire)->GetManager<Bank>();
  const std::shared_ptr<AccountWithSuccessor> heir =
      bank->CreateManagedObject<AccountWithSuccessor>();
  StartScene(acquire);
  EXPECT_EQ(bank->GetManagedObjects<Account>(), (std::vector<Account*>{heir->successor.get()}));
  StartScene([](TestInitialiser&) {});
  EXPECT_FALSE(heir->successor->GetManager());
  EXPECT_FALSE(heir->successor->IsRegisteredForUpdate(Execution::UpdateType::Update));
}

TEST_F(ManagerTest, RefusesToRegisterAManagedObjectTwice) {
  const engine::Ref<TestInitialiser> initialiser =
      StartScene([](TestInitialiser& acquiring) { acquiring.AcquireManager<Bank>(); });
  const engine::Ref<Bank> bank = initialiser->GetManager<Bank>();
  const std::shared_ptr<Account> account = bank->CreateManagedObject<Account>();
  account->RegisterForUpdate(Execution::UpdateType::Update);
  bank->PersistManagedObject(*account);
  EXPECT_THROW(bank->RegisterManagedObject(account), engine::InvalidOperationError);
  EXPECT_EQ(bank->GetManagedCount(), 1);
  EXPECT_TRUE(account->IsRegisteredForUpdate(Execution::UpdateType::Update));
}

class Score : public NotificationManagement::BaseNotification {};

class Scoreboard : public EngineWrapper::BaseNotificationObject<int*> {
 public:
  static void Describe(engine::TypeBuilder<Scoreboard>& type) {
    type.Base<BaseNotificationObject<int*>>();
  }
  void Setup(const engine::Ref<Hierarchy::IInitialiser>& initialiser, int* score) override {
    BaseNotificationObject::Setup(initialiser, score);
    Listen<Score>(*this, [this](const Score&) { ++*GetProxy(); });
  }
  using BaseNotificationObject::Setup;
};

TEST_F(ManagerTest, NotificationObjectsListenUntilResetOrDisposed) {
  const engine::Ref<TestInitialiser> initialiser = StartScene([](TestInitialiser&) {});
  int score = 0;
  const engine::Ref<Scoreboard> scoreboard = Scoreboard::Create<Scoreboard>(initialiser, &score);
  EXPECT_THROW(scoreboard->Setup(initialiser), engine::InvalidOperationError);
  scoreboard->Trigger(Score());
  EXPECT_EQ(score, 1);
  scoreboard->Reset();
  scoreboard->Trigger(Score());
  EXPECT_EQ(score, 1);
  scoreboard->Setup(initialiser, &score);
  scoreboard->Dispose();
  initialiser->GetNotificationManager()->Trigger(Score());
  EXPECT_EQ(score, 1);
}

TEST_F(ManagerTest, RefusesASecondRootObject) {
  StartEmptyScene();
  using Hierarchy::HierarchyHelper;
  const engine::Ref<Hierarchy::BrumboldRoot> root = HierarchyHelper::GetBrumboldRoot();
  EXPECT_EQ(HierarchyHelper::GetBrumboldRoot(), root);
  EXPECT_EQ(root->GetName(), "Brumbold");
  HierarchyHelper::CreateSceneObject("Second")->AddComponent<Hierarchy::BrumboldRoot>();
  EXPECT_EQ(TakeExceptions().size(), 1u);
  EXPECT_EQ(HierarchyHelper::GetBrumboldRoot(), root);
  EXPECT_EQ(HierarchyHelper::CreateSceneObject("Third")->GetParent()->GetName(), "Game Objects");
}

}  // namespace ManagerTests
}  // namespace Brumbold
