#pragma once

#include <span>
#include <string_view>

namespace N7::Entities {

// Where one kind of call goes, below the end point.
struct Endpoint {
    std::string_view entity;  // the class that holds the reply, without its namespace
    std::string_view path;    // {name} stands for that member of the request
    bool changesPlayer = true;  // by other verbs than GET: reads that are on their way are outdated after it

    static std::span<const Endpoint> All();
    // Throws std::out_of_range for a class without a row.
    static const Endpoint& Of(std::string_view entity);
};

}  // namespace N7::Entities
