#pragma once

#include <string>
#include <type_traits>

template <class... Parts>
Shape path(const Parts&... parts) {
    std::string data;
    auto append = [&](const auto& part) {
        if constexpr (std::is_arithmetic_v<std::decay_t<decltype(part)>>)
            data += std::to_string(part) + ' ';
        else
            data += part;
    };
    (append(parts), ...);
    return Shape(data);
}
