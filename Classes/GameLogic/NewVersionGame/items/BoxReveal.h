#pragma once
#include <vector>

#include "engine/ui/Widget.h"
#include "items/Reward.h"

class RespRecieveBosMsg;

// What was in the box. The count is that of the table's row: the reply tells the stacks as they are now.
std::vector<Reward> prizesOf(const RespRecieveBosMsg& reply);
engine::Ref<engine::Widget> prizeCell(const Reward& prize);
void showBoxOpen(engine::Node* box, bool open);

// A box comes out of the strip to the middle of the screen, opens, and its prizes fly out. Meanwhile nothing
// else can be touched. It always ends, also when there was nothing inside.
class BoxReveal : public engine::Node {
  public:
    BoxReveal(const engine::Node& boxInStrip, std::vector<Reward> prizes);
    void onEnd(engine::Handler<> handler) { end_ = std::move(handler); }

  protected:
    void entered() override;

  private:
    void flyOut();

    engine::Handler<> end_;
    std::vector<Reward> prizes_;
    engine::Vec2 start_;  // in the world
    engine::Widget* box_ = nullptr;
};
