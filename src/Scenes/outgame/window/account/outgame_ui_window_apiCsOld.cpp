#include <algorithm>
#include <optional>
#include <vector>

#include "App/Server/Main_serverStatus.h"
#include "Engine/Core/Utf8.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Engine/Ui/TextField.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/Countdown.h"
#include "User/Account/ServerData.h"
#include "User/Account/User.h"
#include "Utilities/AppServices.h"
#include "Utilities/Layout/Extensions_Ui.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Time/UnixTime.h"
#include "Utilities/Widgets/ui_button_selectable.h"

namespace {

using Ticket = User::ServerData::CS::Element;

// Says so when it is.
bool IsTooShort(const engine::TextField& field, size_t least, std::string_view complaint) {
  if (engine::Utf8::Length(field.GetText()) >= least) return false;
  outgame::Ui().toast->Print_LanguageCode(complaint, {static_cast<int>(least)});
  return true;
}

void EmptyField(const Ref<engine::TextField>& field) {
  if (field) field->SetText("");
}

}  // namespace

class outgame_ui_window_apiCsOld_cs_reply_element : public Component, public IPrefabInitializable {
 public:
  FIELDS(Component, text_message);

  void Initialize(const Value& value) override {
    const Ticket::Reply& reply = *value.As<Ticket::Reply>();
    text_message->SetText(
        Concat(reply.talker == "user" ? AppServices::Text("label", "support.me") : "GM", " : ", reply.message));
  }

  Ref<engine::Text> text_message;
};
REGISTER_CLASS(outgame_ui_window_apiCsOld_cs_reply_element);

// One conversation. It fetches the replies by itself when the server has newer ones.
class outgame_ui_window_apiCsOld_cs : public Observer_MultiRefresher_NeedInitialize {
 public:
  FIELDS(Observer_MultiRefresher_NeedInitialize, pooler, text_title, text_createdTime, obj_submit, obj_isDone, scroll,
         input_reply, OnClick_Refresh, OnClick_Submit);

  void Show(Ticket& ticket) {
    element = &ticket;
    input_reply->SetText("");
    Initialize();
    OnChanged();
    scroll->ScrollToBottom();
  }

  void OnClick_Refresh() {
    if (nextCoolTime > Main_serverStatus::Now()) return outgame::Ui().toast->Print_LanguageCode("tryAgainLater");
    nextCoolTime = Main_serverStatus::Now().AddSeconds(10);
    MainController_serverAPI::Manual_GetCsList();
  }

  void OnClick_Submit() {
    if (IsTooShort(*input_reply, 20, "support_shortMessage")) return;
    MainController_serverAPI::Manual_WriteReplyToCS(element->idx, input_reply->GetText(),
                                                    [field = input_reply] { EmptyField(field); });
  }

  PrefabPooler pooler;
  Ref<engine::Text> text_title, text_createdTime;
  Ref<Node> obj_submit, obj_isDone;
  Ref<engine::ScrollView> scroll;
  Ref<engine::TextField> input_reply;

 private:
  void Set_refreshers() override { refreshers = {&element->onChanged}; }

  void OnChanged() override {
    const DateTime created = UnixTime::DateTimeFromUnixTimestampMillis(element->createdTime).ToLocalTime();
    text_title->SetText(element->title.value_or(""));
    Extensions_Text::SetTextWithEllipsis(*text_title);
    text_createdTime->SetText(Extensions_DateTime::ToString_Language_Full(created));

    std::vector<Value> replies;
    for (const Ticket::Reply& reply : element->replies) replies.emplace_back(&reply);
    pooler.ClearAndPool(replies);
    obj_isDone->SetActive(element->closedTime.has_value());
    obj_submit->SetActive(!element->closedTime);
    if (element->needUpdate) MainController_serverAPI::Manual_GetCsItem(element->idx);
  }

  static inline std::optional<DateTime> nextCoolTime;
  Ticket* element = nullptr;
};
REGISTER_CLASS(outgame_ui_window_apiCsOld_cs);

class outgame_ui_window_apiCsOld_new : public Component {
 public:
  FIELDS(Component, input_title, input_reply, OnClick_Submit);

