// Orders that change the player; the game learns of it with its next entering or relogin.
#include <ranges>

#include "data/GeneralRows.h"
#include "Feature.h"
#include "Inventory.h"

namespace {

// Each order pairs a word and a usage text with a function that reads its arguments from a stream.
// Nine of the ten write into the player that the server holds and answer ok; the last one reads
// him and answers with text. An argument that fits nothing ends the order with an exception, which
// takes the place of the answer. Nothing is pushed to the game from here.
Player& player() { return server::player(); }

// Looks the id up in the tables before a caller stores anything, so that neither the generals nor
// the souls get an entry under an id without a row.
int knownGeneral(std::istream& in) {
    int id = server::number(in);
    if (!server::tables().GetGenIDConfig(id)) throw std::runtime_error("no such general");
    return id;
}

const Order level{"level", "N: of the role", [](std::istream& in) -> std::string {
                      player().setLevel(server::number(in));
                      return "ok";
                  }};
const Order coin{"coin", "N: in the purse", [](std::istream& in) -> std::string {
                     // Replaces the amount and does not add to it: after coin 500 the purse holds
                     // 500, whatever was in it.
                     player().role.set_coin(server::number(in));
                     return "ok";
                 }};
const Order gold{"gold", "N: in the purse", [](std::istream& in) -> std::string {
                     player().role.set_gold(server::number(in));
                     return "ok";
                 }};
const Order merit{"merit", "N: what the guild has given, and the market takes",
                  [](std::istream& in) -> std::string {
                      player().contribution = server::number(in);
                      return "ok";
                  }};
const Order vip{"vip", "N: the VIP level", [](std::istream& in) -> std::string {
                    player().role.set_viplevel(server::number(in));
                    return "ok";
                }};
const Order guide{"guide", "N: the step that is due", [](std::istream& in) -> std::string {
                      // Both the entering reply and the relogin reply carry this index.
                      player().guideIndex = server::number(in);
                      return "ok";
                  }};
const Order item{"item", "ID COUNT: into the bag", [](std::istream& in) -> std::string {
                     // The id is read in a statement of its own because C++ does not fix the order
                     // in which the arguments of one call are evaluated; ID and COUNT could change
                     // places.
                     int id = server::number(in);
                     // An empty result is the one sign that nothing was stored, so a single
                     // message covers both reasons.
                     if (player().addItem(id, server::number(in)).empty()) {
                         throw std::runtime_error("no such item, or no room");
                     }
                     return "ok";
                 }};
const Order general{"general", "ID [LEVEL]: joins the player", [](std::istream& in) -> std::string {
                        int id = knownGeneral(in), at = 1;
                        in >> at;
                        // Without a LEVEL the extraction leaves the 1 from above; a word that is
                        // no number makes it 0, and -3 is read as it stands, so the test turns
                        // both into 1. A general already held under this id is replaced by the
                        // fresh one, not doubled.
                        player().generals[id] = Player::makeGeneral(id, at > 0 ? at : 1);
                        return "ok";
                    }};
const Order souls{"souls", "GENERAL COUNT: are added", [](std::istream& in) -> std::string {
                      int id = knownGeneral(in);
                      player().addSouls(id, server::number(in));
                      return "ok";
                  }};
const Order show{"player", "coin|gold|level|energy|exp|items ID|souls ID|all: what the server holds",
                 [](std::istream& in) -> std::string {
                     const VRole& role = player().role;
                     std::string what = server::word(in);
                     if (what == "coin") return std::to_string(role.coin());
                     if (what == "gold") return std::to_string(role.gold());
                     if (what == "level") return std::to_string(role.level());
                     if (what == "energy") return std::to_string(role.energy());
                     if (what == "exp") return std::to_string(role.exp());
                     if (what == "items") return std::to_string(player().itemCount(server::number(in)));
                     if (what == "souls") return std::to_string(player().soulsOf(server::number(in)).num());
                     if (what == "all") {
                         // The generals are cut down to their short form first, the same that the
                         // entering reply uses.
                         std::vector<VSimpleGen> generals;
                         for (const auto& [id, each] : player().generals) {
                             generals.push_back(Player::simple(each));
                         }
                         // The bag is keyed by position; the view passes on the items alone.
                         return inventory(role, std::views::values(player().bag), generals, player().souls);
                     }
                     throw std::runtime_error("what is " + what + "?");
                 }};

}  // namespace
