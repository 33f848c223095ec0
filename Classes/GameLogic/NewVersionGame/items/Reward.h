#pragma once
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/ui/Widget.h"

// As large as the room allows.
void fitIcon(engine::Widget* icon, const engine::Widget* room);

// A thing that players get. Tables name the first two kinds by their numbers.
struct Reward {
    enum Kind { item = 1, souls = 2, general, coin, gold, energy, exp, merit };

    int kind = item;
    int id = 0;  // of the item, or of the general; money and the like have none
    int count = 0;

    // "ID_COUNT", or several with commas between them; "0" stands for none.
    static std::vector<Reward> list(Kind kind, const std::string& packed);

    // Empty for what doesn't exist.
    std::string name() const;
    std::string picture() const;
    std::string frame() const;
    // Fills "ImageView_Item", "ImageView_ItemQuality" and "Label_Num"; the icon fits into "ImageView_ItemBg".
    void showIn(engine::Widget* cell) const;
    std::string gained() const;  // a line for the tip stack; none for energy and merit
    // What it is, to be added to a screen; none when it doesn't exist.
    engine::Ref<engine::Node> tip() const;
};