  void OnClick_Submit() {
    if (IsTooShort(*input_title, 5, "support_shortSubject")) return;
    if (IsTooShort(*input_reply, 30, "support_shortMessage")) return;
    MainController_serverAPI::Manual_WriteNewCS(input_title->GetText(), input_reply->GetText(),
                                                [title = input_title, reply = input_reply] {
                                                  EmptyField(title);
                                                  EmptyField(reply);
                                                });
  }

  Ref<engine::TextField> input_title, input_reply;
};
REGISTER_CLASS(outgame_ui_window_apiCsOld_new);

// The player's conversations with support: their list, and beside it the chosen one or the form for a new one.
class outgame_ui_window_apiCsOld : public Component, public IOn_Esc {
 public:
  FIELDS(Component, cs, cslist, newCs, OnClick_New);

  std::optional<int> selectedCs() const { return _selectedCs; }
  void Set_selectedCs(std::optional<int> idx) {
    _selectedCs = idx;
    OpenPanel();
    OnSelectedCsChanged.Invoke();
  }

  void Enabled() override { OpenPanel(); }
  void OnClick_New() { Set_selectedCs({}); }
  void On_Esc() override { outgame::Ui().window->Open("menu"); }

  Ref<outgame_ui_window_apiCsOld_cs> cs;
  Ref<Node> cslist, newCs;
  Refresher OnSelectedCsChanged;

 private:
  void OpenPanel() {
    Ticket* ticket = _selectedCs ? User::serverData->cs.Get_CsElement(*_selectedCs) : nullptr;
    newCs->SetActive(!ticket);
    cs->GetNode().SetActive(ticket != nullptr);
    if (ticket) cs->Show(*ticket);
  }

  std::optional<int> _selectedCs;
};
REGISTER_CLASS(outgame_ui_window_apiCsOld);

// The newest first.
class outgame_ui_window_apiCsOld_list : public Observer_MultiRefresher {
 public:
  FIELDS(Observer_MultiRefresher, hasList, noList, pooler);

  Ref<Node> hasList, noList;
  PrefabPooler pooler;

 private:
  void Set_refreshers() override { refreshers = {&User::serverData->cs.onListChanged}; }

  void OnChanged() override {
    std::vector<const Ticket*> tickets;
    for (const Ticket& ticket : User::serverData->cs.list) tickets.push_back(&ticket);
    std::ranges::stable_sort(tickets, std::greater(), &Ticket::createdTime);
    hasList->SetActive(!tickets.empty());
    noList->SetActive(tickets.empty());
    pooler.ClearAndPool(tickets);
  }
};
REGISTER_CLASS(outgame_ui_window_apiCsOld_list);

class outgame_ui_window_apiCsOld_list_element : public Observer_MultiRefresher_PrefabElement<Ticket> {
 public:
  FIELDS(Observer_MultiRefresher, text_title, text_updatedTime, obj_needUpdate, obj_isClosed, button, OnClick);

  void OnClick() { root().Set_selectedCs(myData()->idx); }

  void Frame() override {
    const TimeSpan age = User::userData->Get_time_calculated() - updatedTime;
    if (sinceUpdate.Ticked(age))
      text_updatedTime->SetText(
          Format(AppServices::Text("label", "support.ago"), Extension_TimeSpan::ToString_ShortLanguage(age)));
  }

  Ref<engine::Text> text_title, text_updatedTime;
  Ref<Node> obj_needUpdate, obj_isClosed;
  Ref<ui_button_selectable> button;

 private:
  outgame_ui_window_apiCsOld& root() const { return *GetNode().GetAbove<outgame_ui_window_apiCsOld>(); }

  void Set_refreshers() override {
    refreshers = {&root().OnSelectedCsChanged, &User::serverData->cs.Get_CsElement(myData()->idx)->onChanged};
  }

  void Initialize() override {
    text_title->SetText(myData()->title.value_or(""));
    Extensions_Text::SetTextWithEllipsis(*text_title);
    OnChanged();
  }

  void OnChanged() override {
    obj_needUpdate->SetActive(myData()->needUpdate);
    obj_isClosed->SetActive(myData()->closedTime.has_value());
    button->selected = root().selectedCs() == myData()->idx;
    updatedTime = UnixTime::DateTimeFromUnixTimestampMillis(myData()->lastUpdated);
  }

  DateTime updatedTime;
  Countdown sinceUpdate;
};
REGISTER_CLASS(outgame_ui_window_apiCsOld_list_element);
