/*
 * Pastes town layouts as JSON text into a player's town and checks what is kept of them. Paste
 * hands the text to the loader, and Layout reads the town back through its packed form, so two
 * equal strings stand for an unchanged town. A paste returns false when the text is no layout or
 * asks for something the player does not own, while pieces that merely do not fit are dropped and
 * still return true. The levels and the grid width set by the fixture are what the cell numbers in
 * the cases rest on.
 */
#include "PlayerTest.h"
#include "Utilities/Encoding/KervoGZipHelper.h"

namespace {

using TownState = UserData::TownState;
constexpr const char *kClock = "furniture.back.kingdom.clock", *kTrophy = "furniture.front.kingdom.trophy";

class TownLayout : public PlayerTest {
 protected:
  TownLayout() {
    // Each piece is four cells wide, so one at cell 0 covers 0 to 3 and the next can start at 4.
    UserServices::Get().furnitureGridWidth = [](const auto&) { return 4; };
    // At level 2 the clock may stand in the town twice; a third copy is refused.
    user->skin->Get_element(kClock)->lv = 2;
    user->skin->Get_element(kTrophy)->lv = 1;
  }

  // Members may contain a background of their own. The key then occurs twice and the later one
  // wins, which is how a case asks for the court.
  bool Paste(std::string_view members) {
    return user->town->LoadFromTownStateString(
        engine::Concat(R"({"background":")", data::townBackground().list()[0]->name, "\",", members, "}"));
  }
  static std::string Piece(std::string_view name, int cell, int variation = 0) {
    return engine::Concat(R"({"furniture":")", name, R"(","gridPos":)", cell, R"(,"variationIndex":)", variation, "}");
  }
  // Lists the pieces under "back", the trophy too. Loading goes by the skin and not by this key,
  // so the trophy still ends up in "front".
  static std::string Furniture(std::initializer_list<std::string> pieces) {
    std::string list;
    for (const std::string& piece : pieces) list += (list.empty() ? "" : ",") + piece;
    return R"("furniture":{"dic":{"back":[)" + list + "]}}";
  }
  std::string Layout() const { return TownState::Unpack(user->townState->GetCurrentTownStateAsZippedString()); }
};

// At the edges, a clock at 77 covers 77 to 80 and stays, while one at 78 would reach 81 and is
// dropped. INT32_MAX plus a width does not fit an int, so the bounds check must not wrap round.
TEST_F(TownLayout, PlacesWhatIsOwnedAndFits) {
  const struct {
    const char* what;
    std::string furniture;
    std::vector<int> cells;
    // Overlaps and cells outside the row leave this true; a copy too many or a skin that is no
    // furniture makes it false.
    bool isComplete;
  } cases[] = {
      {"three copies at level 2", Furniture({Piece(kClock, 0), Piece(kClock, 4), Piece(kClock, 8)}), {0, 4}, false},
      {"overlap", Furniture({Piece(kClock, 0), Piece(kClock, 3), Piece(kClock, 8)}), {0, 8}, true},
      {"the edges",
       Furniture({Piece(kClock, 78), Piece(kClock, -81), Piece(kClock, INT32_MAX), Piece(kClock, 77)}),
       {77},
       true},
      {"another line is never in the way", Furniture({Piece(kClock, 0), Piece(kTrophy, 0)}), {0, 0}, true},
      {"no furniture", Furniture({Piece("hero.hero_000.default.000", 0), "null"}), {}, false},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(Paste(c.furniture), c.isComplete) << c.what;
    std::vector<int> cells;
    for (const auto& [line, pieces] : user->town->furniture.dic) {
      for (const auto& piece : pieces) cells.push_back(piece->gridPos);
    }
    EXPECT_EQ(cells, c.cells) << c.what;
  }
}

// Entries for a hero or pet called nobody are skipped and count as complete, but a known hero with
// a skin that is not owned, or is another hero's, does not.
TEST_F(TownLayout, NothingIsWornThatIsNotOwned) {
  log.Allow("name nobody");
  const std::pair<const char*, bool> cases[] = {
      {R"("background":"court")", false},
      {R"("heroes":{"hero_000":"hero.hero_000.kingdom.000"})", false},
      {R"("heroes":{"hero_000":"hero.hero_001.default.000"})", false},
      {R"("heroes":{"nobody":"hero.hero_001.default.000"})", true},
      {R"("facility":{"dic":{"cook":"facility.cook.kingdom.000"}})", false},
      {R"("facility":{"dic":{"nothing":"at all"}})", false},
      {R"("creamSkin":"cream.snow.000")", false},
      {R"("pets":{"pet_000":"pet_000.default"})", false},
      {R"("pets":{"nobody":"pet_000.default"})", true},
  };
  // The result is not needed. The call comes first so that a background filled in by the getter
  // would already be part of the layout compared below.
  user->town->Get_CurrentBackground();
  const std::string before = Layout();
  for (const auto& [members, isComplete] : cases) {
    EXPECT_EQ(Paste(members), isComplete) << members;
    EXPECT_EQ(Layout(), before) << members;
  }
}

