/*
 * Checks that the texts of the screens fit their labels in each language. Each template is copied
 * onto an empty screen, stripped down to what layout needs, and filled with one language after the
 * other, while every label is measured and complaints go to the log. Labels come from two sources:
 * the fixed ones on the template, and the places file, which names nodes that code fills. A label
 * points into the copy, so it is of use only until the screen is destroyed.
 */
#include "Data/Check/TableCheck.h"
#include "Data/Language/Language.h"
#include "Data/Loading/TableFile.h"
#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/JsonBinding.h"
#include "Engine/Play/Legibility.h"
#include "Engine/Tree/World.h"
#include "Engine/Ui/Font.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/LayoutGroup.h"
#include "Engine/Ui/Text.h"
#include "Utilities/Widgets/ui_text.h"

namespace data::check {
namespace {

using engine::Inactive;
using engine::RectTransform;
using engine::Text;

using Places = engine::OrderedMap<std::string, std::string>;  // "sheet" or "sheet/start of codes", by node

constexpr std::string_view kPlacesPath = "text/textPlaces";
// Lowered by the rounding allowance, so a size that misses the limit only by rounding is not
// reported.
constexpr float kLeastSize = engine::legibility::kLeastSize - engine::legibility::kRounding;
// A canvas in the world is this much smaller; no letter on a screen is.
constexpr float kWorldUnit = 0.01f, kOfTheWorld = 0.1f;

struct Label {
  Text* text;
  std::string sheet, code;
};

// The kept parts either shape the layout, are measured, or excuse a label from the least size. A
// new part that moves or sizes labels must be added here, or the check measures another layout
// than the game shows.
bool MattersHere(const Component* part) {
  return dynamic_cast<const RectTransform*>(part) || dynamic_cast<const engine::SmallPrint*>(part) ||
         dynamic_cast<const engine::LayoutGroup*>(part) || dynamic_cast<const engine::Image*>(part) ||
         dynamic_cast<const Text*>(part);
}

// Leaves only what layout and this check need, so that no screen asks for a player or a scene.
std::vector<Label> StripToLabels(Node& copy) {
  std::vector<Label> labels;
  for (Component* part : copy.GetAllBelow<Component>(Inactive::Include)) {
    // Sheet and code are read before the part goes, because the language part is not among those
    // that stay.
    const auto* said = dynamic_cast<const ui_text_fixedLanguage*>(part);
    if (Text* text = said ? part->GetNode().Get<Text>() : nullptr) labels.push_back({text, said->sheet, said->code});
    if (!MattersHere(part)) part->Destroy();
  }
  return labels;
}

// What is switched off is shown for this one label only: it may stand in for its neighbours in a row.
struct Fit {
  bool isCut;
  float smallest;  // of its letters
};

Fit FitWhenShown(Text& text) {
  std::vector<Node*> hidden;
  // Goes up to the root, since one inactive node anywhere above is enough to hide the label. Only
  // nodes that were off are noted, so the others are not switched off afterwards.
  for (Node* at = &text.GetNode(); at; at = at->Parent()) {
    if (!at->IsActiveSelf()) hidden.push_back(at);
  }
  for (Node* node : hidden) node->SetActive(true);
  // Measuring needs the new layout at once, so it must run after the nodes are shown and before
  // the sizes are read.
  RectTransform::LayOutNow();
  const float scale = text.GetNode().WorldScale().y;
  // A scale below 0.1 is taken for a canvas in the world and brought back to screen measure: size
  // 20 at scale 0.02 counts as 20 * 0.02 / 0.01 = 40. On a screen, 20 at 1.5 simply counts as 30.
  const Fit fit{text.IsCut(), text.SmallestSize() * (scale < kOfTheWorld ? scale / kWorldUnit : scale)};
  for (Node* node : hidden) node->SetActive(false);
  return fit;
}

void Try(const engine::Template& prefab, const Label& label, std::string_view language) {
  label.text->SetText(data_language::Get_element(label.sheet, label.code, language));
  const Fit fit = FitWhenShown(*label.text);
  const auto complain = [&](const auto&... what) {
    engine::LogError(prefab.Path(), ".json: ", label.text->GetNode().Name(), ": ", label.sheet, "/", label.code,
                     what..., " in ", language);
  };
  // A text that is cut is reported for that alone. The size test comes after it, and SmallPrint
  // excuses only from that one.
  if (fit.isCut) return complain(" does not fit its place");
  if (fit.smallest < kLeastSize && !label.text->GetNode().GetAbove<engine::SmallPrint>())
    complain(" shrinks to ", fit.smallest, " units, below ", kLeastSize, ",");
}

// One label for each text that code may put on a node.
std::vector<Label> FilledLabels(const Node& copy, const Places& places) {
  std::vector<Label> labels;
  for (const auto& [path, source] : places) {
    const size_t slash = source.find('/'), before = labels.size();
    // "skill/hero" means the codes of the sheet skill that start with hero. Without a slash the
    // start is empty, which every code matches, so the whole sheet is tried.
    const std::string sheet = source.substr(0, slash), start = slash == source.npos ? "" : source.substr(slash + 1);
    const Node* node = copy.Find(path);
    Text* text = node ? node->Get<Text>() : nullptr;
    if (const auto texts = language().dic.find(sheet); text && texts != language().dic.end()) {
      for (const auto& [code, translations] : texts->second) {
        if (code.starts_with(start)) labels.push_back({text, sheet, code});
      }
    }
    // Nothing added can mean a missing node, a node without a Text, an unknown sheet or no code
    // with that start; one message covers them all.
    if (labels.size() == before)
      engine::LogError(kPlacesPath, ".json: ", copy.Name(), ": no label ", path, ", or no texts ", source);
  }
  return labels;
}

void CheckLabelsOf(const engine::Template& prefab, const Places& places) {
  // Stays switched off until the copy is stripped, so the parts that go are gone before the screen
  // is shown.
  Node& screen = engine::World::Root().AddChild("screen", false);
  // With both anchors on one point, the size delta is the whole size and does not depend on the
  // parent.
  RectTransform::Of(screen).SetAnchors({0, 0}, {0, 0});
  RectTransform::Of(screen).SetSizeDelta(engine::kDesignSize);
  Node& copy = prefab.Instantiate(screen);
  const std::vector<Label> said = StripToLabels(copy), filled = FilledLabels(copy, places);
  screen.SetActive(true);

  for (const std::string_view language : data_language::LanguageCodeList) {
    // Set before any text is measured, since the width of a text depends on its font.
    engine::Font::SetDefault(FontOfLanguage(language));
    // All first, since neighbours share their room.
    for (const auto& [text, sheet, code] : said) text->SetText(data_language::Get_element(sheet, code, language));
    for (const Label& label : said) Try(prefab, label, language);
    // Several of these may share one node. They are tried in turn, and the last text stays there
    // while the next labels are measured.
    for (const Label& label : filled) Try(prefab, label, language);
  }
  screen.Destroy();
}

}  // namespace

void Labels() {
  engine::OrderedMap<std::string, Places> placesByTemplate;
  ReadPlainFile(kPlacesPath, [&](const engine::Json& json, engine::JsonReader& reader) {
    engine::ReadJson(placesByTemplate, json, reader);
  });
  for (const engine::Template* prefab : engine::Template::LoadFolder("prefabs")) {
    // The bare [] adds an empty entry for a template that the places file does not name, so its
    // fixed labels are checked too. An entry that is already there keeps its places.
    if (prefab->Root().GetBelow<ui_text_fixedLanguage>(Inactive::Include)) placesByTemplate[prefab->Path()];
  }
  for (const auto& [path, places] : placesByTemplate) {
    // The places file may name a template that does not load; it is passed over here.
    if (const auto* prefab = engine::Template::Load(path)) CheckLabelsOf(*prefab, places);
  }
}

}  // namespace data::check
