#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "Utilities/Vocabulary.h"

class UserData;

// Player data as files in the home's folder "UserData", for developers' own tooling. A name is a plain file name, and
// a text that does not read as player data never replaces the save. Every failure is logged.
class UserDataUtils {
 public:
  static std::string targetDir();

  static bool ExportUserDataToFile(std::string_view fileName, std::string_view userDataText);
  // The live player data; without a name, under the time of day.
  static bool ExportUserDataToFile(std::string_view fileName);
  static bool ExportUserDataToFile();

  // It is not made live.
  static std::unique_ptr<UserData> LoadSavedUserData(std::string_view fileName, bool addTxt);

  static bool ImportSavedUserData(std::string_view fileName, bool refreshToOutgame);
  // The folder's first file.
  static bool ImportSavedUserData(bool refreshToOutgame);
  static bool ImportSavedUserDataByPath(const std::string& filePath, bool refreshToOutgame);
  // Exports the live data first. When the download fails, the file of an earlier one is taken.
  static void ImportSavedUserDataFromServer(Component& host, std::string storage_url, std::string fileName,
                                            std::function<void()> OnLoadSuccess, std::function<void()> OnLoadFailed,
                                            bool refreshToOutgame);
  static bool LoadFromRawText(std::string_view userDataText);

  static void ShowSaveDataFolder();
};
