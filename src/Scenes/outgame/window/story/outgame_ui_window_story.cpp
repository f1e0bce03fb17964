/*
 * Lets the player look at story pictures and replay stories already seen. The window picks the
 * tab, the album makes an element for each illustration, and each page lists the viewed stories of
 * one type, drawing itself again when the user's story data changes. Node names carry meaning
 * here: tab buttons and pages are matched to a StoryType by name, so renaming a node changes what
 * it stands for. A replay leaves for the story scene and takes along a callback that leads back to
 * the same tab.
 */
#include <algorithm>
#include <optional>
#include <vector>

#include "App/Main.h"
#include "Data/Language/Language.h"
#include "Data/Progress/Story.h"
#include "Data/data.h"
#include "Engine/Core/Enum.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Progress/Story.h"
#include "Utilities/AppServices.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Widgets/ui_button_selectable.h"
#include "Utilities/Widgets/ui_global_tab.h"

// All that the story has shown, to be seen again: the album, and a page for each type of story.
class outgame_ui_window_story : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  FIELDS(Component, tab);

  // The page of a type that has no stories would stay empty for ever.
  void Created() override {
    for (const auto& button : tab->tab_buttons()) {
      const auto type = engine::ParseEnum<data_story_element::StoryType>(button->GetNode().Name());
      const auto isOfType = [&](const data_story_element* story) { return story->storyType == type; };
      // A button whose name is no StoryType parses to nothing and is left as it is, so tabs for
      // other pages are not hidden by this test.
      if (type && std::ranges::none_of(data::story().list(), isOfType)) button->GetNode().SetActive(false);
    }
  }
  // A type of story, or the name of a page.
  void Initialize(const Value& value) override {
    const auto type = value.As<data_story_element::StoryType>();
    // Tabs are opened by name, so a StoryType is turned into its enum name first; any other value
    // goes through unchanged.
    tab->Open_Given(type ? Value(std::string(engine::EnumName(*type))) : value, false);
  }
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<ui_global_tab> tab;
};
REGISTER_CLASS(outgame_ui_window_story);

class outgame_ui_window_story_album : public Component {
 public:
  FIELDS(Component, pooler);

  // The album observes nothing. It is filled anew each time it is enabled, and that is when a
  // story seen in the meantime gets its photograph revealed.
  void Enabled() override { pooler.ClearAndPool(data::storyIllust().list()); }

  PrefabPooler pooler;
};
REGISTER_CLASS(outgame_ui_window_story_album);

// A photograph pinned to the board, blank until its story has been seen.
class outgame_ui_window_story_album_element : public Component, public IPrefabInitializable {
 public:
  FIELDS(Component, obj_disabled, obj_enabled, img_illust, photo, OnClick_Button);

  void Initialize(const Value& value) override {
    constexpr float kTilts[] = {-2, 1.5f, -1, 2, 1, -1.5f, 1.2f};
    // The tilt comes from the place on the board and not from chance, so a photograph hangs the
    // same way after each refill. The seven angles repeat: index 8 gives 8 % 7 = 1, thus 1.5.
    photo->SetLocalEuler({0, 0, kTilts[GetNode().SiblingIndex() % std::size(kTilts)]});

    dataElement = value.As<data_storyIllust_element>();
    const bool isRevealed = IsRevealed();
    obj_disabled->SetActive(!isRevealed);
    obj_enabled->SetActive(isRevealed);
    // An unseen story gets a null sprite, so that no picture set earlier can remain on the
    // photograph.
    img_illust->SetSprite(isRevealed ? dataElement->illust() : nullptr);
  }

  void OnClick_Button() {
    // IsRevealed is false for a missing dataElement too, which is why the line after this one may
    // read it without a test of its own.
    if (!IsRevealed()) return GetNode().Get<ui_button>()->Refuse(data_language::Get_element("toast", "album_notSeen"));
    outgame::Ui().selector->Open("storyIllust", dataElement->illust());
  }

  Ref<Node> obj_disabled, obj_enabled, photo;
  Ref<engine::Image> img_illust;

 private:
  bool IsRevealed() const {
    return dataElement && User::userData->story->Get_isViewed(data::story().Get_element(dataElement->needStory));
  }

  const data_storyIllust_element* dataElement = nullptr;
};
REGISTER_CLASS(outgame_ui_window_story_album_element);

// The stories that have been seen of the type that the page's node is named after.
class outgame_ui_window_story_page : public Observer_MultiRefresher {
 public:
  FIELDS(Observer_MultiRefresher, pooler, obj_hasQuest, obj_noQuest);

  std::optional<data_story_element::StoryType> storyType() {
    // The parsed name is kept, since OnChanged asks for it once per story. Renaming the node after
    // the first success has no effect; a name that does not parse is tried again at each call.
    if (!_storyType) _storyType = engine::ParseEnum<data_story_element::StoryType>(GetNode().Name());
    return _storyType;
  }

  PrefabPooler pooler;
  Ref<Node> obj_hasQuest, obj_noQuest;

 protected:
  void Set_refreshers() override { refreshers = {&User::userData->story->OnChanged}; }

  void OnChanged() override {
    std::vector<const data_story_element*> seen;
    // On a page whose name is no StoryType the optional is empty and equals no row's type, so
    // nothing is listed and obj_noQuest shows.
    for (const data_story_element* row : data::story().list())
      if (row->storyType == storyType() && User::userData->story->Get_isViewed(row)) seen.push_back(row);

    obj_hasQuest->SetActive(!seen.empty());
    obj_noQuest->SetActive(seen.empty());
    if (!seen.empty()) pooler.ClearAndPool(seen);
  }

 private:
  std::optional<data_story_element::StoryType> _storyType;
};
REGISTER_CLASS(outgame_ui_window_story_page);

class outgame_ui_window_story_page_element : public Component, public IPrefabInitializable {
 public:
  FIELDS(Component, text_title, OnClick_Replay);

  void Initialize(const Value& value) override {
    storyData = value.As<data_story_element>();
    text_title->SetText(data_language::Get_element("story_title", storyData->name));
  }

  void OnClick_Replay() {
    AppServices::Play_SFX("outgame/sfx_pop_pos");
    // The story's type goes along as the window's init data, and the window's Initialize turns it
    // back into the tab from which the replay was started.
    const outgame::InitUIState here{
        .view = outgame::ins->currentView, .window = "story", .windowInitData = storyData->storyType};
    // Captures the state by value, as the callback runs after the change of scene, when this
    // element may be gone.
    const auto comeBack = [here] { Main::ins()->ChangeScene("outgame", here); };
    Main::ins()->ChangeScene("story", story_InitializeData::BuildStoryData(storyData, comeBack, false));
  }

  Ref<engine::Text> text_title;

 private:
  const data_story_element* storyData = nullptr;
};
REGISTER_CLASS(outgame_ui_window_story_page_element);
