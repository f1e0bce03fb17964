#include "Scenes/outgame/outgame_webView.h"

#include "App/Services/KervoScreenHelper.h"
#include "App/Services/KervoWebview.h"
#include "Engine/Platform/Preferences.h"
#include "Utilities/Time/UnixTime.h"

void outgame_webView::Show(std::string_view url) {
  LogInfo("Showing URL: ", url);
  engine::Preferences::SetInt(WEBVIEW_DATEINDEX_CODE, DateIndex::ToDateIndex(DateTime::UtcNow()));

  const int margin = static_cast<int>(KervoUtils::DPToPx(50));
  KervoWebview& webview = KervoWebview::Instance();
  webview.SetMargins(margin, margin, margin, margin);
  webview.SetFixedRatio(2, 1);
  webview.Show(url);
}
