#pragma once

#include <deque>

#include "User/Account/User.h"

// What was fetched from the server and need not be fetched again. Mails and threads keep their addresses, so a screen
// may point to them.
class User::ServerData {
 public:
  struct Notice {
    static void Describe(engine::Class<Notice>& c);

    std::optional<std::string> message;
    std::optional<int> updateVersion;
    Refresher onChanged;
  };

  struct Mail {
    struct Element {
      static void Describe(engine::Class<Element>& c);
      DateTime expTime() const;
      // `info` itself where it holds no text for that locale.
      std::string GetLocalizedInfo(std::string_view locale) const;

      int index = 0;     // negative for a mail that the server sends with every fetch
      std::string info;  // a JSON object of texts by locale
      int64_t expTimeRaw = 0;
      RewardItem_FromJson rewardItem;
    };

    static void Describe(engine::Class<Mail>& c);
    // New: neither claimed nor expired.
    std::vector<const Element*> Get_newMails() const;
    std::vector<const Element*> Get_oldMails() const;
    bool HasNewMails() const;

    int lastIndex = -1;
    std::deque<Element> list;
    Refresher onListChanged;
  };

  // The player's conversations with customer support.
  struct CS {
    struct Element {
      struct Reply {
        static void Describe(engine::Class<Reply>& c);

        int idx = 0;
        std::string talker, message;  // the player is "user"
        int64_t createdTime = 0;
      };

      static void Describe(engine::Class<Element>& c);

      int idx = 0;
      std::optional<std::string> uid, title;
      int64_t createdTime = 0;
      std::optional<int64_t> closedTime;
      int64_t lastUpdated = 0;
      int updateCount = -1;
      std::deque<Reply> replies;
      int replyLastIndex = -1;
      bool needUpdate = false;  // it has changed on the server since it was fetched
      Refresher onChanged;
    };

    static void Describe(engine::Class<CS>& c);
    std::vector<int> Get_NeedUpdateIndexes() const;
    Element* Get_CsElement(int idx);
    int Get_CsElement_ReplyLastIndex(int idx);
    bool Get_HasNew() const;

    int lastIndex = -1;
    std::deque<Element> list;
    Refresher onListChanged;
  };

  // The server's save slots; not saved.
  struct SavedDataMetaBox {
    bool CacheExpired() const;
    bool CanRefresh() const;
    void RefreshValidAfterSeconds(int seconds);
    int GetRefreshValidAfterSeconds() const;
    void SetSavedDataMetaList(std::vector<SaveDataMeta> metas);
    void SetSavedDataMeta(int saveSlot, const SaveDataMeta& meta);
    std::optional<SaveDataMeta> GetSavedDataMeta(int saveSlot) const;

    std::optional<std::vector<SaveDataMeta>> list;  // by slot
    std::optional<DateTime> nextRefreshTime, nextCacheExpireTime;
    Refresher OnChanged;
  };

  static void Describe(engine::Class<ServerData>& c);

  Notice notice;
  Mail mail;
  CS cs;
  SavedDataMetaBox savedDataMetaBox;
};
