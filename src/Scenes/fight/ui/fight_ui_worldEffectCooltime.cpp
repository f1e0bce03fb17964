/*
 * Keeps an icon for each world effect and draws it from the time left on the actor's first default
 * skill. Add makes an element from the prefab, and its Initialize keeps the actor and the skill's
 * name. After that the icons change only when ManualUpdate is called, which lets each element ask
 * the actor afresh.
 */
#include "Scenes/fight/ui/fight_ui_worldEffectCooltime.h"

#include "Data/Skills/SkillTable.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/skills/fight_skill.h"

// One trouble's icon: it darkens when the trouble has struck, clears as its time runs out, and then glows.
class fight_ui_worldEffectCooltime_element : public Component {
 public:
  FIELDS(Component, img_icon, img_icon_glow, img_fill, OPTIONAL(text_cooltime));

  void Initialize(fight_actor_inanimate_worldeffect& actor) {
    actor_worldEffect = &actor;
    const data_character_element_worldeffect& row = *actor.data_worldeffect();
    // Without a default skill the name stays empty, so currentCoolTime gives 0 and the icon simply
    // glows.
    if (!row.default_skill_tables().empty()) skillName = row.default_skill_tables().front()->name;
    for (engine::Image* image : {img_icon, img_icon_glow, img_fill}) image->SetSprite(row.icon());
    Draw();
  }

  void Draw() {
    const float left = currentCoolTime(), full = left > 0 ? cooltime() : 0;
    // With 3 of 12 seconds left, a quarter is covered. If time is left but the full length is
    // unknown, the comparison counts as 1 and covers the whole icon.
    img_fill->SetFillAmount(full > 0 ? left / full : left > 0);
    img_icon_glow->GetNode().SetActive(left <= 0);
  }

 private:
  float cooltime() const {
    // A 0 from here means that the length is unknown, and Draw must not divide by it.
    if (fight_actor::IsInvalid(actor_worldEffect)) return 0;
    const fight_skill* skill = actor_worldEffect->skill->GetSkill(skillName);
    return skill ? skill->GetCurrentCasterRankSnapshot()->data.cooltime : 0;
  }

  float currentCoolTime() const {
    if (skillName.empty() || !actor_worldEffect) return 0;
    return actor_worldEffect->skill->cooltimeHandler.Get_Cooltime_Left(skillName);
  }

  Ref<engine::Image> img_icon, img_icon_glow, img_fill;
  Ref<engine::Text> text_cooltime;
  Ref<fight_actor_inanimate_worldeffect> actor_worldEffect;
  std::string skillName;
};
REGISTER_CLASS(fight_ui_worldEffectCooltime_element);

DESCRIBE(fight_ui_worldEffectCooltime, Component, prefab);

void fight_ui_worldEffectCooltime::Add(fight_actor_inanimate_worldeffect& actor) {
  auto* element = prefab->Instantiate(GetNode()).Get<fight_ui_worldEffectCooltime_element>();
  element->Initialize(actor);
  pool.emplace_back(actor.data_worldeffect(), element);
}

void fight_ui_worldEffectCooltime::ManualUpdate(float deltaTime) {
  for (const auto& [row, element] : pool) element->Draw();
}
