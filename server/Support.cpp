// The player's threads with customer support.
#include <algorithm>

#include "Call.h"

using engine::Json;

namespace {

constexpr size_t kMaxTitle = 200, kMaxReply = 4000;
constexpr int64_t kMaxRepliesADay = 50, kDayMilliseconds = 24 * 3600 * 1000;

Json OwnThread(Call& call, int64_t idx) {
  Json thread = call.database.Row("SELECT * FROM threads WHERE idx = ? AND uid = ?", {idx, call.uid});
  if (thread.IsNull()) throw Info::DataNotFound;
  return thread;
}

Json ThreadSince(Call& call, int64_t idx, int64_t replyLastIndex) {
  Json thread = OwnThread(call, idx);
  Json::Array replies = call.database.Rows(
      "SELECT idx, talker, reply, createdTime FROM replies WHERE thread = ? AND idx > ? ORDER BY idx",
      {idx, replyLastIndex});
  const Json last = replies.empty() ? replyLastIndex : replies.back()["idx"];
  return Json::Object{{"cs", std::move(thread)}, {"replyLastIndex", last}, {"newReplyList", std::move(replies)}};
}

// Whatever the request says, its writer is the player.
void AddReply(Call& call, int64_t idx) {
  const Json today = call.database.Row(
      "SELECT COUNT(*) AS count FROM replies JOIN threads ON thread = threads.idx WHERE uid = ? AND "
      "replies.createdTime > ?",
      {call.uid, call.now - kDayMilliseconds});
  if (today["count"].AsInteger() >= kMaxRepliesADay) throw Info::RateLimitExceeded;
  call.database.Rows("INSERT INTO replies (thread, talker, reply, createdTime) VALUES (?, 'user', ?, ?)",
                     {idx, call.Text("reply", kMaxReply), call.now});
  call.database.Rows("UPDATE threads SET lastUpdated = ?, updateCount = updateCount + 1 WHERE idx = ?",
                     {call.now, idx});
}

}  // namespace

Json GetThreads(Call& call) {
  const int64_t known = call.Integer("lastIndex");
  const Json::Array& watched = call.data["updateIndexList"].Items();
  int64_t lastIndex = known;
  Json::Array fresh, updates;
  for (const Json& thread : call.database.Rows("SELECT * FROM threads WHERE uid = ? ORDER BY idx", {call.uid})) {
    const int64_t idx = *thread["idx"].AsInteger();
    lastIndex = std::max(lastIndex, idx);
    if (idx > known) fresh.push_back(thread);
    if (std::any_of(watched.begin(), watched.end(), [idx](const Json& one) { return one.AsInteger() == idx; }))
      updates.push_back(thread);
  }
  return Json::Object{{"lastIndex", lastIndex}, {"newList", std::move(fresh)}, {"updateList", std::move(updates)}};
}

Json GetThread(Call& call) { return ThreadSince(call, call.Integer("cs_idx"), call.Integer("replyLastIndex")); }

Json WriteThread(Call& call) {
  const Json thread =
      call.database.Row("INSERT INTO threads (uid, title, createdTime, updateCount) VALUES (?, ?, ?, 0) RETURNING idx",
                        {call.uid, call.Text("title", kMaxTitle), call.now});
  AddReply(call, *thread["idx"].AsInteger());
  return ThreadSince(call, *thread["idx"].AsInteger(), -1);
}

Json WriteReply(Call& call) {
  const int64_t idx = call.Integer("cs_idx");
  if (!OwnThread(call, idx)["closedTime"].IsNull()) throw Info::ThreadClosed;
  AddReply(call, idx);
  return GetThread(call);
}
