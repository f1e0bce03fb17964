/*
 * Holds two small dialogs of the story screens, which close by switching their own node off. The
 * first shows a given sprite in one of two images, chosen by the shape of the screen; the second
 * only waits to be dismissed.
 */
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Screen/ScreenManager.h"
#include "Utilities/Vocabulary.h"

// One picture of the album, as large as the screen allows.
class outgame_ui_selector_storyIllust : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  FIELDS(Component, img_illust_long, img_illust_short, On_Esc);

  void Initialize(const Value& value) override {
    const auto* picture = value.As<engine::Sprite>();
    // Anything but a sprite closes the dialog before the images are touched.
    if (!picture) return On_Esc();

    const bool isLong = ScreenManager::Get_isLongerThen16_9();
    // Both images get the picture, but exactly one is switched on, so neither keeps a picture from
    // an earlier opening.
    img_illust_long->SetSprite(picture);
    img_illust_short->SetSprite(picture);
    img_illust_long->GetNode().SetActive(isLong);
    img_illust_short->GetNode().SetActive(!isLong);
  }
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<engine::Image> img_illust_long, img_illust_short;
};
REGISTER_CLASS(outgame_ui_selector_storyIllust);

// Says that the epilogue's map ends here, for now.
class outgame_ui_selector_epilogueWillUpdate : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  FIELDS(Component, On_Ok);

  // The interface demands this method, but this dialog has nothing to read from its value.
  void Initialize(const Value&) override {}
  void On_Ok() { On_Esc(); }
  void On_Esc() override { GetNode().SetActive(false); }
};
REGISTER_CLASS(outgame_ui_selector_epilogueWillUpdate);
