// The calls that hand out what stands in content.json.
#include <algorithm>

#include "Call.h"

using engine::Json;

namespace {

// A thing without an expirationTime gets now in its place, and as now < now is false, it doesn't
// expire. The very millisecond of expiry still counts as in time.
bool HasExpired(const Json& thing, int64_t now) { return thing["expirationTime"].AsInteger().value_or(now) < now; }

}  // namespace

Json GetServerStatus(Call& call) {
  return Json::Object{{"version", call.content["version"]}, {"status", call.content["status"]}, {"time", call.now}};
}

Json GetCurrentTime(Call& call) { return Json::Object{{"time", call.now}}; }

Json GetNotice(Call& call) {
  const Json& notice = call.content["notice"];
  // Version 3 goes to a client that has checked 2, but not to one that has checked 3. A notice
  // without updateVersion compares as smaller than any number and isn't sent.
  return notice["updateVersion"].AsInteger() > call.Integer("checkedVersion") ? notice : Json();
}

Json GetMails(Call& call) {
  const int64_t known = call.Integer("lastIndex");
  int64_t lastIndex = known;
  Json::Array mails;
  // A copy, because the mail is changed below and the content must stay as it is.
  for (Json mail : call.content["mails"].Items()) {
    const int64_t index = mail["idx"].AsInteger().value_or(0);
    // A negative index is outside the "already known" test, so such a mail is sent each time until
    // it expires. With 3 known, mails 2, 4 and -1 give 4 and -1, and lastIndex becomes 4.
    if ((index >= 0 && index <= known) || HasExpired(mail, call.now)) continue;
    lastIndex = std::max(lastIndex, index);
    // The client gets these two as JSON written out in a text, not as nested objects.
    mail.Set("info", mail["info"].ToString()).Set("reward", mail["reward"].ToString());
    mails.push_back(std::move(mail));
  }
  return Json::Object{{"lastIndex", lastIndex}, {"mails", std::move(mails)}};
}

Json UseCoupon(Call& call) {
  constexpr size_t kCodeLength = 16;
  std::string code = call.data["coupon_code"].Text();
  const auto isPlain = [](unsigned char letter) { return std::isalnum(letter); };
  if (code.size() != kCodeLength || !std::all_of(code.begin(), code.end(), isPlain)) throw Info::CouponFormatWrong;
  // Players may type small letters, but the lookup is by capitals, so the codes in the content
  // must be written in capitals.
  for (char& letter : code) letter = static_cast<char>(std::toupper(letter));

  const Json& coupon = call.content["coupons"][code];
  if (coupon.IsNull()) throw Info::CouponNotFound;
  const Json granted = Json::Object{{"reward", coupon["reward"].ToString()}};
  Database& database = call.database;
  // The first answer may never have arrived. A save that has had the reward knows the code and takes none again.
  if (!database.Row("SELECT 1 FROM coupons WHERE uid = ? AND code = ?", {call.uid, code}).IsNull()) return granted;
  if (HasExpired(coupon, call.now)) throw Info::CouponExpired;
  if (!database.Row("SELECT 1 FROM coupons WHERE uid = ? AND couponGroup = ?", {call.uid, coupon["group"]}).IsNull()) {
    throw Info::CouponGroupAlreadyUsed;
  }
  // Looks for the code under any player, and also finds the rows whose uid Withdraw has set to
  // NULL.
  if (coupon["single"].AsBool() == true && !database.Row("SELECT 1 FROM coupons WHERE code = ?", {code}).IsNull()) {
    throw Info::CouponAlreadyUsed;
  }
  // The values go by position, in the order of the table's columns. Its primary key also holds a
  // player to one coupon of a group.
  database.Rows("INSERT INTO coupons VALUES (?, ?, ?)", {call.uid, coupon["group"], code});
  return granted;
}
