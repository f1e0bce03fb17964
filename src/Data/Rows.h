#pragma once

#include <string>
#include <utility>
#include <vector>

// The names of the row classes, for headers that only point to rows. A row is valid for the whole run.

namespace engine {
struct Sprite;
class Template;
template <class T>
class Class;
}  // namespace engine

class data_bigcurrency_element;
class data_character_element;
class data_character_element_cream;
class data_character_element_hero;
class data_character_element_monster;
class data_character_element_spirit;
class data_character_element_worldeffect;
class data_collection_element;
class data_creamSkin_element;
class data_currency_element;
class data_epilogueMain_element;
class data_epilogueSub_element;
class data_fish_element;
class data_floorstyle_element;
class data_food_element;
class data_goldLv_element;
class data_iap_element;
class data_mainQuest_element;
class data_maze_dungeon_element;
class data_maze_mission_element;
class data_maze_room_element;
class data_miningLv_element;
class data_oneTimeStage_element;
class data_pet_element;
class data_repeatQuest_element;
class data_s3_element;
class data_s4_element;
class data_s4Challenge_element;
class data_skilltable_element;
class data_skin_element;
class data_skin_element_hero;
class data_skin_element_playable;
class data_stage_element;
class data_story_element;
class data_subQuest_element;
class data_townBackground_element;
class data_tutorial_element;
class data_weeklyBossS2Layout_element;

using Codes = std::vector<std::string>;
using CurrencyAmount = std::pair<const data_currency_element*, int>;
using BigCurrencyAmount = std::pair<const data_bigcurrency_element*, double>;

// Lists of rows that a table names by code. A code that names no such row is logged and left out.
using HeroList = std::vector<const data_character_element_hero*>;
using StoryList = std::vector<const data_story_element*>;
using WorldEffectList = std::vector<const data_character_element_worldeffect*>;
