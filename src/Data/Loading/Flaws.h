#pragma once

#include <string>

#include "Data/Tables.h"

// What the game relies on in a row or a table beyond the types of its members, asked once as it is loaded so that
// no rule has to guard against it. Each answers "member: what is wrong", or nothing. Whether the codes of one table
// exist in another is the asset check's business.
namespace data {

std::string Flaw(const data_global& global);
std::string Flaw(const data_currency_element& currency);
std::string Flaw(const data_bigcurrency_element& currency);
std::string Flaw(const data_food_element& food);
std::string Flaw(const data_miningLv_element& stat);
std::string Flaw(const data_collection_element& heirloom);
std::string Flaw(const data_collection_container& table);
std::string Flaw(const data_skin_container& table);
std::string Flaw(const data_creamSkin_container& table);
std::string Flaw(const data_pet_element& pet);
std::string Flaw(const data_fish_container& table);
std::string Flaw(const data_repeatQuest_element& quest);

std::string Flaw(const data_character_element& character);
std::string Flaw(const data_skilltable_element& skill);

std::string Flaw(const data_stage_element& stage);
std::string Flaw(const data_stage_container& table);
std::string Flaw(const data_dailyStage& table);
std::string Flaw(const data_dailyReward& table);
std::string Flaw(const data_dailyBossS1& table);
std::string Flaw(const data_miningStage& table);
std::string Flaw(const data_weaponStage& table);
std::string Flaw(const data_s3_element& stage);
std::string Flaw(const SeasonStage& stage);
std::string Flaw(const data_s4Challenge_element& stage);
std::string Flaw(const data_epilogueSub_element& stage);
std::string Flaw(const data_weeklyBossS2& table);
std::string Flaw(const data_weeklyBossS3V2& table);
std::string Flaw(const data_weeklyBossWeapon& table);
std::string Flaw(const data_maze_dungeon_element& floor);
std::string Flaw(const data_weeklyBossS2Layout_element& layout);

}  // namespace data
