#pragma once
// Contains TypeOf, BeginOf, and what REGISTER needs.
#include "engine/base/asset.h"
#include <utility>

namespace engine {

class Component;

template<class C> const Type& TypeOf() { return C::ItsType(); }

// Field offsets are relative to this address.
template<class C> const void* BeginOf(const C& record) {
    if constexpr (std::is_base_of_v<Thing, C>) return static_cast<const Thing*>(&record);
    else return &record;
}
template<class C> void* BeginOf(C& record) { return const_cast<void*>(BeginOf(std::as_const(record))); }

// Creates the Type of a class: its name, fields, operations and steps.
struct Describing {
    template<class C> static Type Describe(std::string_view name) {
        Type type;
        type.name = name;
        if constexpr (!std::is_same_v<typename C::ItsBase, NoBase>) Inherit(type, TypeOf<typename C::ItsBase>());
        if constexpr (!std::is_abstract_v<C>) {
            if constexpr (std::is_base_of_v<Thing, C>) type.make = []() -> Thing* { return new C; };
            C sample; // used to measure the offsets of the fields, so constructors must do no work
            ListFields<C>(type, sample, static_cast<char*>(BeginOf(sample)));
        }
        type.steps = StepsOf<C>();
        if constexpr (requires { C::template ListOperations<C>(OperationList<C>{type}); })
            C::template ListOperations<C>(OperationList<C>{type});
        if constexpr (requires { C::ListNeeds(); }) type.needs = &C::ListNeeds;
        return type;
    }

private:
    // Finds out which step functions a component class or its bases override. Only these are called.
    template<class C> static constexpr std::uint8_t StepsOf() {
        std::uint8_t steps = 0;
        if constexpr (requires { C::ItsBase::ItsType(); }) steps = StepsOf<typename C::ItsBase>();
        if constexpr (requires { &C::FixedStep; }) steps |= IsOwn<C>(&C::FixedStep) ? FIXED_STEP : 0;
        if constexpr (requires { &C::Step; }) steps |= IsOwn<C>(&C::Step) ? FRAME_STEP : 0;
        if constexpr (requires { &C::LateStep; }) steps |= IsOwn<C>(&C::LateStep) ? LATE_STEP : 0;
        return steps;
    }
    template<class C, class D, class R> static constexpr bool IsOwn(R (D::*)()) {
        return !std::is_same_v<D, Component>;
    }
    template<class C, class Other> static constexpr bool IsOwn(Other) { return false; }

    template<class C> static void ListFields(Type& type, C& sample, char* begin) {
        if constexpr (!std::is_same_v<typename C::ItsBase, NoBase>)
            ListFields<typename C::ItsBase>(type, sample, begin);
        sample.C::ListFields([&](const char* names = "", auto&... fields) {
            // An array instead of a fold expression, which the compiler limits to 256 fields.
            const int each[] = {0, (AddField(type, names, reinterpret_cast<char*>(&fields) - begin,
                                             &kindOf<std::remove_reference_t<decltype(fields)>>),
                                    0)...};
            (void)each;
            (void)names;
        });
    }
    static void AddField(Type&, const char*& names, std::ptrdiff_t offset, const Kind*);
    static void AddOperation(Type&, const Operation&);
    static void Inherit(Type&, const Type& base);

    template<class T> struct IsList : std::false_type {};
    template<class T> struct IsList<std::vector<T>> : std::true_type {};

