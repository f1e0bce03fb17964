// What the server has for the player: coupons, the notice, mails and the answers of customer support.
#include <algorithm>

#include "App/BuildHelper_Asset.h"
#include "App/Server/Reply.h"
#include "User/Account/ServerData.h"
#include "User/Shop/API.h"

using engine::Json;
using ErrorCode = APIServer::ErrorCode;
using Letter = User::ServerData::Mail::Element;
using Thread = User::ServerData::CS::Element;

namespace {

User::UseCouponFailReason CouponFailure(ErrorCode code) {
  using enum User::UseCouponFailReason;
  switch (code) {
    case ErrorCode::ERROR_COUPON_EXPIRED: return couponExpired;
    case ErrorCode::ERROR_COUPON_GROUP_ALREADY_USED: return couponGroupAlreadyUsed;
    case ErrorCode::ERROR_COUPON_ALREADY_USED: return couponAlreadyUsedByOthers;
    case ErrorCode::ERROR_COUPON_GROUP_NOT_FOUND:
    case ErrorCode::ERROR_COUPON_CODE_FORMAT_WRONG: return wrongCoupon;
    default: return serverError;
  }
}

// Calls may overlap, and then bring the same things twice.
template <class T>
void AppendNew(std::deque<T>& held, const std::vector<T>& received, int T::*index) {
  for (const T& one : received) {
    if (std::none_of(held.begin(), held.end(), [&](const T& other) { return other.*index == one.*index; }))
      held.push_back(one);
  }
}

// For the many replies whose empty result says "nothing new". `take` returns what Accept said.
APIServer::Callbacks TakeResult(std::function<bool(Reply&)> take, User::Done onSuccess, User::OnFail onFail) {
  return Reply::Guarded(
      [take, onSuccess](Reply& reply) {
        if (reply.HasResult() ? take(reply) : reply.Accept()) CallIfGiven(onSuccess);
      },
      onFail);
}

bool TakeMails(Reply& reply) {
  const int lastIndex = reply.Read<int>(reply.result(), "lastIndex");
  std::vector<Letter> mails;
  for (const Json& mail : reply.ReadOptional<std::vector<Json>>(reply.result()["mails"])) {
    mails.push_back({reply.Read<int>(mail, "idx"), reply.ReadOptional<std::string>(mail["info"]),
                     reply.Read<int64_t>(mail, "expirationTime"), reply.ReadReward(mail, "reward")});
  }
  if (!reply.Accept()) return false;

  auto& box = User::serverData->mail;
  box.lastIndex = lastIndex;
  AppendNew(box.list, mails, &Letter::index);
  if (!mails.empty()) box.onListChanged.Invoke();
  return true;
}

void TakeState(Thread& thread, const Thread& received) {
  thread.closedTime = received.closedTime;
  thread.lastUpdated = received.lastUpdated;
  thread.updateCount = received.updateCount;
}

bool TakeThreadList(Reply& reply) {
  const int lastIndex = reply.Read<int>(reply.result(), "lastIndex");
  const auto fresh = reply.ReadOptional<std::vector<Thread>>(reply.result()["newList"]);
  const auto updates = reply.ReadOptional<std::vector<Thread>>(reply.result()["updateList"]);
  if (!reply.Accept()) return false;

  auto& cs = User::serverData->cs;
  cs.lastIndex = lastIndex;
  for (const Thread& received : fresh) {
    if (cs.Get_CsElement(received.idx)) continue;
    Thread& thread = cs.list.emplace_back(
        Thread{.idx = received.idx, .title = received.title, .createdTime = received.createdTime, .needUpdate = true});
    TakeState(thread, received);
    thread.onChanged.Invoke();
  }
  if (!fresh.empty()) cs.onListChanged.Invoke();

  for (const Thread& received : updates) {
    Thread* thread = cs.Get_CsElement(received.idx);
    if (!thread) continue;
    if (thread->updateCount < received.updateCount) {
      TakeState(*thread, received);
      thread->needUpdate = true;
    }
    thread->onChanged.Invoke();
  }
  if (!updates.empty()) cs.onListChanged.Invoke();
  return true;
}

// The answer to a reply only updates the thread that was written to; the others bring a whole thread.
bool TakeThread(Reply& reply, std::optional<int> writtenTo) {
  Json head = reply.Read<Json>(reply.result(), "cs");
  if (writtenTo) head.Set("idx", *writtenTo);
  const auto received = reply.Read<Thread>(head);
  const Json& holder = reply.result().Find("replyLastIndex") ? reply.result() : head;
  const int replyLastIndex = reply.Read<int>(holder, "replyLastIndex");
  const auto replies = reply.ReadOptional<std::vector<Thread::Reply>>(reply.result()["newReplyList"]);
  if (!reply.Accept()) return false;

  auto& cs = User::serverData->cs;
  Thread* thread = cs.Get_CsElement(received.idx);
  if (!thread && writtenTo) return true;
  if (!thread) thread = &cs.list.emplace_back(Thread{.idx = received.idx});
  if (!writtenTo) {
    thread->uid = received.uid;
    thread->title = received.title;
    thread->createdTime = received.createdTime;
  }
  TakeState(*thread, received);
  thread->needUpdate = false;
  thread->replyLastIndex = replyLastIndex;
  AppendNew(thread->replies, replies, &Thread::Reply::idx);
  cs.onListChanged.Invoke();
  thread->onChanged.Invoke();
  return true;
}

bool TakeWholeThread(Reply& reply) { return TakeThread(reply, std::nullopt); }

}  // namespace

