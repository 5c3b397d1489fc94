#pragma once

#include <deque>
#include <filesystem>
#include <functional>
#include <stdexcept>
#include <string>
#include <utility>

#include "foundation/files.h"
#include "foundation/json.h"

namespace Tavro::Foundation {

/// Keeps messages with their times and saves them to a file. A message type has two functions beside it:
/// `Json ToJson(const T&)` and `void FromJson(const Json&, T&)`.
template <class T>
class Recorder {
public:
    void Record(T message, float time) { _messages.emplace_back(std::move(message), time); }
    void Clear() { _messages.clear(); }

    /// Throws when the file can't be written.
    void Save(const std::filesystem::path& filename) const {
        Json::Array messages, timeline;
        for (const auto& [message, time] : _messages) {
            messages.push_back(ToJson(message));
            timeline.push_back(double{time});
        }
        const Json recording(Json::Object{{"messages", messages}, {"timeline", timeline}});
        if (!WriteFile(filename, recording.Dump())) throw std::runtime_error("Can't write " + filename.string());
    }

private:
    std::deque<std::pair<T, float>> _messages;
};

/// Hands the messages of a recording back at their recorded distances in time, the first at once.
template <class T>
class Replayer {
public:
    std::function<void(const T&)> OnReplay;

    /// Throws when the file can't be read or is no recording; what was loaded before then stays.
    void Load(const std::filesystem::path& filename) {
        const auto content = ReadFile(filename);
        if (!content) throw std::runtime_error("Can't read " + filename.string());
        const Json recording = Json::Parse(*content);
        const auto& messages = recording["messages"].Items();
        const auto& timeline = recording["timeline"].Items();
        if (messages.size() != timeline.size()) throw JsonError(filename.string() + " is no recording.");
        std::deque<std::pair<T, float>> loaded;
        for (size_t i = 0; i < messages.size(); ++i) {
            FromJson(messages[i], loaded.emplace_back().first);
            loaded.back().second = static_cast<float>(timeline[i].AsNumber());
        }
        _messages = std::move(loaded);
        _isPlaying = false;
    }

    /// Does nothing without messages or without OnReplay.
    void Start() {
        if (_messages.empty() || !OnReplay) return;
        _playedTime = 0;
        _startTime = _messages.front().second;
        _isPlaying = true;
    }

    void Update(float deltaTime) {
        _playedTime += deltaTime;
        while (_isPlaying && _playedTime >= _messages.front().second - _startTime) {
            const T message = std::move(_messages.front().first);
            _messages.pop_front();
            _isPlaying = !_messages.empty();
            const auto replay = OnReplay;  // it may be replaced while it runs
            if (replay) replay(message);   // last, since it may load or start anew
        }
    }

    bool IsPlaying() const { return _isPlaying; }
    float PlayedTime() const { return _playedTime; }

private:
    std::deque<std::pair<T, float>> _messages;
    float _startTime = 0;
    float _playedTime = 0;
    bool _isPlaying = false;
};

}  // namespace Tavro::Foundation
