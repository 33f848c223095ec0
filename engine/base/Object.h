#pragma once
#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

namespace engine {

class Timeline;  // an object's timers and actions, see scene/Timeline.h

// Base of everything that is counted: nodes, actions, and game objects that own timers or handlers.
// Main thread only. Building one touches nothing but itself, so a static may be one.
class Object {
  public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    void retain() const { ++references_; }
    void release() const {
        if (--references_ == 0) const_cast<Object*>(this)->unreferenced();
    }
    int references() const { return references_; }

    // A closed object gets no more calls: its handlers, timers and actions are over. See Node::closed.
    bool isClosed() const { return closed_; }

  protected:
    Object() = default;
    virtual ~Object();
    void markClosed();
    // Nobody holds the object any more. What must happen while it is still whole stands here.
    virtual void unreferenced();

  private:
    friend class Timeline;
    template <class T>
    friend class Weak;
    struct Watch {
        const Object* object;
        int references;
    };
    Watch* watch() const;

    mutable int references_ = 1;  // the creator's, adopted by make()
    bool closed_ = false;
    mutable Watch* watch_ = nullptr;
    Timeline* timeline_ = nullptr;
};

// An owning reference.
template <class T>
class Ref {
  public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object) {
        if (object_) object_->retain();
    }
    Ref(const Ref& other) : Ref(other.object_) {}
    Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <std::derived_from<T> U>
    Ref(const Ref<U>& other) : Ref(other.get()) {}
    template <std::derived_from<T> U>
    Ref(Ref<U>&& other) noexcept : object_(other.leak()) {}
    ~Ref() {
        if (object_) object_->release();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }

    // Takes over the count that the object was born with.
    static Ref adopt(T* object) {
        Ref ref;
        ref.object_ = object;
        return ref;
    }
    T* leak() { return std::exchange(object_, nullptr); }

    T* get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    explicit operator bool() const { return object_ != nullptr; }
    // A named reference may be used as a plain pointer; a temporary one would dangle.
    operator T*() const& { return object_; }
    operator T*() const&& = delete;
    friend bool operator==(const Ref& a, const Ref& b) { return a.object_ == b.object_; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.object_; }
    template <class U>
    friend bool operator==(const Ref& a, U* b) {
        return a.object_ == b;
    }

  private:
    T* object_ = nullptr;
};

// The way every counted object is made. The constructor may already hand `this` to children and timers.
template <class T, class... Arguments>
Ref<T> make(Arguments&&... arguments) {
    return Ref<T>::adopt(new T(std::forward<Arguments>(arguments)...));
}

// Knows an object without keeping it alive.
template <class T>
class Weak {
  public:
    Weak() = default;
    Weak(T* object) : watch_(object ? static_cast<const Object*>(object)->watch() : nullptr) {
        if (watch_) ++watch_->references;
    }
    Weak(const Ref<T>& object) : Weak(object.get()) {}
    Weak(const Weak& other) : watch_(other.watch_) {
        if (watch_) ++watch_->references;
    }
    Weak(Weak&& other) noexcept : watch_(std::exchange(other.watch_, nullptr)) {}
    ~Weak() {
        if (watch_ && --watch_->references == 0) delete watch_;
    }
    Weak& operator=(Weak other) noexcept {
        std::swap(watch_, other.watch_);
        return *this;
    }
    T* get() const { return watch_ ? const_cast<T*>(static_cast<const T*>(watch_->object)) : nullptr; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

  private:
    typename Object::Watch* watch_ = nullptr;
};

// Code with the object whose code it is (the screen, not the button). Nobody is kept alive between calls;
// during a call the owner is. Once the owner is closed or gone, calling does nothing.
template <class... Arguments>
class Handler {
  public:
    Handler() = default;
    template <std::derived_from<Object> T, class Code>
    requires std::invocable<Code, Arguments...> Handler(T* owner, Code code)
        : owner_(static_cast<Object*>(owner)), code_(share(std::move(code))) {}
    template <std::derived_from<Object> T, class U>
    requires std::derived_from<T, U> Handler(T* owner, void (U::*method)(Arguments...))
        : owner_(static_cast<Object*>(owner)),
          code_(share([owner, method](Arguments... arguments) { (owner->*method)(arguments...); })) {}
    template <std::derived_from<Object> T, class U>
    requires std::derived_from<T, U> &&(sizeof...(Arguments) > 0) Handler(T* owner, void (U::*method)())
        : owner_(static_cast<Object*>(owner)),
          code_(share([owner, method](Arguments...) { (owner->*method)(); })) {}

    explicit operator bool() const { return code_ && *code_; }
    Object* owner() const { return owner_.get(); }
    bool operator()(Arguments... arguments) const {
        Ref<Object> owner(owner_.get());
        if (!owner || owner->isClosed() || !*this) return false;
        auto code = code_;  // the call may replace or drop this handler
        (*code)(arguments...);
        return true;
    }

  private:
    // Shared, so that a call takes hold of it without a copy.
    using Function = std::function<void(Arguments...)>;
    static std::shared_ptr<const Function> share(Function code) {
        return std::make_shared<const Function>(std::move(code));
    }

    Weak<Object> owner_;
    std::shared_ptr<const Function> code_;
};

}  // namespace engine
