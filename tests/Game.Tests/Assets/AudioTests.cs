/*
 * Plays short tones and library sounds through the audio and music managers and checks which
 * voices of the shared mixer are sounding. Tone builds the events, Run moves the stage and then
 * the audio manager forward in steps of a tenth of a second, and Playing looks at the voices as
 * they are at that moment. Sounds asked of the audio manager are followed by the id it returns,
 * where 0 stands for a refused one; music has no ids here and is recognised by its clip. The
 * constructor registers buses and managers with the static facade, and Dispose clears them again,
 * so that the next test can register its own.
 */
using AudioSystem;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Assets;

public sealed class AudioTests : IDisposable
{
    /// <summary>
    /// Samples in a second of a tone, so that one sample lasts a millisecond: a tone of 0.3 seconds
    /// has 300.
    /// </summary>
    private const int Rate = 1000;

    private readonly TestStage _stage = new();
    private readonly AudioManager _audio;
    private readonly GlobalMusicManager _music;

    public AudioTests()
    {
        ApplicationFacade.RegisterEventBus<LoginEventBus>();
        ApplicationFacade.RegisterEventBus<AudioEventBus>();
        _audio = ApplicationFacade.RegisterManager<AudioManager>();
        _music = ApplicationFacade.RegisterManager<GlobalMusicManager>();
    }

    public void Dispose()
    {
        ApplicationFacade.ClearAllManagers();
        ApplicationFacade.ClearAllEventBuses();
        _stage.Dispose();
    }

    [Fact]
    public void A_sound_pushes_out_only_the_least_important_of_its_own_group()
    {
        var group = new AudioGroup("group");
        // Takes up all voices with one group. The seventh sound alone has priority 1, the others
        // 2, which makes it the one that must give way.
        var ids = Enumerable.Range(0, SoundMixer.VoiceCount).Select(at => _audio.PlayAudioEvent(Tone("a", group, priority: at == 6 ? 1 : 2))).ToList();
        Assert.All(ids, id => Assert.True(_audio.IsIdValid(id)));

        // With no voice free, even priority 9 is refused, because the sound would have to push out
        // one of a foreign group.
        Assert.Equal(0, _audio.PlayAudioEvent(Tone("other", new AudioGroup("other"), priority: 9)));
        Assert.Equal(0, _audio.PlayAudioEvent(Tone("b", group, priority: 0)));
        // Priority 0 was below the lowest in the group and got nothing; an equal priority of 1 is
        // enough to take the place.
        Assert.NotEqual(0, _audio.PlayAudioEvent(Tone("b", group, priority: 1)));
        Assert.Equal([ids[6]], ids.Where(id => !_audio.IsIdValid(id)));
    }

    [Fact]
    public void Events_and_groups_keep_their_limits_until_a_place_is_free()
    {
        // The group allows three and the event two. The third try of the same event fails although
        // the group still has a place; another event takes that place, and the next is refused by
        // the group.
        var group = new AudioGroup("group", 3);
        var twice = Tone("twice", group, most: 2);
        var first = _audio.PlayAudioEvent(twice);
        _audio.PlayAudioEvent(twice);
        Assert.Equal(0, _audio.PlayAudioEvent(twice));
        Assert.NotEqual(0, _audio.PlayAudioEvent(Tone("third", group)));
        Assert.Equal(0, _audio.PlayAudioEvent(Tone("fourth", group)));

        // One release lowers both counts, to one of two for the event and two of three for the
        // group, so the event may play again.
        _audio.Release(first);
        Assert.NotEqual(0, _audio.PlayAudioEvent(twice));
    }

    [Fact]
    public void Strikes_that_land_together_are_heard_once_and_the_next_one_again()
    {
        var strike = Tone("strike");
        BattleSounds.Play(strike);
        BattleSounds.Play(strike);
        // Calls the stage directly, since the helper Run never moves by less than 0.1 seconds and
        // would end the span in which equal strikes are merged.
        _stage.Run(seconds: 0.05f);
        BattleSounds.Play(strike);
        Assert.Single(Playing());
        Run(0.1f);
        // Now 0.15 seconds after the first strike. That one lasts a second and is still heard,
        // hence two voices.
        BattleSounds.Play(strike);
        Assert.Equal(2, Playing().Count());
    }

