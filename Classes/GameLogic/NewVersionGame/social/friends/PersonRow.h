#pragma once
#include "core/GameApi.h"
#include "core/widgets/Line.h"
#include "engine/ui/Layout.h"

// Fills a row of the layout that shows other players: VApplyFriend and VSimpleRole have the same fields.
template <class Person>
void showPerson(engine::Widget* row, const Person& person) {
    setLine(row, "Label_Name", person.name());
    engine::setText(row, "LabelAtlas_LV", itostr(person.level()));
    engine::setVisible(row, "ImageView_VIP", person.viplevel() > 0);
    engine::setText(row, "LabelAtlas_VIPLevel", itostr(person.viplevel()));
}
