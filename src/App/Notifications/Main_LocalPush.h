#pragma once

// The two reminders that are left behind when the player goes: everything is sold, and stamina is full again.
class Main_LocalPush {
 public:
  void SetNotification(bool cook, bool stamina);
  // Those still to come and those that are shown.
  void ClearNotification();

 private:
  void Cook();
  void Stamina();
};
