/*
 * Checks the mixer by the samples it produces and by the state its voices report. Start puts a
 * clip on the first voice and plays it, and Mix moves the mixer on by a number of frames and
 * returns what was heard, left and right in turn. A change made to a voice between two such calls
 * is heard in the next one. The last test goes through the shared mixer of Sound instead, because
 * it concerns the pause of the stage.
 */
namespace Kelvar.Engine.Tests;

public sealed class SoundMixerTests
{
    /// <summary>
    /// A thousand frames a second, so one frame is a millisecond and a count of frames reads
    /// directly as time.
    /// </summary>
    private const int Rate = 1000;

    private readonly SoundMixer _mixer = new();

    [Fact]
    public void A_voice_plays_its_clip_with_volume_pan_and_pitch()
    {
        var voice = Start(Ramp(100));
        voice.Volume = 0.5f;
        voice.Pan = 1;
        voice.Pitch = 2;
        var heard = Mix(50);

        Assert.All(Left(heard), sample => Assert.Equal(0, sample));
        // The ramp is i / 200, half the volume makes it i / 400, and double pitch takes every
        // second sample: frame 10 gives 20 / 400 = 0.05.
        Assert.Equal(Enumerable.Range(0, 50).Select(i => i * 2 / 400f), Right(heard), (a, b) => Math.Abs(a - b) < 0.001f);
        // Time counts within the clip: 50 frames at double pitch use up all its 100 samples.
        Assert.Equal(0.1f, voice.Time, 0.001f);
        Mix(1);
        Assert.False(voice.IsPlaying);
    }

    [Fact]
    public void Nothing_clicks_when_a_sound_is_stopped_replaced_moved_or_changed_in_volume()
    {
        var voice = Start(Flat(5000));
        voice.Loop = true;
        var heard = Left(Mix(100)).ToList();
        voice.Volume = 0.3f;
        heard.AddRange(Left(Mix(300)));
        voice.Time = 2;
        heard.AddRange(Left(Mix(300)));
        voice.Stop();
        // Exchanging the clip right after Stop must not cut off the old sound, which is still
        // dying away.
        voice.Clip = Flat(10);
        heard.AddRange(Left(Mix(300)));

        Assert.Equal(0, heard[^1]);
        Assert.All(heard.Zip(heard.Skip(1)), pair => Assert.InRange(Math.Abs(pair.First - pair.Second), 0, 0.01f));
    }

    [Fact]
    public void A_sound_begins_at_its_own_volume_whatever_its_voice_played_before()
    {
        var voice = Start(Flat(10));
        Mix(20);
        Assert.False(voice.IsPlaying);

        voice.Clip = Flat(1000);
        voice.Volume = 0.1f;
        voice.Play();
        // The clip's 0.5 at volume 0.1 is 0.05. A higher maximum would mean that the voice glided
        // down from its former volume.
        Assert.Equal(0.05f, Left(Mix(100)).Max(), 0.001f);
    }

    [Fact]
    public void A_pause_that_ends_before_the_next_stretch_is_not_heard()
    {
        var voice = Start(Flat(1000));
        Mix(10);
        voice.Pause();
        Assert.False(voice.IsPlaying);
        voice.Resume();
        Assert.All(Left(Mix(10)), sample => Assert.Equal(0.5f, sample, 0.001f));

        voice.Pause();
        // The mixer takes up the pause in this stretch, which may still hold the sound dying away.
        // Silence and a standing time are therefore checked only in the next.
        Mix(10);
        var time = voice.Time;
        Assert.All(Left(Mix(10)), sample => Assert.Equal(0, sample));
        Assert.Equal(time, voice.Time);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_delayed_start_counts_as_playing_from_the_call_on(bool audible)
    {
        var voice = _mixer.Voices[3];
        voice.Clip = Flat(100);
        voice.Play(0.05f);
        Assert.True(voice.IsPlaying);

        // The delay uses up the first 50 ms, so the clip stands at 0. After 40 ms more it is at
        // 0.04, and another 70 ms lead past its end at 0.1. Skipping must keep the same time as
        // mixing.
        Pass(0.05);
        Assert.Equal(0, voice.Time);
        Pass(0.04);
        Assert.Equal(0.04f, voice.Time, 0.001f);
        Pass(0.07);
        Assert.False(voice.IsPlaying);

        void Pass(double seconds)
        {
            if (audible)
            {
                // Rounded because the product may come out just below a whole number, and the cast
                // would then drop a frame.
                Mix((int)Math.Round(seconds * Rate));
            }
            else
            {
                _mixer.Skip(seconds);
            }
        }
    }

    [Fact]
    public void Loops_go_round_and_loud_mixes_stay_within_bounds()
    {
        foreach (var voice in _mixer.Voices)
        {
            voice.Clip = Flat(10);
            voice.Loop = true;
            voice.Play();
        }

        Assert.All(Mix(105), sample => Assert.InRange(sample, 0.9f, 1));
        // 105 frames in a loop of 10 end at frame 5. Skipping 1000002 more adds 2, which gives 7.
        Assert.Equal(0.005f, _mixer.Voices[0].Time, 0.0001f);
        _mixer.Skip(1000.002);
        Assert.Equal(0.007f, _mixer.Voices[0].Time, 0.0001f);
    }

    [Fact]
    public void A_window_out_of_sight_dies_away_with_all_it_plays_and_comes_back_where_it_would_be_by_then()
    {
        using var test = new TestStage();
        var voice = Sound.Mixer.Voices[0];
        (voice.Clip, voice.Loop) = (Flat(5000), true);
        voice.Play();
        test.Stage.ChangePause(true);
        var leaving = Listen();
        // The sound may only fall, by 0.001 a frame at most, so it needs at least 500 of the 1200
        // frames to die away from 0.5.
        Assert.All(leaving.Zip(leaving.Skip(1)), pair => Assert.InRange(pair.First - pair.Second, 0, 0.001f));
        Assert.All(Listen(), static sample => Assert.Equal(0, sample));

        test.Stage.ChangePause(false);
        Assert.Equal(0.5f, Listen()[^1], 0.001f);
        // Three stretches of 1.2 s: the voice has moved on during the silence too.
        Assert.Equal(3.6f, voice.Time, 0.001f);

        static List<float> Listen()
        {
            var heard = new float[2400];
            Sound.Mixer.Mix(heard, Rate);
            return [.. Left(heard)];
        }
    }

    private SoundVoice Start(SoundClip clip)
    {
        var voice = _mixer.Voices[0];
        voice.Clip = clip;
        voice.Play();
        return voice;
    }

    private float[] Mix(int frames)
    {
        var heard = new float[frames * 2];
        _mixer.Mix(heard, Rate);
        return heard;
    }

    private static IEnumerable<float> Left(float[] stereo) => stereo.Where((_, i) => i % 2 == 0);

    private static IEnumerable<float> Right(float[] stereo) => stereo.Where((_, i) => i % 2 == 1);

    /// <summary>
    /// 16384 of 32768 is heard as 0.5 at full volume.
    /// </summary>
    private static SoundClip Flat(int length) => new("flat", [.. Enumerable.Repeat((short)16384, length)], 1, Rate);

    /// <summary>Rises from 0 to a half over a hundred frames.</summary>
    private static SoundClip Ramp(int length) => new("ramp", [.. Enumerable.Range(0, length).Select(i => (short)(i * 32768 / 200))], 1, Rate);
}
