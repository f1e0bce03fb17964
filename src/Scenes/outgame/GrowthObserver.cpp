#include "Scenes/outgame/GrowthObserver.h"

#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/CreamSkin.h"
#include "User/Belongings/Hero.h"
#include "User/Belongings/Skin.h"
#include "User/Growth/GoldLv.h"
#include "User/Growth/MiningLv.h"

void GrowthObserver::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.creamSkin->OnChanged,          &user.skin->OnAnyElementChanged,
                &user.miningLv->OnAnyElementChanged, &user.goldLv->OnAnyElementChanged,
                &user.hero->OnAnyElementChanged,     &user.collection->OnAnyElementChanged};
}