    [Fact]
    public void A_sound_that_is_played_once_frees_its_place_and_its_old_id_does_nothing()
    {
        var done = 0;
        _audio.PlayAudioEventOneOff(Tone("short", seconds: 0.1f), () => done++);
        Run(0.5f);
        Assert.Equal(1, done);

        var old = _audio.PlayAudioEvent(Tone("a"));
        _audio.Release(old);
        var next = _audio.PlayAudioEvent(Tone("b"));
        // The old id is spent, but another sound has begun since. Neither call may reach that one,
        // even if it took over the same place.
        _audio.Stop(old);
        _audio.Release(old);
        Assert.True(_audio.IsIdValid(next));

        _audio.SfxEnabled = false;
        Assert.Equal(AudioManager.SwitchedOff, _audio.PlayAudioEvent(Tone("c")));
        // The switch for effects does not hold back a sound that is played as music.
        Assert.NotEqual(0, _audio.PlayAudioEvent(Tone("c"), music: true));
    }

    [Fact]
    public void Music_fades_over_to_the_next_piece_even_when_it_is_shorter_than_the_fade()
    {
        var first = Tone("first", loop: true, volume: 0.5f);
        var second = Tone("second", loop: true, volume: 0.5f);
        _music.PlayMusic(first, 0);
        // Both pieces last one second and loop, while the fade takes three, so each has to start
        // over during it.
        _music.PlayMusic(second, 3);
        Run(1.5f);
        Assert.Equal(2, Playing().Count());
        // Halfway through the fade each piece has about half of its own volume: 0.5 * 0.5 = 0.25.
        // The range leaves room for the size of the steps.
        Assert.All(Playing(), static voice => Assert.InRange(voice.Volume, 0.2f, 0.3f));

        Run(2);
        var left = Assert.Single(Playing());
        Assert.Equal((second.Clip, 0.5f), (left.Clip, left.Volume));

        // Asking for the piece that already plays must not start a second voice beside it.
        _music.PlayMusic(second, 3);
        Assert.Single(Playing());
    }

    [Fact]
    public void Music_that_was_asked_for_while_it_was_off_plays_when_it_is_switched_on()
    {
        var piece = Tone("piece", loop: true);
        _music.MusicEnabled = false;
        _music.PlayMusic(piece, 1);
        Assert.Empty(Playing());
        _music.MusicEnabled = true;
        // No time has passed since the switch, so the piece starts at once and not with a later
        // update.
        Assert.Single(Playing());

        // Asked for again while it dies away, it must not fall silent.
        _music.StopMusic(1);
        // Half of the one-second fade is over when the piece is asked for again. The two seconds
        // after that outlast the rest of the fade, so a stop that was still pending would show as
        // silence.
        Run(0.5f);
        _music.PlayMusic(piece, 0);
        Run(2);
        Assert.Single(Playing());
    }

    [Fact]
    public void Music_comes_back_after_a_video_but_not_on_a_screen_that_has_stopped_it()
    {
        _music.PlayMusic(Tone("piece", loop: true), 0);
        _music.PlayAmbience(Tone("waves", loop: true), 0);
        // Stopped before the silence begins, so only the music may return when the hold is
        // disposed. Single below would throw if the waves came back too.
        _music.StopAmbience(0);
        using (_music.Silence.Hold())
        {
            Assert.Empty(Playing());
        }

        Assert.Equal("piece", Playing().Single().Clip!.Name);
    }

