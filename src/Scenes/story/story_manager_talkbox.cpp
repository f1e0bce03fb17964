/*
 * Moves the talk box in and out and fits its face, name plate and text to whoever speaks. The
 * printer drives the contents: for a new line it calls SetTalkerIcon and then MakeRoom, which
 * decides from name, setting and picture what is visible. The panel's own state is set when a move
 * starts and when it ends, and the printer reads it to keep the tap marker off until the panel
 * stands. Initialize must come first, because choosing a face goes through the story.
 */
#include "Scenes/story/story_manager_talkbox.h"

#include "App/Main.h"
#include "App/Main_AtlasHolder.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Scenes/story/story.h"
#include "Scenes/story/story_closeup.h"
#include "Scenes/story/story_manager.h"
#include "Scenes/story/story_manager_talkbox_Printer.h"
#include "Utilities/Layout/Extensions_Ui.h"

namespace KervoStory {

REGISTER_CLASS(story_manager_talkbox);
void story_manager_talkbox::Describe(Class<story_manager_talkbox>& c) {
  c.Base<Component>();
  MEMBERS(talkerIconObj, talkerIcon, closeUp, talkTextScroll, nameText, talkText, nextIcon, talkbox_animator, printer,
          talkerFrame, namePlate, words, indentBesideIcon);
}

void story_manager_talkbox::Initialize(story& scene) {
  root = &scene;
  state = TalkboxState::Hide;
  printer->Initialize();
  SetShowTalkerIcon(false);
}

Routine story_manager_talkbox::ShowTalkbox() {
  return Move(TalkboxState::Showing, TalkboxState::Show, "Show", "story_ui_talkbox_show");
}

Routine story_manager_talkbox::HideTalkbox() {
  return Move(TalkboxState::Hiding, TalkboxState::Hide, "Hide", "story_ui_talkbox_hide");
}

// The state also tells a move whether it has been overtaken. If HideTalkbox is called during
// ShowTalkbox, Showing becomes Hiding; the first routine stops waiting and must not write Show
// over it.
Routine story_manager_talkbox::Move(TalkboxState onTheWay, TalkboxState arrived, std::string_view trigger,
                                    std::string_view stateName) {
  state = onTheWay;
  // The printer sets the marker again only in a later step, so it has to go off here before the
  // panel starts to move.
  nextIcon->SetActive(false);
  // A trigger that found the panel already there is still set, and would undo this move.
  talkbox_animator->ResetTrigger("Show");
  talkbox_animator->ResetTrigger("Hide");
  talkbox_animator->SetTrigger(trigger);
  co_await Until([&] { return state != onTheWay || talkbox_animator->StateName() == stateName; });
  if (state == onTheWay) state = arrived;
}

std::string story_manager_talkbox::IconCodeOf(std::string_view talker_id) {
  if (talker_id.starts_with("player")) return "character.player.player";
  for (std::string_view kind : {"hero", "etc", "pet"}) {
    if (talker_id.starts_with(kind)) return Concat("character.", kind, ".", talker_id);
  }
  // "npc_guard" becomes "character.npc.npc_guard". Without an underscore the whole id serves as
  // the kind: "guard" gives "character.guard.guard".
  return Concat("character.", talker_id.substr(0, talker_id.find('_')), ".", talker_id);
}

void story_manager_talkbox::SetTalkerIcon(std::string_view talker_id) {
  if (!talkerIconObj || talker_id.empty()) return;
  auto known = talkerIconCache.find(talker_id);
  // A null picture is cached too, so each id is looked up once.
  if (known == talkerIconCache.end()) {
    known = talkerIconCache.emplace(talker_id, Main::ins()->atlasHolder->Get_Icon(IconCodeOf(talker_id))).first;
  }
  talkerIcon->SetSprite(known->second);
  talkerIcon->SetAlpha(1);
  // The close-up replaces the picture if it can show this talker; an id without a picture is
  // passed on as empty. The sprite stays set on the disabled image, since MakeRoom takes it as
  // proof of a face.
  talkerIcon->SetEnabled(!closeUp->Show(known->second ? talker_id : "", root->manager()->GetNode()));
  MakeRoom(namePlate->IsActiveSelf());
}

void story_manager_talkbox::SetShowTalkerIcon(bool show) {
  showTalkerIcon = show;
  if (talkerIcon) talkerIconObj->SetActive(show);
  MakeRoom(namePlate->IsActiveSelf());
}

void story_manager_talkbox::MakeRoom(bool hasTalker) {
  const bool showsFace = hasTalker && showTalkerIcon && talkerIcon && talkerIcon->GetSprite();
  namePlate->SetActive(hasTalker);
  talkerFrame->SetActive(showsFace);
  Extensions_RectTransform::SetLeft(engine::RectTransform::Of(*words), showsFace ? indentBesideIcon : 0);
}

}  // namespace KervoStory
