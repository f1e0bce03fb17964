#include "Data/Loading/ShortRows.h"

#include <algorithm>
#include <cctype>

#include "Data/Skills/SkillTable.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Assets/TemplateFolders.h"

namespace data {
namespace {

using engine::Concat;
using engine::Json;
using engine::JsonReader;

constexpr std::string_view kSkillObjects = "prefabs/scenes/fight/skill/skillobjects",
                           kBases = "prefabs/scenes/fight/skill/bases", kEffects = "prefabs/effect",
                           kControl = "fight_actorcomp_control_skill_";

const engine::TemplateFolders byName{kEffects, kSkillObjects, "prefabs/scenes/fight/character/monster",
                                     "prefabs/scenes/fight/character/object"};

template <class T>
bool Has(std::string_view member) {
  return engine::ClassOf<T>().FindField(member);
}

bool IsOfParty(std::string_view skill) {
  return skill.starts_with("hero_") || skill.starts_with("spirit_") || skill.starts_with("cream_");
}

Json OnTheGround(const char* where) { return Json().Set("summon_at_type", where).Set("snap_ground", true); }

// Where a skill object appears whose row doesn't say: what flies begins at its caster's chest, and a sign stands where
// its question does.
Json UsualPlace(std::string_view base) {
  if (base == "warn_brace" || base == "warn_spread")
    return Json()
        .Set("summon_at_type", "At_Targets")
        .Set("attatchpoint_type", "Slot_Feet")
        .Set("follow_attatchpoint_object", true);
  if (base == "warn_stop") return Json().Set("summon_at_type", "Self_Slot").Set("summon_slot", "Slot_Marker");
  for (const std::string_view flying : {"shot", "homing_shot", "arcing_shot", "lob", "flying"}) {
    if (base == flying) return Json().Set("summon_at_type", "Self_Slot").Set("summon_slot", "Slot_Body");
  }
  return OnTheGround("Self");
}

// What the row says holds; of an object that both have, each member by itself.
Json Merged(Json row, const Json& base) {
  for (const auto& [member, value] : base.Members()) {
    const Json* own = row.Find(member);
    if (!own) {
      row.Set(member, value);
    } else if (own->IsObject() && value.IsObject()) {
      row.Set(member, Merged(*own, value));
    }
  }
  return row;
}

Json RankRows(const Json& ranks, const std::string& character) {
  Json rows = Json(Json::Array{}).At(ranks);
  const auto add = [&](const Json& rank, const std::string& skill, const std::string& variable, const Json& value) {
    Json row = Json(Json::Object{}).At(value);
    row.Set("$type", skill.empty() ? "RankInfo_stat" : "RankInfo_skill").Set("rank", rank);
    if (!skill.empty()) row.Set("skillName", Concat(character, "_", skill));
    rows.Append(row.Set("variable", variable).Set("value", value));
  };
  const auto addRank = [&](const Json& rank, const Json& numbers) {
    for (const auto& [name, value] : numbers.Members()) {
      if (!value.IsObject()) add(rank, "", name, value);
      for (const auto& [variable, number] : value.Members()) add(rank, name, variable, number);
    }
  };
  // Who has only one rank leaves it out.
  const Json::Object& members = ranks.Members();
  if (members.empty() || !std::isdigit(static_cast<unsigned char>(members[0].name[0]))) {
    addRank(1, ranks);
  } else {
    for (const auto& [rank, numbers] : members) addRank(rank, numbers);
  }
  return rows;
}

}  // namespace

Json WholeCharacter(const Json& row) {
  const std::string& name = row["name"].Text();
  Json whole = Json(Json::Object{}).At(row);
  if (!row.Find("$type")) whole.Set("$type", "data_character_element_" + name.substr(0, name.find('_')));
  for (const auto& [member, value] : row.Members()) {
    const bool isShort = member == "ranks" && value.IsObject();
    whole.Set(isShort ? "rankInfo" : member, isShort ? RankRows(value, name) : value);
  }
  return whole;
}

SkillRows::Paths SkillRows::PathsByName(std::string_view folder) {
  Paths paths;
  for (const std::string& path : engine::Resources::List(folder, ".json"))
    paths.emplace(path.substr(path.rfind('/') + 1), path);
  return paths;
}

SkillRows::SkillRows() : skillObjects(PathsByName(kSkillObjects)), effects(PathsByName(kEffects)) {
  skillObjects.merge(PathsByName(kBases));
}

Json SkillRows::Whole(const Json& file, JsonReader& reader) {
  if (!file.IsArray()) return file;
  Json skills = Json(Json::Array{}).At(file);
  for (const Json& row : file.Items()) {
    const Json whole = WithInherited(row, reader);
    const std::string& base = row["base"].Text();
    before.insert_or_assign(base.empty() ? row["name"].Text() : base, whole);
    if (base.empty()) skills.Append(WithLevel(whole, reader));
  }
  return skills;
}

Json SkillRows::WithInherited(const Json& row, JsonReader& reader) const {
  const Json* extends = row.Find("extends");
  if (!extends) return row;
  const auto base = before.find(extends->Text());
  if (base == before.end()) {
    reader.Problem(*extends, Concat("extends: no base or skill before it is called \"", extends->Text(), "\""));
    return row;
  }
  return Merged(row, base->second.At(*extends));
}

// One that performs a single action is written as its name.
Json SkillRows::Animations(const Json& list) {
  Json whole = Json(Json::Array{}).At(list);
  for (const Json& each : list.Items())
    whole.Append(each.IsText() ? Json().Set("animation_name", each).Set("skillActionEventCounts", 1).At(each) : each);
  return whole;
}

// Its caster, type and number stand in its name, and the members of its only level on itself.
Json SkillRows::WithLevel(const Json& row, JsonReader& reader) const {
  if (row.Find("skills")) return row;
  const std::string& name = row["name"].Text();
  Json whole = Json(Json::Object{}).At(row), level = whole;
  whole.Set("name", row["name"]);
  if (const size_t number = name.rfind('_'), type = name.rfind('_', number - 1);
      number != name.npos && number > 0 && type != name.npos) {
    whole.Set("characterID", name.substr(0, type));
    std::string kind = name.substr(type + 1, number - type - 1);
    kind[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(kind[0])));
    whole.Set("skill_type", kind);
    whole.Set("skillID", name.substr(number + 1));
  }
  for (const auto& [member, value] : row.Members()) {
    if (member == "extends" || member == "base") continue;
    if (member == "count_cooltime_oninit_sec")
      level.Set("count_cooltime_oninit", true).Set("initialCooltimeType", "Seconds");
    if (member == "animationInfos") {
      level.Set(member, Animations(value));
    } else if (member == "castConditionData" && value.Text() == "own") {
      level.Set(member, Json().Set("cast_condition", "Manual").Set("cast_condition_id", name).At(value));
    } else if (member == "actions") {
      Json actions = Json(Json::Array{}).At(value);
      for (const Json& action : value.Items()) actions.Append(Action(action, name, reader));
      level.Set(member, actions);
    } else {
      (Has<data_skilltable_element>(member) ? whole : level).Set(member, value);
    }
  }
  Json levels = Json(Json::Array{}).At(row);
  return whole.Set("skills", levels.Append(level));
}

