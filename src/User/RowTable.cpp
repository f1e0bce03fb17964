#include "User/RowTable.h"

#include "Data/Tables.h"

namespace {

template <class Row>
struct Source;

}  // namespace

template <class Row>
const Row* RowTable<Row>::Find(std::string_view name) {
  return dynamic_cast<const Row*>(Source<Row>::Table().Get_element(name));
}

template <class Row>
std::vector<const Row*> RowTable<Row>::All() {
  std::vector<const Row*> rows;
  for (const auto* row : Source<Row>::Table().list()) {
    if (const auto* ofClass = dynamic_cast<const Row*>(row)) rows.push_back(ofClass);
  }
  return rows;
}

#define ROW_TABLE(Row, table)                            \
  namespace {                                            \
  template <>                                            \
  struct Source<Row> {                                   \
    static const auto& Table() { return data::table(); } \
  };                                                     \
  }                                                      \
  template struct RowTable<Row>

ROW_TABLE(data_bigcurrency_element, bigcurrency);
ROW_TABLE(data_character_element_hero, character);
ROW_TABLE(data_collection_element, collection);
ROW_TABLE(data_currency_element, currency);
ROW_TABLE(data_epilogueMain_element, epilogueMain);
ROW_TABLE(data_epilogueSub_element, epilogueSub);
ROW_TABLE(data_fish_element, fish);
ROW_TABLE(data_food_element, food);
ROW_TABLE(data_goldLv_element, goldLv);
ROW_TABLE(data_miningLv_element, miningLv);
ROW_TABLE(data_oneTimeStage_element, oneTimeStage);
ROW_TABLE(data_pet_element, pet);
ROW_TABLE(data_repeatQuest_element, repeatQuest);
ROW_TABLE(data_s3_element, s3);
ROW_TABLE(data_s4_element, s4);
ROW_TABLE(data_s4Challenge_element, s4Challenge);
ROW_TABLE(data_skin_element, skin);
ROW_TABLE(data_stage_element, stage);
ROW_TABLE(data_subQuest_element, subQuest);
ROW_TABLE(data_townBackground_element, townBackground);
ROW_TABLE(data_tutorial_element, tutorial);
