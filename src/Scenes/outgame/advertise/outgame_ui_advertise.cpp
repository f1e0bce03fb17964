#include "Scenes/outgame/advertise/outgame_ui_advertise.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Progress/Task.h"
#include "User/Shop/Daily.h"

namespace {

bool HasWon(std::string_view floor) {
  return User::userData->task->Get_isCleared(UserData::Task::Type::stage, floor, 1);
}

bool IsDailyRewardDue() {
  return User::userData->dailyReward->Get_CanReward(User::userData->Get_current_dateIndex()) && HasWon("1-2");
}

bool IsSaveAdviceDue() {
  return !User::userData->task->Get_isCleared(UserData::Task::Type::advertise, "saveData", 1) && HasWon("7-1") &&
         User::userAuth && User::userAuth->socialType != SocialType::ANONYMOUS;
}

}  // namespace

DESCRIBE(outgame_ui_advertise, outgame_ui_dueLayer, obj_inputBlocker);

void outgame_ui_advertise::SearchAndPlay() {
  if (IsDailyRewardDue() && MayPrompt("dailyReward")) return Play("dailyReward");
  if (IsSaveAdviceDue() && MayPrompt("saveData")) return Play("saveData");
  SetPlaying(false);
}

void outgame_ui_advertise::Play(std::string_view advertiseID) {
  outgame::Ui().selector->prefabSwapper().CloseAll();
  SetPlaying(Open(advertiseID));
  if (isPlaying) User::userData->task->Add_Progress(UserData::Task::Type::advertise, advertiseID, 1);
}

void outgame_ui_advertise::OnAdvertiseClosed() {
  prefabSwapper().CloseAll();
  SearchAndPlay();
}

void outgame_ui_advertise::SetPlaying(bool value) {
  isPlaying = value;
  obj_inputBlocker->SetActive(value);
}

DESCRIBE(outgame_ui_advertise_base, Component, canvasGroup, On_Esc);

void outgame_ui_advertise_base::Created() {
  canvasGroup->alpha = 0;
  alphaDrawDelay = 0.3f;
}

void outgame_ui_advertise_base::Frame() {
  if (alphaDrawDelay > 0) {
    alphaDrawDelay -= Time::Delta();
  } else {
    canvasGroup->alpha = std::min(canvasGroup->alpha + Time::Delta() * 4, 1.0f);
  }
}

void outgame_ui_advertise_base::CloseInto(std::string_view window, const Value& value) {
  outgame::Ui().window->Open(window, value);
  Close();
}
