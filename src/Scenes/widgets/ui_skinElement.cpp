#include "Scenes/widgets/ui_skinElement.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/widgets/Outfit.h"

DESCRIBE(ui_skinElement, Component, img_icon, img_style, img_rank, img_rank_bg, img_locked, text_info, text_number);

void ui_skinElement::Initialize(const Value& value) {
  const auto* data = value.As<InitData>();
  if (!data) return;

  img_rank->SetSprite(data->rankInfo->icon());
  img_rank_bg->SetColor(data->rankInfo->color());
  img_rank_bg->SetAlpha(0.8f);
  img_style->GetNode().SetActive(data->styleIcon != nullptr);
  img_style->SetSprite(data->styleIcon);
  img_icon->SetSprite(data->icon);
  Outfit::Shade(*img_icon, data->isOfStranger);
  img_icon->GetNode().SetLocalScale(Vec3(data->iconScale));

  img_locked->GetNode().SetActive(data->info.empty());
  text_info->GetNode().SetActive(!data->info.empty());
  text_info->SetText(data->info);
  text_number->GetNode().SetActive(data->number.has_value());
  if (data->number) text_number->SetText(Concat(*data->number));
}
