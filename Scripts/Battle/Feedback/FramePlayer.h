// Counts through the pictures of an animation.
//
//     FramePlayer _player{10.0f};                                    // pictures a second
//     view.SetSprite(frames[_player.Loop(Clock::Delta(), frames.size())]);
#pragma once

#include <algorithm>
#include <cstddef>

class FramePlayer {
public:
    FramePlayer() = default;
    explicit FramePlayer(float framesPerSecond) : _secondsPerFrame(1.0f / std::max(framesPerSecond, 1.0f)) {}

    void SetSecondsPerFrame(float seconds) { _secondsPerFrame = seconds; }
    void Restart() { _elapsed = 0.0f, _index = 0; }
    // The picture to show; after the last one the first, or Ended.
    size_t Loop(float delta, size_t frames) {
        Advance(delta);
        return frames > 0 ? _index %= frames : 0;
    }
    static constexpr size_t Ended = static_cast<size_t>(-1);
    size_t Once(float delta, size_t frames) {
        Advance(delta);
        return _index < frames ? _index : Ended;
    }

private:
    void Advance(float delta) {
        _elapsed += delta;
        while (_elapsed >= _secondsPerFrame) {
            _elapsed -= _secondsPerFrame;
            ++_index;
        }
    }

    float _secondsPerFrame = 0.1f;
    float _elapsed = 0.0f;
    size_t _index = 0;
};
