/*
 * Builds web addresses by joining fixed paths to the hosts that DataSeams supplies, or to one
 * given by the caller. Nothing is stored, so a changed host shows in the next call. Several
 * methods take a language for which they have just one page.
 */
#include "Data/Url.h"

#include "Data/DataSeams.h"
#include "Engine/Core/Log.h"

namespace {

std::string Escaped(std::string_view text) {
  constexpr std::string_view kDigits = "0123456789ABCDEF";
  std::string escaped;
  // Escapes letters and digits too, so "a:" becomes "%61%3A". The unsigned type matters: a byte
  // above 127 could otherwise be negative and give a wrong index.
  for (const unsigned char byte : text) escaped += {'%', kDigits[byte / 16], kDigits[byte % 16]};
  return escaped;
}

std::string Page(std::string_view path) { return DataSeams::Get().site() + std::string(path); }

std::string Share(std::string_view network) {
  const std::string site = DataSeams::Get().site();
  // The site stands here twice: plain as the host, and escaped as the value of link, where its own
  // punctuation must not be read as part of the query.
  return engine::Concat(site, "/share/", network, "?link=", Escaped(site));
}

}  // namespace

std::string data_url::Get_Notice(std::string_view language) {
  const bool chinese = language == "zh" || language == "zh-CN";
  // Languages without a page of their own, "zh-TW" among them, get the English one.
  return DataSeams::Get().noticeSite() + (language == "ko" ? "/ko/" : chinese ? "/cn/" : "/en/");
}

std::string data_url::Get_CS(std::string_view language, std::string_view uid) { return {}; }
std::string data_url::Get_PrivacyPolicy(std::string_view language) { return Page("/privacy"); }
std::string data_url::Get_TermsOfService(std::string_view language) { return Page("/terms"); }
std::string data_url::Get_AgeRating(std::string_view language) { return Page("/attachment/age-rating.html"); }
std::string data_url::Get_HelpSaveData(std::string_view language) { return {}; }

std::string data_url::Get_StorePage() { return Page("/store"); }
std::string data_url::Get_ShareA() { return Share("a"); }
std::string data_url::Get_ShareB(std::string_view words) { return Share("b") + "&text=" + Escaped(words); }

std::string data_url::Get_EventTable(std::string_view serverHost) {
  return engine::Concat(serverHost, "/etc/getEventInfo");
}