    [Fact]
    public void Who_hurries_through_screens_finds_music_in_the_last()
    {
        // Four places are just enough for two pieces of music and two of ambience. As visits last
        // 0.2 seconds and fades a whole one, pieces that are dying away still hold places when the
        // next are asked for.
        var group = new AudioGroup("music", 4);
        var (village, map, wind, waves) = (Tone("village", group, loop: true), Tone("map", group, loop: true), Tone("wind", group, loop: true), Tone("waves", group, loop: true));
        for (var visit = 0; visit < 3; visit++)
        {
            _music.PlayMusic(village, 1);
            _music.PlayAmbience(wind, 1);
            Run(0.2f);
            _music.PlayMusic(map, 1);
            _music.PlayAmbience(waves, 1);
            Run(0.2f);
        }

        Run(2);
        // After all fades only the last request of each kind is left, sorted by name to be
        // independent of the order of voices.
        Assert.Equal([map.Clip, waves.Clip], Playing().Select(static voice => voice.Clip).OrderBy(static clip => clip!.Name));
    }

    [Fact]
    public void Music_dies_away_also_when_a_screen_on_the_way_asks_for_its_own()
    {
        _music.PlayMusic(Tone("battle", loop: true), 0);
        Run(0.2f);

        _music.PlayMusic(Tone("village", loop: true), 1);
        // Follows in the same moment, so the village never gets to be heard, while the battle goes
        // on fading and the map comes in.
        _music.PlayMusic(Tone("map", loop: true), 1);
        Run(0.3f);

        Assert.Equal(["battle", "map"], Playing().Select(static voice => voice.Clip!.Name).Order());
        Run(2);
        Assert.Equal("map", Playing().Single().Clip!.Name);
    }

    [Fact]
    public void Buttons_of_the_kit_click_and_tell_when_they_are_switched_off()
    {
        var button = _stage.Open("GreenButton").GetComponent<Button>()!;
        button.Interactable = false;
        _stage.Tap("GreenButton");
        Assert.Contains("ui/refused", _audio.ListActiveSources());
        Assert.DoesNotContain("ui/click", _audio.ListActiveSources());

        button.Interactable = true;
        _stage.Tap("GreenButton");
        Assert.Contains("ui/click", _audio.ListActiveSources());
    }

    [Fact]
    public void A_frequent_sound_goes_through_all_its_recordings()
    {
        var recordings = SoundClips.Names.Where(static name => name.StartsWith("battle/hit_normal", StringComparison.Ordinal)).Order(StringComparer.Ordinal).ToList();

        // Another test may have begun a round, which comes to its end first.
        var played = recordings.Concat(recordings).Select(_ =>
        {
            var id = _audio.PlayAudioEvent(AudioEventLibrary.Find("battle/hit_normal"));
            // Each sound is released before the next one starts, so exactly one voice is playing
            // here.
            var clip = Playing().Single().Clip!.Name;
            _audio.Release(id);
            return clip;
        });
        Assert.True(recordings.Count > 1);
        // The query is lazy and plays the sounds only now. Two rounds are enough from any starting
        // point: with three recordings, at most two plays finish a round already begun, and the
        // next three make a whole one.
        Assert.Equal(recordings, played.Distinct().Order(StringComparer.Ordinal));
    }

    [Fact]
    public void A_sound_that_ends_during_its_fade_still_gives_its_place_back()
    {
        var id = _audio.PlayAudioEvent(Tone("short", seconds: 0.3f));
        // The tone is over after 0.3 seconds, long before the fade. Release must still be called,
        // or the id would remain valid after the one second that follows.
        _audio.Stop(id, fadeOutTime: 2, _audio.Release);
        Run(1);
        Assert.False(_audio.IsIdValid(id));
    }

