#pragma once

class data_skill_element;
namespace engine {
struct Rig;
}

// A timeline skill acts only when its animation raises an event with the index of an action. This logs an error for
// each way in which the two disagree; the asset check runs it over all skills.
void CheckSkillAnimations(const data_skill_element& level, const engine::Rig* figure);
