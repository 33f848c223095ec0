#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>

#include "core/net/MessageBase.h"

// Finds the handler of a message: the table of commands names its class. Every feature folder registers its
// handlers in one function, which the constructor calls.
class MessageCmd {
  public:
    static MessageCmd* GetCmd();

    // Under the name of its class.
    template <class Handler>
    void add() {
        add(typeid(Handler), std::make_unique<Handler>());
    }
    void HandleManager(int command, std::string_view body);

  private:
    MessageCmd();
    void add(const std::type_info& type, std::unique_ptr<MessageBase> handler);

    std::map<std::string, std::unique_ptr<MessageBase>, std::less<>> handlers_;
};
