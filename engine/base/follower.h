#pragma once
#include "engine/base/record.h"

namespace engine {

// Base class of visitors that only care about links and assets. It ignores plain values.
class Follower : public Visitor {
public:
    using Visitor::Visit;
    void Visit(bool&) override {}
    void Visit(int&) override {}
    void Visit(std::int64_t&) override {}
    void Visit(float&) override {}
    void Visit(double&) override {}
    void Visit(std::string&) override {}
    void Visit(int&, std::span<const std::string_view>) override {}
    void Visit(Color&) override {}
    void Visit(std::span<float>) override {}
    std::size_t Begin(std::size_t size) override { return size; }
    void Item(std::size_t) override {}
    void End() override {}
};

}
