#pragma once

#include "Scenes/fight/skills/fight_skill.h"

// Each makes the kind that the data is of, and answers none for no data.

namespace SkillSubactionFactory {
std::unique_ptr<fight_skill_subaction> Create(fight_skill_action* parent_action,
                                              const data_skillsubaction_element* subaction_data);
}

namespace SkillDecorationFactory {
std::unique_ptr<fight_skill_subaction_decoration> Create(fight_skill_subaction* subaction,
                                                         const data_skillsubaction_decoration_element* deco_data);
}