// An action that does a single thing has that thing's members on itself.
Json SkillRows::Action(const Json& action, std::string_view skill, JsonReader& reader) const {
  Json whole = Json(Json::Object{}).At(action), single = whole, subactions = Json(Json::Array{}).At(action);
  for (const auto& [member, value] : action.Members()) {
    if (member != "subactions") (Has<data_skillaction_element>(member) ? whole : single).Set(member, value);
  }
  if (!single.Members().empty()) subactions.Append(Subaction(single, skill, reader));
  for (const Json& subaction : action["subactions"].Items()) subactions.Append(Subaction(subaction, skill, reader));
  return whole.Set("subactions", subactions);
}

Json SkillRows::Subaction(const Json& subaction, std::string_view skill, JsonReader& reader) const {
  // What it doesn't say itself, the short members mean.
  const auto whole = [&](std::string_view kind, std::initializer_list<std::string_view> shortMembers,
                         const Json& means) {
    Json full = Json(Json::Object{}).At(subaction);
    full.Set("$type", Concat("data_skillsubaction_element_", kind));
    for (const auto& [member, value] : subaction.Members()) {
      if (std::count(shortMembers.begin(), shortMembers.end(), member) == 0) full.Set(member, value);
    }
    for (const auto& [member, value] : means.Members()) {
      if (!full.Find(member)) full.Set(member, value.Line() ? value : value.At(subaction));
    }
    return full;
  };
  if (subaction.Find("spawn")) return whole("objectspawn", {"spawn", "on", "with"}, Spawned(subaction, skill, reader));
  if (const Json* hit = subaction.Find("hit")) {
    if (hit->Text() == "targets") return whole("targeting", {"hit"}, Json());
    Json means = Json().Set("widthField", *hit).Set("summonInfo", OnTheGround("At_Targets"));
    const Json* effect = subaction.Find("effect");
    if (!effect) return whole("hitbox", {"hit", "effect"}, means);

    const std::string_view name = effect->Text() == "own" ? skill : std::string_view(effect->Text());
    const auto found = effects.find(name);
    if (found == effects.end()) {
      reader.Problem(*effect, Concat("effect: none of assets/effects is called ", name));
    } else {
      means.Set("spawnFX", true).Set("fxPivotInsideHitbox", "Bottom").Set("fxFollowHitboxWidth", true);
      means.Set("fx_prefab_path", found->second);
    }
    return whole("hitbox", {"hit", "effect"}, means);
  }
  return subaction;
}

