#pragma once

#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"

// A fresh installation for one test: empty preferences, in a folder that goes with it.
class TemporaryHome {
 public:
  TemporaryHome() { engine::Device::SetHome(folder.Path()); }
  ~TemporaryHome() { engine::Device::SetHome({}); }

  const std::string& Path() const { return folder.Path(); }

 private:
  engine::files::TemporaryFolder folder;
};
