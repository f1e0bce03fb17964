#include "App/Services/KervoWebview.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Tree/World.h"

namespace {

Ref<KervoWebview> instance;

// The browser is a window of its own: the game neither shapes nor closes it, and learns nothing of the page. So for
// the game a page is shown and over in one moment.
class BrowserWebview final : public IKervoWebviewImpl {
 public:
  void Initialize() override {}
  void SetMargins(int, int, int, int) override {}
  void SetFixedRatio(int, int) override {}
  void UnsetFixedRatio() override {}
  bool IsShowing() const override { return false; }
  void Close() override {}
  void SetCallbackInterface(IKervoWebviewCallback* callback) override { receiver = callback; }

  void Show(std::string_view url) override {
    const bool opened = engine::Device::OpenAddress(url);
    if (!receiver) return;
    if (!opened) return receiver->onReceivedError("The address could not be opened");
    receiver->onShow();
    if (receiver) receiver->onPageStarted(url);
    if (receiver) receiver->onClose();
  }

 private:
  IKervoWebviewCallback* receiver = nullptr;
};

}  // namespace

KervoWebview::KervoWebview() : KervoWebview(std::make_unique<BrowserWebview>()) {}
KervoWebview::KervoWebview(std::unique_ptr<IKervoWebviewImpl> platform) : impl(std::move(platform)) {}

DESCRIBE(KervoWebview, Component);

void KervoWebview::Created() {
  instance = this;
  impl->Initialize();
}

KervoWebview& KervoWebview::Instance() {
  return instance ? *instance : engine::World::Root().AddChild("KervoWebview").Add<KervoWebview>();
}
