#include <algorithm>
#include <optional>
#include <vector>

#include "App/Server/Main_serverStatus.h"
#include "Data/Language/Language.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/outgame/view/Countdown.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "User/Account/ServerData.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Shop/API.h"
#include "User/Shop/Ads.h"
#include "User/Shop/LocalMail.h"
#include "Utilities/AppServices.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Time/TimeText.h"

namespace {

constexpr int kDaysWorthCounting = 365;

using LocalLetter = UserData::LocalMail::Element;
using ServerLetter = User::ServerData::Mail::Element;

User::ServerData::Mail& ServerMail() { return User::serverData->mail; }
bool IsClaimed(const ServerLetter& mail) { return std::ranges::count(User::userData->api->usedMails, mail.index) > 0; }

}  // namespace

// The mailbox: letters of the game itself, which never expire, and letters of the server, which do.
class outgame_ui_window_apiMail : public Observer, public IOn_Esc {
 public:
  FIELDS(Observer, obj_Notice, OnClick_Refresh);

  Refresher* refresher() override { return &ServerMail().onListChanged; }

  void OnClick_Refresh() {
    if (retryCoolTime > Main_serverStatus::Now()) {
      AppServices::Play_SFX("outgame/sfx_pop_neg");
      return outgame::Ui().toast->Print_LanguageCode("tryAgainLater");
    }
    AppServices::Play_SFX("outgame/sfx_pop_pos");
    retryCoolTime = Main_serverStatus::Now().AddSeconds(10);
    MainController_serverAPI::Manual_GetMail();
  }

  void On_Esc() override { GetNode().SetActive(false); }

  Ref<Node> obj_Notice;

 protected:
  void OnChanged() override { obj_Notice->SetActive(ServerMail().HasNewMails()); }

 private:
  static inline DateTime retryCoolTime;
};
REGISTER_CLASS(outgame_ui_window_apiMail);

// A list of both kinds of letter.
class MailPage : public Observer_MultiRefresher {
 public:
  FIELDS(Observer_MultiRefresher, pooler_local, pooler_server, obj_local, obj_server, hasMails, noMails, letters, box);

  PrefabPooler pooler_local, pooler_server;
  Ref<Node> obj_local, obj_server, hasMails, noMails;
  Ref<engine::RectTransform> letters, box;  // the mailbox stands below the letters, where there is room

 protected:
  void Set_refreshers() override {
    refreshers = {&ServerMail().onListChanged, &User::userData->localMail->onAnyMailChanged};
  }

  void List(const std::vector<const LocalLetter*>& local, const std::vector<const ServerLetter*>& server) {
    const bool isEmpty = local.empty() && server.empty();
    hasMails->SetActive(!isEmpty);
    noMails->SetActive(isEmpty);
    obj_server->SetActive(!server.empty());
    obj_local->SetActive(!local.empty());
    pooler_server.ClearAndPool(server);
    pooler_local.ClearAndPool(local);

    engine::RectTransform::LayOutNow();
    const float room = engine::RectTransform::On(*hasMails)->Size().y - letters->Size().y;
    box->GetNode().SetActive(room > box->Size().y);
  }
};

// What can be claimed. A letter leaves the moment that it expires.
class outgame_ui_window_apiMail_new : public MailPage {
 public:
  FIELDS(MailPage);

  void Frame() override {
    if (nearExpTime && Main_serverStatus::Now() > *nearExpTime) OnChanged();
  }

 protected:
  void OnChanged() override {
    const auto server = ServerMail().Get_newMails();
    nearExpTime.reset();
    for (const ServerLetter* mail : server)
      nearExpTime = std::min(mail->expTime(), nearExpTime.value_or(DateTime::MaxValue));
    List(User::userData->localMail->Get_MailList_NotRewarded(), server);
  }

 private:
  std::optional<DateTime> nearExpTime;
};
REGISTER_CLASS(outgame_ui_window_apiMail_new);

// What has been claimed.
class outgame_ui_window_apiMail_old : public MailPage {
 public:
  FIELDS(MailPage);

 protected:
  void OnChanged() override {
    auto server = ServerMail().Get_oldMails();
    std::erase_if(server, [](const ServerLetter* mail) { return !IsClaimed(*mail); });
    List(User::userData->localMail->Get_MailList_Rewarded(), server);
  }
};
REGISTER_CLASS(outgame_ui_window_apiMail_old);

