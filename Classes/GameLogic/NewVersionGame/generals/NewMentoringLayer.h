#pragma once
#include "core/Screen.h"

// A general has met an elder on the way and may thank him, with wine for twice the lesson.
class NewMentoringLayer : public Screen {
  public:
    static engine::Ref<NewMentoringLayer> create(int genId);  // none for a general that the role doesn't have
    explicit NewMentoringLayer(int genId);

    void addView();                  // there is no wine: offers to buy some
    void getBox(int lessons) const;  // tells what the general has learnt

  private:
    void send(const char* request) const;
    int lesson() const;  // experience of a plain one

    int general_;
};
