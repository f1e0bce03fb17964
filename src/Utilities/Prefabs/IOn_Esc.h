#pragma once

// The back key's hook, for scenes, windows, selectors and popups.
class IOn_Esc {
 public:
  virtual void On_Esc() = 0;

 protected:
  ~IOn_Esc() = default;
};
