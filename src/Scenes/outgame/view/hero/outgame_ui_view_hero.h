#pragma once

#include "Data/Characters/Character.h"
#include "User/Belongings/Hero.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabInstantiator.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class outgame_ui_view_hero_list;
class ui_global_tab;
namespace engine {
class Image;
class Skeleton;
class Text;
}  // namespace engine

// All heroes, and the chosen one on a rug beside its tabs. The choice lasts as long as the scene.
class outgame_ui_view_hero : public Observer_MultiRefresher, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_view_hero>& c);

  void Initialize(const Value&) override { SelectHero(hero_selected()); }
  void On_Esc() override;

  // The first of the table while none is chosen.
  const data_character_element_hero* hero_selected() const;
  void SelectHero(const data_character_element_hero* element);
  // The figure shows this skin in place of the worn one; none ends that.
  void TryOn(const data_skin_element_hero* skin);

  Ref<ui_global_tab> tab;
  Refresher OnSelectedHeroChanged;
  Ref<engine::Image> img_hero, img_hero_locked;
  Ref<engine::Skeleton> figure;
  Ref<engine::Text> text_name;
  Ref<Node> obj_notice_rank, obj_notice_skin, obj_notice_weapon, obj_ether;

 protected:
  void Set_refreshers() override { refreshers.clear(); }
  void OnChanged() override;

 private:
  void Dress();

  Ref<outgame_ui_view_hero_list> _hero_list;
  const data_character_element_hero* _hero_selected = nullptr;
  const data_skin_element_hero* triedOn = nullptr;
};

class outgame_ui_view_hero_list : public Observer {
 public:
  static void Describe(Class<outgame_ui_view_hero_list>& c);

  void Set_Selected(const data_character_element_hero* hero);
  Refresher* refresher() override;

  PrefabPooler pooler;

 protected:
  void OnChanged() override;
};

class outgame_ui_view_hero_list_element : public Observer_MultiRefresher_PrefabElement<data_character_element_hero> {
 public:
  static void Describe(Class<outgame_ui_view_hero_list_element>& c);

  void Set_Selected(bool selected);
  void OnClick();

  PrefabInstantiator instantiator;
  Ref<Node> obj_enabled, obj_locked, obj_locked_selected, obj_notice;
  Ref<engine::Image> img_locked;
  Ref<engine::Text> text_locked_needStageFloor;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;

 private:
  outgame_ui_view_hero& _myParent() const { return *GetNode().GetAbove<outgame_ui_view_hero>(); }

  UserData::Hero::Element* userHero = nullptr;
};

// A page about the chosen hero. What it watches depends on who that is, so it says so anew at every redraw.
class outgame_ui_view_hero_tab : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_view_hero_tab>& c);

  Ref<engine::Text> text_unlockInfo;

 protected:
  // Looks up `userHero`, and watches the choice and that hero.
  void FollowSelection(std::vector<Ref<Refresher>> alsoWatched = {});
  void Set_refreshers() final { refreshers.clear(); }

  Ref<outgame_ui_view_hero> _root;
  UserData::Hero::Element* userHero = nullptr;
};