    [Theory]
    [InlineData("""PlayAudioLoopOnEnter" """)]
    [InlineData("""PlayAudioDelay" _loop="true" """)]
    public void The_loop_of_a_state_pauses_comes_back_once_and_ends_with_the_state(string hook)
    {
        var events = ApplicationFacade.GetEventBus<AudioEventBus>();
        // The hook text brings the closing quote of the type attribute with it, and so can add
        // further attributes behind it.
        var animator = Animate($"""<component type="{hook} state="busy" _audio="dragon/petting_loop/soft"/>""");
        // Enter, pause, resume, resume again and leave. The second resume must not add a voice,
        // which gives the counts 1, 0, 1, 1, 0.
        Action[] steps = [() => animator.Play("busy"), events.StopSfxLoop.Invoke, events.ResumeSfxLoop.Invoke, events.ResumeSfxLoop.Invoke, () => animator.Play("rest")];

        Assert.Equal([1, 0, 1, 1, 0], steps.Select(step =>
        {
            step();
            Run(0.1f);
            return Playing().Count();
        }));
        // A paused loop is silent but might keep its place, so places are checked apart from the
        // voices.
        Assert.StartsWith("Sources in use: 0 ", _audio.ListActiveSources());
    }

    [Fact]
    public void The_sound_at_the_end_of_a_state_plays_every_time_and_keeps_no_place()
    {
        var animator = Animate("""<component type="PlayAudioDelay" state="busy" _triggerOn="OnExit" _audio="ui/click"/>""");
        for (var time = 0; time < 2; time++)
        {
            animator.Play("busy");
            animator.Play("rest");
            Assert.Contains("ui/click", _audio.ListActiveSources());
            Run(2);
            Assert.StartsWith("Sources in use: 0 ", _audio.ListActiveSources());
        }
    }

    [Fact]
    public void The_catalogue_has_every_sound_that_the_game_asks_for_and_none_for_what_does_not_exist()
    {
        var getters = typeof(AudioEvents).GetNestedTypes().SelectMany(static category => category.GetMethods()).Where(static method => method.IsStatic);
        foreach (var getter in getters)
        {
            // Arguments to try: none for a getter without a single parameter, each value from 0 up
            // for an enum, and otherwise the numbers 1 and 12.
            object[][] cases = getter.GetParameters() is not [{ ParameterType: var type }] ? [[]]
                : type.IsEnum ? [.. Enum.GetValues(type).Cast<object>().Where(static value => (int)value >= 0).Select(static value => new[] { value })]
                : [[1], [12]];
            Assert.All(cases, values => Assert.True(
                getter.Invoke(null, values) is AudioEvent or AudioBundledRef { ReferenceIsNull: false }, $"{getter.Name}({string.Join(' ', values)})"));
        }

        Assert.Null(AudioEvents.Battle.GetCascadeLevel(99));
        Assert.Null(AssetDatabase.AudioEventAsset.GetAudioEventPair("Nowhere", "Reveal").Event);
    }

    private Animator Animate(string hook)
    {
        var animator = _stage.Open($"""<template name="Sounding">{hook}</template>""").AddComponent<Animator>();
        animator.Controller = AnimationReader.Read("""<animation><state name="rest"/><state name="busy"/></animation>""", "sounding");
        return animator;
    }

    /// <summary>
    /// Makes a new event with a new clip on each call. A test about repeating one event has to keep
    /// it in a variable, as the limits and the merged strikes do.
    /// </summary>
    private static SimpleAudioEvent Tone(
        string name, AudioGroup? group = null, int priority = 0, int most = -1, float seconds = 1, bool loop = false, float volume = 1) => new(name)
        {
            Clip = new SoundClip(name, new short[(int)(seconds * Rate)], 1, Rate),
            Group = group,
            Priority = priority,
            MaxSimultaneousSounds = most,
            Loop = loop,
            Volume = volume,
        };

    /// <summary>
    /// Evaluated anew each time it is enumerated, so the result must not be kept across a Run as if
    /// it were a snapshot.
    /// </summary>
    private static IEnumerable<SoundVoice> Playing() => Sound.Mixer.Voices.Where(static voice => voice.IsPlaying);

    private void Run(float seconds)
    {
        // Goes in whole steps, so any time above zero is rounded up to at least 0.1 seconds.
        for (var passed = 0f; passed < seconds; passed += 0.1f)
        {
            _stage.Run(seconds: 0.1f);
            _audio.Update();
        }
    }
}
