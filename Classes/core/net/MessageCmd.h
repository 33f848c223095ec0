#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>

#include "core/net/MessageBase.h"

// Finds the handler of a message: the table of commands names its class.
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
    void add(const std::type_info& type, std::unique_ptr<MessageBase> handler);

    std::map<std::string, std::unique_ptr<MessageBase>, std::less<>> handlers_;
};

// Makes handlers known: one line at the end of the file that has them.
//
//     const Handlers<OpenMarketHandler, BuyMarketItemHandler> marketHandlers;
template <class... Handler>
struct Handlers {
    Handlers() { (MessageCmd::GetCmd()->add<Handler>(), ...); }
};
