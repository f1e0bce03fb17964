#include "Data/Check/TableCheck.h"
#include "Data/Language/Language.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Log.h"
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

struct Label {
  Text* text;
  std::string sheet, code;
};

bool TakesRoom(const Component* part) {
  return dynamic_cast<const RectTransform*>(part) || dynamic_cast<const engine::LayoutGroup*>(part) ||
         dynamic_cast<const engine::Image*>(part) || dynamic_cast<const Text*>(part);
}

// Leaves only what layout needs, so that no screen asks for a player or a scene.
std::vector<Label> StripToLabels(Node& copy) {
  std::vector<Label> labels;
  for (Component* part : copy.GetAllBelow<Component>(Inactive::Include)) {
    const auto* said = dynamic_cast<const ui_text_fixedLanguage*>(part);
    if (Text* text = said ? part->GetNode().Get<Text>() : nullptr) labels.push_back({text, said->sheet, said->code});
    if (!TakesRoom(part)) part->Destroy();
  }
  return labels;
}

// What is switched off is shown for this one label only: it may stand in for its neighbours in a row.
bool IsCutWhenShown(Text& text) {
  std::vector<Node*> hidden;
  for (Node* at = &text.GetNode(); at; at = at->Parent()) {
    if (!at->IsActiveSelf()) hidden.push_back(at);
  }
  for (Node* node : hidden) node->SetActive(true);
  RectTransform::LayOutNow();
  const bool cut = text.IsCut();
  for (Node* node : hidden) node->SetActive(false);
  return cut;
}

void CheckLabelsOf(const engine::Template& prefab) {
  Node& screen = engine::World::Root().AddChild("screen", false);
  RectTransform::Of(screen).SetAnchors({0, 0}, {0, 0});
  RectTransform::Of(screen).SetSizeDelta(engine::kDesignSize);
  const std::vector<Label> labels = StripToLabels(prefab.Instantiate(screen));
  screen.SetActive(true);

  for (const std::string_view language : data_language::LanguageCodeList) {
    engine::Font::SetDefault(FontOfLanguage(language));
    for (const auto& [text, sheet, code] : labels) text->SetText(data_language::Get_element(sheet, code, language));
    for (const auto& [text, sheet, code] : labels) {
      if (!IsCutWhenShown(*text)) continue;
      engine::LogError(prefab.Path(), ".json: ", text->GetNode().Name(), ": ", sheet, "/", code,
                       " does not fit its place in ", language);
    }
  }
  screen.Destroy();
}

}  // namespace

void Labels() {
  for (const engine::Template* prefab : engine::Template::LoadFolder("prefabs")) {
    if (prefab->Root().GetBelow<ui_text_fixedLanguage>(Inactive::Include)) CheckLabelsOf(*prefab);
  }
}

}  // namespace data::check
