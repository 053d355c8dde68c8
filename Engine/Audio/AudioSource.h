// Plays sounds: one clip of its own, which can loop, and any number of one-shots. Its node's position doesn't matter
// for how loud they are. They stop when the node is disabled or destroyed.
#pragma once

#include "Engine/Audio/AudioClip.h"
#include "Engine/Scene/Component.h"

class AudioSource : public Component {
public:
    void SetClip(AudioClipPtr clip) { _clip = std::move(clip); }  // heard from the next Play on
    const AudioClipPtr& Clip() const { return _clip; }
    void SetLoop(bool loop);
    float Volume() const { return _volume; }
    void SetVolume(float volume);                        // also of what is playing; may exceed 1
    void SetIgnoresPause(bool ignores);                  // keeps playing during the global pause
    void SetNeverCut(bool never) { _neverCut = never; }  // music: when too many sounds play, others are cut
    // Speech: all other sounds are turned down while it plays.
    void SetLeads(bool leads) { _leads = leads; }
    // Random differences of pitch and volume between one-shots, as shares: a hit repeated a hundred times sounds less
    // dull.
    void SetVariety(float pitch, float level) { _pitchVariety = pitch, _levelVariety = level; }

    void Play();                                             // the clip, from its start
    void PlayOneShot(AudioClipPtr clip, float gain = 1.0f);  // beside what plays already; gain × volume
    void Stop();                                             // one-shots included
    bool IsPlaying() const;                                  // true also while halted by the global pause

    void OnDisable() override;

private:
    friend class Mixer;
    AudioClipPtr _clip;
    float _volume = 1.0f, _pitchVariety = 0.0f, _levelVariety = 0.0f;
    bool _loop = false, _ignoresPause = false, _neverCut = false, _leads = false;
};