// A file, as it is. Or what stands in the row: a file `with` other members, or a control of the code `on` a base.
Json SkillRows::Spawned(const Json& subaction, std::string_view skill, JsonReader& reader) const {
  const Json &spawn = subaction["spawn"], *with = subaction.Find("with"), *on = subaction.Find("on");
  const std::string& word = spawn.Text();
  const std::string own = word == "own" ? std::string(skill) : Concat(skill, "_", word);
  std::string file, control;
  for (const std::string& name : {own, word}) {
    if (!file.empty() || !control.empty()) break;
    if (const auto found = skillObjects.find(name); found != skillObjects.end()) {
      file = found->second;
    } else if (engine::ClassInfo::Named(Concat(kControl, name))) {
      control = Concat(kControl, name);
    }
  }
  if (file.empty() && control.empty()) {
    const auto effect = effects.find(word == "own" ? own : word);
    file = effect == effects.end() ? word : effect->second;
    if (file.find('/') == file.npos) {
      const std::string orWord = word == "own" ? "" : " or " + word;
      reader.Problem(spawn, Concat("spawn: no skill object, control or effect is called ", own, orWord));
    }
  }
  Json means = Json().Set("summonInfo", UsualPlace(on ? on->Text() : word));
  if (!with && !on && control.empty()) return means.Set("objectprefab_to_spawn_path", file);

  const auto base = skillObjects.find(on ? std::string_view(on->Text()) : "object");
  if (on && (base == skillObjects.end() || control.empty()))
    reader.Problem(*on, Concat("on: ", control.empty() ? "only for a control" : "no base is called " + on->Text()));

  const Json here = Json(Json::Object{}).At(subaction);
  Json object = here, members = with ? Named(*with, skill) : here;
  object.Set("extends", Json(control.empty() || base == skillObjects.end() ? file : base->second).At(spawn));
  if (!control.empty()) object.Set(control, here);
  if (IsOfParty(skill) && !members.Find("team")) members.Set("team", Json("Hero").At(spawn));
  return means.Set("objectInRow", Json(here).Set("name", own).Set("template", object.Set("with", members)));
}

// "own" is the effect or the skill object that is called like the skill.
Json SkillRows::Named(const Json& members, std::string_view skill) {
  if (members.Text() == "own") return Json(skill).At(members);
  Json whole = members;
  if (members.IsArray()) whole = Json(Json::Array{}).At(members);
  for (const Json& item : members.Items()) whole.Append(Named(item, skill));
  for (const auto& [member, value] : members.Members()) whole.Set(member, Named(value, skill));
  return whole;
}

}  // namespace data
