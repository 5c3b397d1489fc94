#pragma once

#include <functional>
#include <optional>
#include <utility>

#include "foundation/clock.h"

namespace Tavro::Engine {

/// An answer that a service of the device gives later. Whoever asked polls it once a frame.
template <class T>
class Task {
public:
    /// `poll` has nothing until the answer is there, and isn't asked again after that.
    explicit Task(std::function<std::optional<T>()> poll) : _poll(std::move(poll)) {}

    /// For back-ends that only pretend to take time.
    static Task AfterFrames(int frames, std::function<T()> answer) {
        const auto due = Foundation::Clock::Current().FrameCount() + frames;
        return Task([due, answer = std::move(answer)]() -> std::optional<T> {
            if (Foundation::Clock::Current().FrameCount() < due) return std::nullopt;
            return answer();
        });
    }

    bool IsDone() {
        if (!_value) _value = _poll();
        return _value.has_value();
    }
    /// Once it is done.
    const T& Value() const { return _value.value(); }

private:
    std::function<std::optional<T>()> _poll;
    std::optional<T> _value;
};

}  // namespace Tavro::Engine
