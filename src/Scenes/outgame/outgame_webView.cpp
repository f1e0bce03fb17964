/*
 * Opens a web page over the game and stores the current UTC date index, which is what later holds
 * the daily notice back. Try_Show decides whether a notice is due and passes its address to Show,
 * so a page opened through Show directly uses up the same day's turn. The webview's events only
 * reach the log.
 */
#include "Scenes/outgame/outgame_webView.h"

#include "App/Services/KervoScreenHelper.h"
#include "App/Services/KervoWebview.h"
#include "Data/Url.h"
#include "Engine/Platform/Preferences.h"
#include "User/Account/User.h"
#include "User/Progress/UnlockInfo.h"
#include "Utilities/AppServices.h"
#include "Utilities/Time/UnixTime.h"

namespace {

class KervoWebviewCallbackReceiver final : public IKervoWebviewCallback {
  void onShow() override { LogInfo("KervoWebview: onShow"); }
  void onClose() override { LogInfo("KervoWebview: onClose"); }
  void onPageStarted(std::string_view url) override { LogInfo("KervoWebview: onPageStarted [", url, "]"); }
  void onPageFinished(std::string_view url) override { LogInfo("KervoWebview: onPageFinished [", url, "]"); }
  void onReceivedError(std::string_view error) override { LogInfo("KervoWebview: onReceivedError [", error, "]"); }
};

// At namespace scope because Show gives its address to the webview and then returns, while events
// may still come.
KervoWebviewCallbackReceiver webviewLog;

}  // namespace

void outgame_webView::Show(std::string_view url) {
  LogInfo("Showing URL: ", url);
  engine::Preferences::SetInt(WEBVIEW_DATEINDEX_CODE, DateIndex::ToDateIndex(DateTime::UtcNow()));

  const int margin = static_cast<int>(KervoUtils::DPToPx(50));
  KervoWebview& webview = KervoWebview::Instance();
  webview.SetCallbackInterface(&webviewLog);
  webview.SetMargins(margin, margin, margin, margin);
  webview.SetFixedRatio(2, 1);
  webview.Show(url);
}

void outgame_webView::Try_Show() {
  if (!User::userData->unlockInfo->Get_IsUnlocked("isNotFirstPlay")) return;
  // Days turn at UTC midnight. With 100 stored, days 99 and 100 stay quiet and day 101 shows; with
  // nothing stored, 0 is compared.
  if (engine::Preferences::GetInt(WEBVIEW_DATEINDEX_CODE, 0) >= DateIndex::ToDateIndex(DateTime::UtcNow())) return;
  Show(data_url::Get_Notice(AppServices::Language()));
}