    template<class T> static void Visit(Visitor& visitor, T& value) {
        if constexpr (std::is_enum_v<T>) {
            int number = int(value);
            if constexpr (requires { NamesOf(value); }) visitor.Visit(number, NamesOf(value));
            else visitor.Visit(number);
            value = T(number);
        } else if constexpr (std::is_same_v<T, Vec2>) {
            float both[] = {value.x, value.y};
            visitor.Visit(std::span<float>(both));
            value = {both[0], both[1]};
        } else if constexpr (std::is_same_v<T, Vec3>) {
            float all[] = {value.x, value.y, value.z};
            visitor.Visit(std::span<float>(all));
            value = {all[0], all[1], all[2]};
        } else if constexpr (std::is_base_of_v<Link, T>) {
            using Target = typename T::Target;
            visitor.Visit(static_cast<Link&>(value), [](Thing& t) { return dynamic_cast<Target*>(&t) != nullptr; });
        } else if constexpr (requires { typename T::element_type; }) {
            using Target = typename T::element_type;
            AssetPtr any = value;
            visitor.Visit(any, TypeOf<Target>(), [](Asset& a) {
                const auto* asset = dynamic_cast<Target*>(&a);
                if constexpr (requires { T::Fits(*asset); }) return asset && T::Fits(*asset);
                else return asset != nullptr;
            });
            value = std::dynamic_pointer_cast<Target>(any);
        } else if constexpr (IsList<T>::value) {
            value.resize(visitor.Begin(value.size()));
            for (std::size_t i = 0; i < value.size(); ++i) {
                visitor.Item(i);
                if constexpr (std::is_same_v<T, std::vector<bool>>) {
                    bool one = value[i];
                    visitor.Visit(one);
                    value[i] = one;
                } else Visit(visitor, value[i]);
            }
            visitor.End();
        } else if constexpr (requires { T::ItsType(); }) visitor.Visit(T::ItsType(), &value);
        else visitor.Visit(value);
    }
    template<class T> static constexpr bool HasLinks() {
        if constexpr (IsList<T>::value) return HasLinks<typename T::value_type>();
        else if constexpr (std::is_same_v<T, Argument>) return true;
        else return std::is_base_of_v<Link, T> || requires { T::ItsType(); };
    }
    template<class T> static constexpr Kind kindOf{
        [](Visitor& visitor, void* value) { Visit(visitor, *static_cast<T*>(value)); },
        [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); }, HasLinks<T>()};

    template<class C> struct OperationList {
        Type& type;
        template<auto F> void operator()(const char* name) const {
            const auto call = [](void* self, const Argument& argument) {
                Call(static_cast<C*>(static_cast<Thing*>(self)), F, argument);
            };
            AddOperation(type, {name, call, WantedBy(F)});
        }
    };
    template<class C, class D, class R> static void Call(C* c, R (D::*f)(), const Argument&) { (c->*f)(); }
    template<class C, class D, class R> static void Call(C* c, R (D::*f)() const, const Argument&) { (c->*f)(); }
    template<class C, class D, class R, class A> static void Call(C* c, R (D::*f)(A), const Argument& argument) {
        (c->*f)(As<std::decay_t<A>>(argument));
    }
    template<class A> static A As(const Argument& argument) {
        if constexpr (std::is_same_v<A, Argument>) return argument;
        else if constexpr (std::is_arithmetic_v<A> || std::is_enum_v<A>) {
            return std::visit(
                [](const auto& x) -> A {
                    if constexpr (std::is_arithmetic_v<std::decay_t<decltype(x)>>) return A(x);
                    else return A();
                },
                argument);
        } else if constexpr (std::is_base_of_v<Link, A>) {
            auto link = std::get_if<Link>(&argument);
            return link ? dynamic_cast<typename A::Target*>(link->thingId.Find()) : nullptr;
        } else if constexpr (requires { typename A::element_type; }) {
            auto asset = std::get_if<AssetPtr>(&argument);
            return asset ? std::dynamic_pointer_cast<typename A::element_type>(*asset) : nullptr;
        } else {
            auto same = std::get_if<A>(&argument);
            return same ? *same : A();
        }
    }

    template<class D, class R, class... A> static auto WantedBy(R (D::*)(A...)) { return &Wanted<std::decay_t<A>...>; }
    template<class D, class R> static auto WantedBy(R (D::*)() const) { return &Wanted<>; }
    // See Operation::wanted. Accepts what As converts.
    template<class A = Argument> static std::string Wanted(const Argument& argument) {
        const auto isNumber = [](const auto& x) { return std::is_arithmetic_v<std::decay_t<decltype(x)>>; };
        if constexpr (std::is_same_v<A, Argument>) return "";
        else if constexpr (std::is_same_v<A, std::string>) return std::holds_alternative<A>(argument) ? "" : "text";
        else if constexpr (std::is_base_of_v<Link, A>)
            return As<A>(argument) ? "" : NameOfClass(typeid(typename A::Target));
        else if constexpr (requires { typename A::element_type; })
            return As<A>(argument) ? "" : NameOfClass(typeid(typename A::element_type));
        else return std::visit(isNumber, argument) ? "" : std::is_same_v<A, bool> ? "boolean" : "number";
    }
};

#define REGISTER(Class)                                                               \
    const engine::Type& Class::ItsType() {                                            \
        static const engine::Type type = engine::Describing::Describe<Class>(#Class); \
        return type;                                                                  \
    }                                                                                 \
    [[maybe_unused]] static const bool isKnown##Class = (engine::RegisterType(engine::TypeOf<Class>()), true);

}
