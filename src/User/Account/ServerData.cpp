#include "User/Account/ServerData.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "User/Shop/API.h"
#include "Utilities/Time/UnixTime.h"

using engine::Class;
using ServerData = User::ServerData;
using Mail = ServerData::Mail;
using CS = ServerData::CS;
using MetaBox = ServerData::SavedDataMetaBox;

namespace {

DateTime Now() { return UserServices::Get().serverNow(); }

bool IsNew(const Mail::Element& mail) {
  const auto& used = User::userData->api->usedMails;
  return std::find(used.begin(), used.end(), mail.index) == used.end() && mail.expTime() >= Now();
}

std::vector<const Mail::Element*> MailsThatAre(bool areNew, const Mail& box) {
  std::vector<const Mail::Element*> mails;
  for (const Mail::Element& mail : box.list) {
    if (IsNew(mail) == areNew) mails.push_back(&mail);
  }
  return mails;
}

void SortBySlot(std::vector<User::SaveDataMeta>& metas) {
  std::stable_sort(metas.begin(), metas.end(), [](const auto& a, const auto& b) { return a.saveSlot < b.saveSlot; });
}

}  // namespace

void ServerData::Describe(Class<ServerData>& c) { MEMBERS(notice, mail, cs); }

void ServerData::Notice::Describe(Class<Notice>& c) { MEMBERS(message, updateVersion); }

void Mail::Describe(Class<Mail>& c) { MEMBERS(lastIndex, list); }

void Mail::Element::Describe(Class<Element>& c) { MEMBERS(index, info, expTimeRaw, rewardItem); }

void CS::Describe(Class<CS>& c) { MEMBERS(lastIndex, list); }

void CS::Element::Describe(Class<Element>& c) {
  c.Field("idx", &Element::idx).Required();
  MEMBERS(uid, title);
  c.Field("createdTime", &Element::createdTime).AsNumber();
  c.Field("closedTime", &Element::closedTime).AsNumber();
  c.Field("lastUpdated", &Element::lastUpdated).AsNumber();
  MEMBERS(updateCount, replies, replyLastIndex, needUpdate);
}

void CS::Element::Reply::Describe(Class<Reply>& c) {
  c.Field("idx", &Reply::idx).Required();
  MEMBERS(talker);
  c.Field("message", &Reply::message).Alias("reply");  // the server's name for it
  c.Field("createdTime", &Reply::createdTime).AsNumber();
}

DateTime Mail::Element::expTime() const { return UnixTime::DateTimeFromUnixTimestampMillis(expTimeRaw); }

std::string Mail::Element::GetLocalizedInfo(std::string_view locale) const {
  if (const auto text = engine::Json::Parse(info).value_or(nullptr)[locale].AsText()) return *text;
  engine::LogWarning("Error parsing mail json info: ", info);
  return info;
}

std::vector<const Mail::Element*> Mail::Get_newMails() const { return MailsThatAre(true, *this); }
std::vector<const Mail::Element*> Mail::Get_oldMails() const { return MailsThatAre(false, *this); }
bool Mail::HasNewMails() const { return std::any_of(list.begin(), list.end(), IsNew); }

std::vector<int> CS::Get_NeedUpdateIndexes() const {
  std::vector<int> open;
  for (const Element& thread : list) {
    if (!thread.closedTime) open.push_back(thread.idx);
  }
  return open;
}

CS::Element* CS::Get_CsElement(int idx) {
  const auto found = std::find_if(list.begin(), list.end(), [idx](const Element& thread) { return thread.idx == idx; });
  return found == list.end() ? nullptr : &*found;
}

int CS::Get_CsElement_ReplyLastIndex(int idx) {
  const Element* thread = Get_CsElement(idx);
  return thread ? thread->replyLastIndex : -1;
}

bool CS::Get_HasNew() const {
  return std::any_of(list.begin(), list.end(), [](const Element& thread) { return thread.needUpdate; });
}

bool MetaBox::CacheExpired() const { return !nextCacheExpireTime || *nextCacheExpireTime < Now(); }

bool MetaBox::CanRefresh() const { return CacheExpired() || !nextRefreshTime || *nextRefreshTime <= Now(); }

void MetaBox::RefreshValidAfterSeconds(int seconds) { nextRefreshTime = Now().AddSeconds(seconds); }

int MetaBox::GetRefreshValidAfterSeconds() const {
  return CanRefresh() ? 0 : static_cast<int>((*nextRefreshTime - Now()).TotalSeconds());
}

void MetaBox::SetSavedDataMetaList(std::vector<SaveDataMeta> metas) {
  SortBySlot(metas);
  list = std::move(metas);
  nextCacheExpireTime = Now().AddSeconds(60);
  OnChanged.Invoke();
}

void MetaBox::SetSavedDataMeta(int saveSlot, const SaveDataMeta& meta) {
  if (!list) list.emplace();
  std::erase_if(*list, [saveSlot](const SaveDataMeta& held) { return held.saveSlot == saveSlot; });
  list->push_back(meta);
  SortBySlot(*list);
  OnChanged.Invoke();
}

std::optional<User::SaveDataMeta> MetaBox::GetSavedDataMeta(int saveSlot) const {
  if (!list) return {};
  const auto found =
      std::find_if(list->begin(), list->end(), [saveSlot](auto& meta) { return meta.saveSlot == saveSlot; });
  return found == list->end() ? std::nullopt : std::optional(*found);
}
