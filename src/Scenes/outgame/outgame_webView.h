#pragma once

#include <string_view>

// The game's web pages, such as the notices.
namespace outgame_webView {

inline constexpr std::string_view WEBVIEW_DATEINDEX_CODE = "webVeiw_dateIndex";

// Also notes the day, in the preference of that name.
void Show(std::string_view url);
// The notices, at most once a day, and never to a new player.
void Try_Show();

}  // namespace outgame_webView
