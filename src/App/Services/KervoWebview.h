#pragma once

#include <memory>
#include <string_view>

#include "Utilities/Vocabulary.h"

class IKervoWebviewCallback {
 public:
  virtual void onReceivedError(std::string_view message) = 0;
  virtual void onPageStarted(std::string_view url) = 0;
  virtual void onPageFinished(std::string_view url) = 0;
  virtual void onShow() = 0;
  virtual void onClose() = 0;

 protected:
  ~IKervoWebviewCallback() = default;
};

// How one platform shows a web page. All numbers are pixels.
class IKervoWebviewImpl {
 public:
  virtual ~IKervoWebviewImpl() = default;
  virtual void Initialize() = 0;
  virtual void SetMargins(int left, int right, int top, int bottom) = 0;
  virtual void SetFixedRatio(int width, int height) = 0;
  virtual void UnsetFixedRatio() = 0;
  virtual void Show(std::string_view url) = 0;
  virtual bool IsShowing() const = 0;
  virtual void Close() = 0;
  virtual void SetCallbackInterface(IKervoWebviewCallback* callback) = 0;
};

// Shows a web page, such as the notices, to the player. A phone lays a dialog over the game; the desktop hands the
// page to its browser.
class KervoWebview : public Component {
 public:
  KervoWebview();
  explicit KervoWebview(std::unique_ptr<IKervoWebviewImpl> platform);
  static void Describe(Class<KervoWebview>& c);
  void Created() override;

  // The one that is running; made on first use.
  static KervoWebview& Instance();

  // The receiver stays the caller's, who takes it out again (with none) before it goes.
  void SetCallbackInterface(IKervoWebviewCallback* callback) { impl->SetCallbackInterface(callback); }
  void SetMargins(int left, int right, int top, int bottom) { impl->SetMargins(left, right, top, bottom); }
  void SetFixedRatio(int width, int height) { impl->SetFixedRatio(width, height); }
  void UnsetFixedRatio() { impl->UnsetFixedRatio(); }
  void Show(std::string_view url) { impl->Show(url); }
  bool IsShowing() const { return impl->IsShowing(); }
  void Close() { impl->Close(); }

 private:
  std::unique_ptr<IKervoWebviewImpl> impl;
};