TEST_F(TownLayout, WildLooksAndPosesAreTamed) {
  Paste(
      Furniture({Piece(kClock, 0, -7), Piece(kTrophy, 0, 99)}) +
      R"(,"actorState":{"dic":{"":{"state":1},"far":{"state":1,"pos":1e30,"dir":-9,"poseName":"x"},"odd":{"state":7,"pos":3},"mute":{"state":2}}})");
  // Variations out of range end on a valid index: -7 becomes 0 and 99 becomes 1.
  EXPECT_EQ(user->town->furniture.Get_List("back")[0]->variationIndex, 0);
  EXPECT_EQ(user->town->furniture.Get_List("front")[0]->variationIndex, 1);
  const auto& far = *user->town->actorState.Get_Element("far");
  EXPECT_EQ(std::tuple(far.pos, far.dir, far.poseName), std::tuple(40.0f, -1, ""));
  // Four actors were pasted; the one with an empty id is not kept.
  EXPECT_EQ(user->town->actorState.dic.size(), 3u);
  for (const char* id : {"odd", "mute"})
    EXPECT_EQ(user->town->actorState.Get_Element(id)->state, UserData::Town::ActorState::Element::State::None);
}

// The crowd alone is about 209,000 characters, so a save below 100,000 cannot hold it as pasted.
// The other two ids carry half a surrogate pair and a NUL, and the save must still parse with them
// in it.
TEST_F(TownLayout, NoPasteCanSpoilTheSave) {
  std::string crowd;
  for (int i = 0; i < 20'000; ++i) crowd += engine::Concat('"', i, R"(":{},)");
  for (const std::string& actors : {crowd, std::string(R"("half \udc00":{},)"), std::string(R"("nul \u0000":{},)")}) {
    // Each list of actors ends with a comma, so a last entry is needed to keep the JSON valid.
    Paste(R"("actorState":{"dic":{)" + actors + R"("last":{}}})");
    const std::string save = user->ToJson();
    EXPECT_LT(save.size(), 100'000u);
    EXPECT_TRUE(UserData::FromJson(save).data) << actors.substr(0, 20);
  }
}

TEST_F(TownLayout, ASlotBringsBackTheSameTown) {
  auto& town = *user->town;
  const auto* coat = data::skin().Get_element<data_skin_element_hero>("hero.hero_000.kingdom.000");
  // The coat must be owned before it is worn, or loading the slot later would refuse it and return
  // false.
  user->skin->Get_element(coat)->lv = 1;
  Unlock("pet");
  Paste(Furniture({Piece(kClock, -3), Piece(kTrophy, 9, 1)}));
  town.Set_HeroSkin(UserData::Hero::heroList()[0], coat);
  town.Set_ActorState_Posing("hero_000", 1.5f, -1, "Sit");
  town.facility.Get_Skin("cook");
  town.Get_PetSkin(data::pet().list()[0]);
  const std::string saved = Layout();
  user->townState->SaveCurrentTownState(4);
  // Slot 4 is the last one; the next index throws instead of growing the list.
  EXPECT_THROW(user->townState->SaveCurrentTownState(5), std::out_of_range);

  Paste(R"("heroes":{"hero_000":"hero.hero_000.default.000"})");
  Reload();
  // Without a real difference here, the comparison after loading the slot would prove nothing.
  ASSERT_NE(Layout(), saved);
  EXPECT_FALSE(user->townState->GetTownStateElem(0));
  const auto* slot = user->townState->GetTownStateElem(4);
  EXPECT_TRUE(user->town->LoadFromTownStateString(TownState::Unpack(slot->townStateZipped)));
  EXPECT_EQ(Layout(), saved);
  EXPECT_EQ(slot->meta.savedTime, user->time_calculated);
}

// A pasted text may be anything the player had copied, so its content must not reach the log, not
// even when it parses as JSON and fails on a single field.
TEST_F(TownLayout, ATextThatIsNoLayoutTouchesNothingAndIsNotLogged) {
  for (const char* expected : {"not a town layout", "Wrong data!"}) log.Allow(expected);
  Paste(Furniture({Piece(kClock, 0)}));
  const std::string before = Layout();
  for (const char* text :
       {"", "my secret", "null", R"(["my secret"])", R"({"furniture":{"dic":{"my secret":[{"gridPos":"left"}]}}})"}) {
    EXPECT_FALSE(TownState::IsValidTownStateString(text)) << text;
    EXPECT_FALSE(user->town->LoadFromTownStateString(text)) << text;
  }
  EXPECT_EQ(TownState::Unpack("my secret"), "");
  // The limit applies to the unpacked size: these spaces pack into a short text and are refused
  // all the same.
  EXPECT_EQ(TownState::Unpack(*KervoGZipHelper::ZipToString(std::string(TownState::kMaxLayoutBytes + 1, ' '))), "");
  EXPECT_EQ(Layout(), before);
  EXPECT_FALSE(log.Has("secret"));
}

TEST_F(TownLayout, ABackgroundOpensWithTheSkinsOfItsStyle) {
  auto* court = user->townBackground->Get_element("court");
  const int points = 2 * SkinRow(kClock)->currencyNum() + SkinRow(kTrophy)->currencyNum();
  // One point more than the clocks and the trophy give, so the court stays shut until the trophy
  // gains a level. The picnic tree adds nothing, being of another style.
  Tune(court->myData->needPoints, points + 1);
  user->skin->Get_element("furniture.back.picnic.tree")->lv = 5;
  EXPECT_EQ(court->Get_CurrentPoint(), points);
  EXPECT_FALSE(court->Get_IsUnlocked());
  user->skin->Get_element(kTrophy)->lv = 2;
  EXPECT_TRUE(Paste(R"("background":"court")"));
  EXPECT_EQ(user->town->Get_CurrentBackground(), court->myData);
}

}  // namespace
