#pragma once

// The choices of an auto battle, which the fight's data carries.
namespace FightAutoAI {

enum class AutoAITargetPriority { None, Boss, Minion };

enum class HeroAIUseSkillMode { UseToCounterAndPossible, UseToCounterOnly, UseWhenPossibleOnly, UseNoSkill };

}  // namespace FightAutoAI
