#pragma once

#include <vector>

#include "Engine/Core/Value.h"
#include "Engine/Tree/Component.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Notification/Refresher.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

// What both kinds of observer share. A firing only leaves a mark; the redraw comes late in the frame, once, however
// many firings there were. A subclass that overrides a hook calls the base's.
class LateRedraw : public engine::Component {
 public:
  static constexpr int kLateOrder = LateStep::kObservers;

  void LateFrame() override;

 protected:
  // Draws the current data. A firing that this causes is not drawn again.
  virtual void OnChanged() = 0;

  // Both pass over a refresher that is absent.
  void Watch(Refresher* refresher);
  void Unwatch(Refresher* refresher);

  bool changed = false;

 private:
  void OnAnyRefresherChanged() { changed = true; }
};

// A part of a screen that shows what one Refresher guards. It listens while it is enabled, and draws when enabled.
class Observer : public LateRedraw {
 public:
  static void Describe(engine::Class<Observer>& c);

  virtual Refresher* refresher() = 0;

  void Enabled() override;
  void Disabled() override;
  void Destroyed() override;

 private:
  engine::Ref<Refresher> watched;
};

// The same for several refreshers.
class Observer_MultiRefresher : public LateRedraw {
 public:
  static void Describe(engine::Class<Observer_MultiRefresher>& c);

  // Watches these instead, without drawing.
  void Update_Refresers(std::vector<engine::Ref<Refresher>> refresher);

  void Enabled() override;
  void Disabled() override { RemoveListenerToRefreshers(); }
  void Destroyed() override { RemoveListenerToRefreshers(); }

 protected:
  // Replaces the whole list: `refreshers = {&gold.OnChanged, &GlobalRefresher::OnDateIndexChanged};`
  virtual void Set_refreshers() = 0;
  virtual void RemoveListenerToRefreshers();
  virtual void AddListenerToRefreshers();

  std::vector<engine::Ref<Refresher>> refreshers;
};

// For a window that learns what to show only after it was enabled. It stores its value, calls Initialize() and draws;
// from then on it listens until it is disabled.
class Observer_MultiRefresher_NeedInitialize : public Observer_MultiRefresher {
 public:
  static void Describe(engine::Class<Observer_MultiRefresher_NeedInitialize>& c);

  void Enabled() override {}

 protected:
  void Initialize();
};

// For a pooled list cell that shows one T. It listens from being handed a value until it is disabled.
template <class T>
class Observer_MultiRefresher_PrefabElement : public Observer_MultiRefresher, public IPrefabInitializable {
 public:
  static void Describe(engine::Class<Observer_MultiRefresher_PrefabElement>& c) {
    c.template Base<Observer_MultiRefresher>();
  }

  // None when the value was no T.
  const T* myData() const { return held.As<T>(); }

  void Enabled() override {}

  void Initialize(const engine::Value& value) override {
    RemoveListenerToRefreshers();
    held = value;
    Set_refreshers();
    AddListenerToRefreshers();
    Initialize();
  }

 protected:
  // Sets the cell up, and draws it, once myData is known.
  virtual void Initialize() = 0;

 private:
  engine::Value held;
};