// A letter of either kind: its words and what lies inside.
class MailCell : public Component, public IPrefabInitializable {
 public:
  FIELDS(Component, text_info, pooler_reward, OPTIONAL(text_state));

  void Initialize(const Value& value) override {
    if (const auto* local = value.As<LocalLetter>()) Draw(local->Get_Text(), local->rewardItem);
    if (const auto* server = value.As<ServerLetter>())
      Draw(server->GetLocalizedInfo(AppServices::Language()), server->rewardItem);
  }

  Ref<engine::Text> text_info;
  Ref<engine::Text> text_state;  // of one that has been claimed
  PrefabPooler pooler_reward;

 private:
  void Draw(const std::string& words, const RewardItem& reward) {
    text_info->SetText(words);
    pooler_reward.ClearAndPool(reward.isEmpty() ? std::vector<Value>() : ui_rewardElement::Get_uiInitDataList(reward));
    if (text_state) text_state->SetText(data_language::Get_element("global", "rewardCompleted"));
  }
};

class outgame_ui_window_apiMail_old_element_local : public MailCell {
 public:
  FIELDS(MailCell);
};
REGISTER_CLASS(outgame_ui_window_apiMail_old_element_local);

class outgame_ui_window_apiMail_old_element_server : public MailCell {
 public:
  FIELDS(MailCell);
};
REGISTER_CLASS(outgame_ui_window_apiMail_old_element_server);

class outgame_ui_window_apiMail_new_element_local : public MailCell {
 public:
  FIELDS(MailCell, OnClick_reward);

  void Initialize(const Value& value) override {
    MailCell::Initialize(value);
    const auto* mail = value.As<LocalLetter>();
    mailId = mail ? std::optional(mail->id) : std::nullopt;
  }

  void OnClick_reward() {
    if (!mailId || !Offers::HasRoomFor(User::userData->localMail->elements.Find(*mailId)->rewardItem)) return;
    if (const auto result = User::userData->localMail->Set_RewardMail(*mailId)) {
      outgame::ins->ShowReward(*result);
      for (const auto* found : User::userData->collection->Check_NewCollection())
        outgame::Ui().popup->Add(outgame_ui_popup_collection_InitData(found, false));
    }
    ServerMail().onListChanged.Invoke();
  }

 private:
  std::optional<std::string> mailId;
};
REGISTER_CLASS(outgame_ui_window_apiMail_new_element_local);

class outgame_ui_window_apiMail_new_element_server : public MailCell {
 public:
  FIELDS(MailCell, text_expTime, OnClick_reward);

  void Initialize(const Value& value) override {
    MailCell::Initialize(value);
    mail = value.As<ServerLetter>();
    Frame();
  }

  void Frame() override {
    if (!mail) return;
    const TimeSpan left = mail->expTime() - Main_serverStatus::Now();
    if (!untilExpiry.Ticked(left)) return;
    text_expTime->GetNode().SetActive(left.TotalDays() < kDaysWorthCounting);
    text_expTime->SetText(Format(data_language::Get_element("global", "remainingTime"),
                                 Extension_TimeSpan::ToString_ShortLanguage(left)));
  }

  void OnClick_reward() {
    if (!mail || IsClaimed(*mail) || mail->expTime() <= Main_serverStatus::Now()) return;
    if (!Offers::HasRoomFor(mail->rewardItem)) return;

    const UserData::Ads& ads = *User::userData->ads;
    const UserData::Ads::Level before = ads.Get_ads_level();
    if (const auto result = User::userData->api->RewardMail(mail->index, mail->rewardItem)) {
      const int gained = ads.Get_ads_level().totalExperience - before.totalExperience;
      if (result->adsExperience > 0) outgame::ins->ShowAdsLevel(before.level, before.experience, gained);
      outgame::ins->ShowReward(*result);
    }
    ServerMail().onListChanged.Invoke();
  }

  Ref<engine::Text> text_expTime;

 private:
  const ServerLetter* mail = nullptr;
  Countdown untilExpiry;
};
REGISTER_CLASS(outgame_ui_window_apiMail_new_element_server);
