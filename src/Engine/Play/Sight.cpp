#include "Engine/Play/Sight.h"

#include <algorithm>
#include <vector>

#include "Engine/Describe/ClassInfo.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/Input.h"
#include "Engine/Play/Script.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/World.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "Engine/Ui/TextField.h"

namespace engine::sight {
namespace {

constexpr float kFaint = 0.01f;

Vec2 ScreenSize() { return {Window::Size().width, Window::Size().height}; }

// Each step of the path is looked for below all that the step before has found.
Node* Follow(std::string_view path, bool visibleOnly) {
  const Inactive inactive = visibleOnly ? Inactive::Skip : Inactive::Include;
  std::vector<Node*> found{&World::Root()};
  while (!path.empty()) {
    const std::string_view step = path.substr(0, path.find('/'));
    path.remove_prefix(std::min(step.size() + 1, path.size()));
    const std::string_view name = step.substr(0, step.find(':'));

    std::vector<Node*> below;
    for (Node* top : found) {
      top->Visit(
          [&](Node& node) {
            const bool fits = &node != top && MatchesPattern(node.Name(), name);
            if (fits && std::find(below.begin(), below.end(), &node) == below.end()) below.push_back(&node);
          },
          inactive);
    }
    if (name.size() < step.size()) {
      const size_t place = static_cast<int>(ParseNumber(step.substr(name.size() + 1))) - 1;
      below = place < below.size() ? std::vector{below[place]} : std::vector<Node*>();
    }
    found = std::move(below);
  }
  const auto first = std::find_if(found.begin(), found.end(), [&](Node* n) { return !visibleOnly || IsVisible(*n); });
  return first != found.end() ? *first : nullptr;
}

std::string OwnWords(const Node& node) {
  Text* text = node.Get<Text>();
  return text && text->IsEnabled() ? text->PlainText() : "";
}

void Describe(const Node& node, int depth, std::string& out) {
  out.append(depth * 2, ' ').append(node.Parent() ? node.Name() : "(world)");
  if (!node.IsActiveSelf()) out += " (off)";
  for (const auto& component : node.Components()) {
    const Component& part = *component;
    out += " [" + TypeName(typeid(part)) + (part.IsEnabled() ? "]" : ", off]");
  }
  if (std::string words = OwnWords(node); !words.empty()) {
    for (size_t at; (at = words.find('\n')) != words.npos;) words.replace(at, 1, "\\n");
    out += " \"" + words + "\"";
  }
  out += '\n';
  for (const auto& child : node.Children()) Describe(*child, depth + 1, out);
}

}  // namespace

Node* Find(std::string_view path) { return Follow(path, true); }
Node* FindAny(std::string_view path) { return Follow(path, false); }

Node* FindText(std::string_view pattern) {
  Node* last = nullptr;
  World::Root().Visit(
      [&](Node& node) {
        const std::string words = OwnWords(node);
        if (!words.empty() && MatchesPattern(words, pattern) && IsVisible(node)) last = &node;
      },
      Inactive::Skip);
  return last;
}

bool IsVisible(const Node& node) {
  const Vec3 scale = node.WorldScale();
  if (!node.IsActive() || scale.x == 0 || scale.y == 0) return false;
  for (const Node* at = &node; at; at = at->Parent()) {
    if (const auto* group = at->Get<CanvasGroup>(); group && group->alpha < kFaint) return false;
  }
  // A node without a rectangle only holds others, or lives in a world that may be scrolled to it.
  return !RectTransform::On(node) || Rect::FromCorners({0, 0}, ScreenSize()).Contains(ScreenCenterOf(node));
}

bool Answers(const Node& node) {
  return std::any_of(node.Components().begin(), node.Components().end(), [](const auto& component) {
    return component->IsEnabled() && dynamic_cast<const PressListener*>(component.get());
  });
}

bool IsInReach(const Node& node) {
  const Node* hit = Input::NodeAt(ScreenCenterOf(node));
  if (!hit) return false;
  // A caption takes no touches; its button, or the picture beside it in that button, does.
  const bool besideCaption =
      node.Get<Text>() && hit->Parent() && node.IsAtOrBelow(*hit->Parent()) && hit->TreeOrder() < node.TreeOrder();
  return hit->IsAtOrBelow(node) || node.IsAtOrBelow(*hit) || besideCaption;
}

std::string WordsOf(const Node& node) {
  std::string all;
  node.Visit(
      [&](const Node& below) {
        const std::string words = OwnWords(below);
        if (!words.empty()) all += (all.empty() ? "" : "\n") + words;
      },
      Inactive::Skip);
  return all;
}

std::vector<Node*> CutTexts() {
  std::vector<Node*> cut;
  for (Text* text : World::Root().GetAllBelow<Text>()) {
    Node& node = text->GetNode();
    if (text->IsEnabled() && text->IsCut() && IsVisible(node) && !node.GetAbove<TextField>()) cut.push_back(&node);
  }
  return cut;
}

std::string DescribeTree(const Node& top) {
  std::string out;
  Describe(top, 0, out);
  return out;
}

Vec2 ScreenCenterOf(const Node& node) {
  if (const RectTransform* rectangle = RectTransform::On(node)) {
    if (const std::optional<Rect> area = rectangle->ScreenRect()) return area->Center();
  }
  for (const Camera* camera : Camera::All()) {
    if (!camera->target && camera->LayerMask() >> node.Layer() & 1) return camera->WorldToScreen(node.WorldPosition());
  }
  return ScreenSize() / 2.0f;
}

Vec2 DesignToScreen(Vec2 point) {
  const Vec2 fit = ScreenSize() / kDesignSize;
  return ScreenSize() / 2.0f + (point - kDesignSize / 2.0f) * Vec2(1, -1) * std::min(fit.x, fit.y);
}

}  // namespace engine::sight
