// Plays sounds. One clip of its own, which can loop, and any number of others beside it. It has no place in the world:
// everything is heard as loud as its volume says. It ends with its node.
#pragma once

#include "Engine/Audio/AudioClip.h"
#include "Engine/Scene/Component.h"

class AudioSource : public Component {
public:
    void SetClip(AudioClipPtr clip) { _clip = std::move(clip); }  // counts from the next Play on
    const AudioClipPtr& Clip() const { return _clip; }
    void SetLoop(bool loop);
    float Volume() const { return _volume; }
    void SetVolume(float volume);                        // also of what is playing; may exceed 1
    void SetIgnoresPause(bool ignores);                  // keeps playing during the global pause
    void SetNeverCut(bool never) { _neverCut = never; }  // music: other sounds give way first
    // Speech: all others step back while it is heard, and keep out of what is made to fit together.
    void SetLeads(bool leads) { _leads = leads; }
    // Each one-shot sounds up to this share higher or lower, louder or softer: what is heard a hundred times lives.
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
