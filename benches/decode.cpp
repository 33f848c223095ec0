/*
 * Measures how many times as long decode() takes as protobuf's own ParseFromArray on the same
 * bytes. The reply is built and encoded once, then both readers take turns for 31 rounds, so that
 * a busy spell of the machine hits both. The ratio of their medians is printed; 1.2 means a fifth
 * more time.
 */
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "benches/Bench.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "ProtocolMsg/Codec.h"

namespace {

// The values vary with pos: item(150) has id 10150, number 52 and level 30.
VItem item(int pos) {
    VItem item;
    item.set_pos(pos);
    item.set_itemid(10000 + pos);
    item.set_num(1 + pos % 99);
    item.mutable_equipment()->set_stronglevel(pos % 60);
    item.mutable_equipment()->set_typename_("Sword");
    return item;
}

// What a player of some months gets on entering: 60 generals and 200 items.
std::string enterGameReply() {
    RespEnterGameMsg reply;
    reply.set_status(RespEnterGameMsg::SUCC);
    reply.mutable_role()->set_name("Zhao Yun");
    for (int i = 0; i < 60; ++i) {
        VSimpleGen& general = *reply.add_simplegenlist();
        general.set_genid(1000 + i);
        general.set_level(40 + i);
        for (int slot = 0; slot < 4; ++slot) *general.add_wearitemlist() = item(slot);
        for (int hall = 1; hall <= 7; ++hall) general.add_vtraininglist()->set_traininglevel(hall);
    }
    for (int i = 0; i < 200; ++i) *reply.add_bagitemlist() = item(i);
    return encode(reply);
}

template <class Read>
double secondsFor(Read read) {
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 200; ++i) {
        // A new message each time, so both readers pay alike for building and freeing it.
        RespEnterGameMsg message;
        // A read that fails early would pass for a fast one.
        if (!read(message)) std::abort();
    }
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace

void benchDecode() {
    const std::string bytes = enterGameReply();
    double ours[31], bare[31];
    for (int i = 0; i < 31; ++i) {
        ours[i] = secondsFor([&](RespEnterGameMsg& message) { return decode(message, bytes); });
        bare[i] = secondsFor([&](RespEnterGameMsg& message) {
            return message.ParseFromArray(bytes.data(), static_cast<int>(bytes.size()));
        });
    }
    // Index 15 is the middle of 31, so a few disturbed rounds don't move the result.
    std::ranges::nth_element(ours, ours + 15);
    std::ranges::nth_element(bare, bare + 15);
    std::printf("decode.ratio %.3f\n", ours[15] / bare[15]);
}
