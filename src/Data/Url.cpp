#include "Data/Url.h"

#include "Engine/Core/Log.h"

// A build for a real site sets its own.
#ifndef BRIMVALE_SITE
#define BRIMVALE_SITE "https://brimvale.example"
#endif
#ifndef BRIMVALE_NOTICE_SITE
#define BRIMVALE_NOTICE_SITE "https://notice.brimvale.example"
#endif

namespace {

std::string Escaped(std::string_view text) {
  constexpr std::string_view kDigits = "0123456789ABCDEF";
  std::string escaped;
  for (const unsigned char byte : text) escaped += {'%', kDigits[byte / 16], kDigits[byte % 16]};
  return escaped;
}

}  // namespace

std::string data_url::Get_Notice(std::string_view language) {
  const bool chinese = language == "zh" || language == "zh-CN";
  return engine::Concat(BRIMVALE_NOTICE_SITE, language == "ko" ? "/ko/" : chinese ? "/cn/" : "/en/");
}

std::string data_url::Get_CS(std::string_view language, std::string_view uid) { return {}; }
std::string data_url::Get_PrivacyPolicy(std::string_view language) { return BRIMVALE_SITE "/privacy"; }
std::string data_url::Get_TermsOfService(std::string_view language) { return BRIMVALE_SITE "/terms"; }
std::string data_url::Get_AgeRating(std::string_view language) { return BRIMVALE_SITE "/attachment/age-rating.html"; }
std::string data_url::Get_HelpSaveData(std::string_view language) { return {}; }

std::string data_url::Get_StorePage() { return BRIMVALE_SITE "/store"; }
std::string data_url::Get_ShareA() { return BRIMVALE_SITE "/share/a?link=" + Escaped(BRIMVALE_SITE); }
std::string data_url::Get_ShareB(std::string_view words) {
  return BRIMVALE_SITE "/share/b?link=" + Escaped(BRIMVALE_SITE) + "&text=" + Escaped(words);
}

std::string data_url::Get_EventTable(std::string_view serverHost) {
  return engine::Concat(serverHost, "/etc/getEventInfo");
}