void User::API_UseCoupon(Text couponCode, std::function<void(const RewardResult&)> onSuccess,
                         std::function<void(UseCouponFailReason)> onFail) {
  if (!isLogedIn() || !userData) return CallIfGiven(onFail, UseCouponFailReason::wrongParam);
  const auto& used = userData->api->usedCoupons;
  if (std::count(used.begin(), used.end(), couponCode)) return CallIfGiven(onFail, UseCouponFailReason::youAlreadyUsed);

  const auto onReply = [=](Reply& reply) {
    const RewardItem_FromJson reward = reply.ReadReward(reply.result(), "reward");
    if (!reply.Accept()) return;
    const auto result = userData->api->UseCoupon(couponCode, reward);
    if (!result) return CallIfGiven(onFail, UseCouponFailReason::youAlreadyUsed);
    SaveAll();  // the server will not give it a second time
    CallIfGiven(onSuccess, *result);
  };
  const auto refused = [onFail](ErrorCode code) { CallIfGiven(onFail, CouponFailure(code)); };
  APIServer::ins->UseCoupon(userAuth->GetAuthJson(), couponCode, Reply::Guarded(onReply, refused));
}

void User::API_GetNotice(Done onSuccess, OnFail onFail) {
  const auto onReply = [onSuccess](Reply& reply) {
    if (reply.HasResult()) {
      const auto message = reply.Read<std::string>(reply.result(), "notice");
      const int updateVersion = reply.Read<int>(reply.result(), "updateVersion");
      if (!reply.Accept()) return;
      serverData->notice.message = message;
      serverData->notice.updateVersion = updateVersion;
      serverData->notice.onChanged.Invoke();
    }
    CallIfGiven(onSuccess);
  };
  APIServer::ins->GetNotice(BuildHelper_Asset::Current().GetPlatformName(),
                            serverData->notice.updateVersion.value_or(-1), Reply::Open(onReply, onFail));
}

void User::API_GetMails(Done onSuccess, OnFail onFail) {
  if (!Reply::RequireAccount(onFail)) return;
  APIServer::ins->GetMails(userAuth->GetAuthJson(), BuildHelper_Asset::Current().GetPlatformName(),
                           serverData->mail.lastIndex, TakeResult(TakeMails, onSuccess, onFail));
}

void User::API_GetCsList(Done onSuccess, OnFail onFail) {
  if (!Reply::RequireAccount(onFail)) return;
  APIServer::ins->GetCSList(userAuth->GetAuthJson(), serverData->cs.lastIndex, serverData->cs.Get_NeedUpdateIndexes(),
                            TakeResult(TakeThreadList, onSuccess, onFail));
}

void User::API_GetCsItem(int targetCsIdx, Done onSuccess, OnFail onFail) {
  if (!Reply::RequireAccount(onFail)) return;
  APIServer::ins->GetCSItem(userAuth->GetAuthJson(), targetCsIdx,
                            serverData->cs.Get_CsElement_ReplyLastIndex(targetCsIdx),
                            TakeResult(TakeWholeThread, onSuccess, onFail));
}

void User::API_WriteNewCS(Text title, Text reply, Done onSuccess, OnFail onFail) {
  if (!Reply::RequireAccount(onFail)) return;
  APIServer::ins->WriteNewCS(userAuth->GetAuthJson(), title, reply, TakeResult(TakeWholeThread, onSuccess, onFail));
}

void User::API_WriteReplyToCS(int targetCsIdx, Text reply, Done onSuccess, OnFail onFail) {
  if (!Reply::RequireAccount(onFail)) return;
  const auto take = [targetCsIdx](Reply& answer) { return TakeThread(answer, targetCsIdx); };
  APIServer::ins->WriteReplyToCS(userAuth->GetAuthJson(), targetCsIdx, reply,
                                 serverData->cs.Get_CsElement_ReplyLastIndex(targetCsIdx),
                                 TakeResult(take, onSuccess, onFail));
}
