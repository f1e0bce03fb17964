/*
 * Turns one row of skill data into the runtime object that performs it: the row's type tag picks
 * the class, and the row is handed on as the matching data type. Both factories share one helper.
 * Both answer null for a type without a case as well as for a missing row, so a caller has to
 * check the result. The returned pointer owns the new object, while its parent is passed along as
 * a plain pointer.
 */
#include "Scenes/fight/skills/casting/SkillFactories.h"

#include "Scenes/fight/skills/casting/Decorations.h"
#include "Scenes/fight/skills/casting/Hitting.h"
#include "Scenes/fight/skills/casting/Spawning.h"

namespace {

// The cast is unchecked: the tag read by the caller is all that vouches for KindData. A case that
// pairs its tag with another row type compiles just as well and then reads the row as something it
// is not.
template <class Kind, class KindData>
std::unique_ptr<Kind> MakeKind(auto* parent, const auto* row) {
  return std::make_unique<Kind>(parent, static_cast<const KindData*>(row));
}

}  // namespace

std::unique_ptr<fight_skill_subaction> SkillSubactionFactory::Create(fight_skill_action* action,
                                                                     const data_skillsubaction_element* row) {
  if (!row) return nullptr;
  switch (row->subaction_type()) {
    case data_skill_subaction_type::hitbox:
      return MakeKind<fight_skill_subaction_hitbox, data_skillsubaction_element_hitbox>(action, row);
    case data_skill_subaction_type::target_character:
      return MakeKind<fight_skill_subaction_targeting, data_skillsubaction_element_targeting>(action, row);
    case data_skill_subaction_type::spawn_object:
      return MakeKind<fight_skill_subaction_spawnobject, data_skillsubaction_element_objectspawn>(action, row);
    case data_skill_subaction_type::play_fx:
      return MakeKind<fight_skill_subaction_playfx, data_skillsubaction_element_playfx>(action, row);
    case data_skill_subaction_type::stop_fx:
      return MakeKind<fight_skill_subaction_stopfx, data_skillsubaction_element_stopfx>(action, row);
    case data_skill_subaction_type::spawn_minion:
      return MakeKind<fight_skill_subaction_spawnminion, data_skillsubaction_element_minionspawn>(action, row);
  }
  // A tag without a case ends up here, since the switch has no default.
  return nullptr;
}

std::unique_ptr<fight_skill_subaction_decoration> SkillDecorationFactory::Create(
    fight_skill_subaction* subaction, const data_skillsubaction_decoration_element* row) {
  if (!row) return nullptr;
  switch (row->decoration_type()) {
    case data_skillsubaction_decoration_type::knuckback:
      return MakeKind<fight_skill_subaction_decoration_knuckback,
                      data_skillsubaction_decoration_element_knuckbackeffect>(subaction, row);
    case data_skillsubaction_decoration_type::shield:
      return MakeKind<fight_skill_subaction_decoration_shield, data_skillsubaction_decoration_element_shield>(subaction,
                                                                                                              row);
    case data_skillsubaction_decoration_type::statuseffect:
      return MakeKind<fight_skill_subaction_decoration_statuseffect,
                      data_skillsubaction_decoration_element_statuseffect>(subaction, row);
  }
  return nullptr;
}
