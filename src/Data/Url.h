#pragma once

#include <string>
#include <string_view>

// The web pages that the game opens. An empty address means that there is no such page, and no button for it.
class data_url {
 public:
  static std::string Get_Notice(std::string_view language);
  static std::string Get_CS(std::string_view language, std::string_view uid);
  static std::string Get_PrivacyPolicy(std::string_view language);
  static std::string Get_TermsOfService(std::string_view language);
  static std::string Get_AgeRating(std::string_view language);
  static std::string Get_HelpSaveData(std::string_view language);
  static std::string Get_StorePage();
  // Where the game's page is passed on; the second network takes words with it.
  static std::string Get_ShareA();
  static std::string Get_ShareB(std::string_view words);
  static std::string Get_EventTable(std::string_view serverHost);
};
