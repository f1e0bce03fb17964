#pragma once

#include "Engine/Describe/Json.h"
#include "User/Account/ServerAnswers.h"
#include "User/Account/SocialType.h"
#include "User/Economy/OfflineProgress.h"
#include "User/UserData.h"
#include "User/UserServices.h"
#include "Utilities/Notification/Refresher.h"

// The one player of this process: the account, the player data (of which there is no copy) and the cache of what came
// from the server. Start-up loads them, Main::StartGame makes them live, and only a local logout drops them.
class User {
 public:
  class ServerData;

  struct UserAuth {
    static void Describe(engine::Class<UserAuth>& c);
    // What a call sends as "auth_data".
    engine::Json GetAuthJson() const;
    void RefreshTempToken(std::string newTempToken) { tempToken = std::move(newTempToken); }

    SocialType socialType = SocialType::ANONYMOUS;
    std::string tempToken, uid, socialUID, socialName;
    bool isBanned = false, isTester = false;
    Refresher OnChanged;  // after linking
  };

  // What the server knows of one save slot.
  struct SaveDataMeta {
    static void Describe(engine::Class<SaveDataMeta>& c);
    // Not when a newer game wrote it.
    bool CanLoad() const;

    int saveSlot = 0, csVersion = 0;
    int64_t savedTime = 0;
    std::string deviceModel, clientVersion;
  };

  enum class LinkSocialFailReason { wrongParam, socialLoginFail, api_serverFail, api_alreadSignedUp };
  enum class UseCouponFailReason {
    wrongParam,
    serverError,
    wrongCoupon,
    couponExpired,
    couponGroupAlreadyUsed,
    couponAlreadyUsedByOthers,
    youAlreadyUsed,
    socialUserNotMatched,
  };

  static constexpr std::string_view KEY_Auth = "USER_AUTH_LIVE", KEY_DATA = "USER_DATA_LIVE",
                                    KEY_SERVERDATA = "USER_SERVERDATA_LIVE";

  static std::unique_ptr<UserAuth> userAuth;
  static std::unique_ptr<UserData> userData;
  static std::unique_ptr<ServerData> serverData;  // never none
  static inline bool initialized = false;
  static bool isLogedIn() { return userAuth && !userAuth->uid.empty(); }

  static std::string savedAuth();
  static std::string savedData();
  static std::string savedServerData();
  static void Set_savedAuth(std::string_view text);
  static void Set_savedData(std::string_view text);
  static void Set_savedServerData(std::string_view text);

  // False when the player data does not load; `loadProblem` then says why, and the stored text is left alone.
  static bool LoadAll();
  static void Load_Auth();
  static bool Load_Data();
  static void Load_ServerData();
  static inline UserData::Problem loadProblem = UserData::Problem::none;
  // The last player data that was known to load is kept beside the stored one, to be offered when that is damaged.
  static bool HasLastGoodData();

  // Only while initialized.
  static void SaveAll();
  static void Save_Auth();
  static void Save_Data();
  static void Save_ServerData();

  static std::optional<std::string> Try_GetSavedAuth_UID();
  static void Local_LogOut(bool withoutSocialLogout = false);
  // Its two halves, for a sign-in that must not give up what is stored before it has succeeded.
  static void Forget(bool withoutSocialLogout);
  static void EmptyStoredTexts();
  // Stores and loads a text, but only one that reads as player data. The game in its place is kept (KeptSaves); when
  // the disk refuses that, nothing changes.
  static bool Replace_Data(std::string_view text);
  // The same with the game of somebody new.
  static bool Replace_WithNewData();
  // With the clock behind what has been paid already, the answer is timeError, unless the player chose to wait it out.
  static Extension_UserData_CalculateTime::ErrorType Data_Update(DateTime now);
  static inline bool waitsForClock = false;

  // Server calls. Each ends in exactly one callback, unless the account was dropped or changed while it was under way;
  // a reply that is not what the call expects changes nothing and fails with ERROR_NULL.
  using Done = std::function<void()>;
  using OnFail = OnServerFail;
  using Text = const std::string&;

  // Replaces account, player data and cache in memory with new ones; what is stored stays.
  static void API_Login(Text loginToken, Text accessTokenSecret, Text socialName, Done onSuccess, OnFail onFail);
  static void API_Logout(Text loginToken, Text accessTokenSecret, SocialType socialType, Done onSuccess, OnFail onFail);
  static void API_LinkSocial(SocialType targetSocialType, Done onSuccess,
                             std::function<void(LinkSocialFailReason)> onFail);
  static void API_UpdateTempToken(Done onSuccess, OnFail onFail);
  static void API_GetUserStatus(Done onSuccess, OnFail onFail);
  static void API_Withdrawal(Text idToken, Text accessToken, Text accessTokenSecret, Text clientId,
                             SocialType socialType, OnServerReply onSuccess, OnFail onFail);

  static void API_LoadUserDataMetas(std::function<void(const std::vector<SaveDataMeta>&)> onSuccess, OnFail onFail);
  static void API_SaveUserData(int saveSlot, std::function<void(const SaveDataMeta&)> onSuccess, OnFail onFail);
  // The text is empty when the slot cannot be unpacked.
  static void API_LoadUserData(int saveSlot, std::function<void(Text)> onSuccess, OnFail onFail);
  // A slot that does not load as player data is not stored, and fails with ERROR_NULL.
  static void API_LoadUserDataAndSaveLocal(int saveSlot, Done onSuccess, OnFail onFail);

  static void API_UseCoupon(Text couponCode, std::function<void(const RewardResult&)> onSuccess,
                            std::function<void(UseCouponFailReason)> onFail);
  static void API_GetNotice(Done onSuccess, OnFail onFail);
  static void API_GetMails(Done onSuccess, OnFail onFail);
  static void API_GetCsList(Done onSuccess, OnFail onFail);
  static void API_GetCsItem(int targetCsIdx, Done onSuccess, OnFail onFail);
  static void API_WriteNewCS(Text title, Text reply, Done onSuccess, OnFail onFail);
  static void API_WriteReplyToCS(int targetCsIdx, Text reply, Done onSuccess, OnFail onFail);

  // Reads a player data text as this build would, without touching anything.
  static UserData::Loaded ReadData(std::string_view text);
};
