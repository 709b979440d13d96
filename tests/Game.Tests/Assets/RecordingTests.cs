/*
 * Goes through the clips by name, decodes each, and holds its loudness, peak and the step at its
 * ends against limits for its kind. SamplesOf unpacks the channels, which Loudness and StepAtEnds
 * then read. Failing clips are collected and reported together at the end, so one run names them
 * all.
 */
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Assets;

/// <summary>Measures every sound of the content as the mixer hears it, after its packing.</summary>
public sealed class RecordingTests(ITestOutputHelper output)
{
    [Fact]
    public async Task Sounds_of_a_kind_are_equally_loud_and_none_clips_or_clicks_at_its_ends()
    {
        var faults = new List<string>();
        foreach (var name in SoundClips.Names.Order(StringComparer.Ordinal))
        {
            var clip = SoundClips.Get(name);
            var sound = clip.Open();
            await sound.Decoded;
            var channels = SamplesOf(clip, sound);
            var loops = SoundMix.Current.Of(name).Loop;
            // The name is tested before the loop flag, so looping music is held to -27 and not to
            // -30.
            var wanted = name.StartsWith("music/", StringComparison.Ordinal) ? -27 : loops ? -30 : -23;
            var (loudness, peak, step) = (Loudness(channels, clip.Rate), sound.GetPeak(0, 1), channels.Max(samples => StepAtEnds(samples, loops)));
            var measured = $"{name}: {clip.Length:0.00} s, {loudness:0.0} dB for {wanted}, peak {peak:0.00}, step {step:0.000}";
            output.WriteLine(measured);
            if (Math.Abs(loudness - wanted) > 2 || peak > 0.9f || step > (loops ? 0.005f : 0.02f))
            {
                faults.Add(measured);
            }
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static float[][] SamplesOf(SoundClip clip, SoundSamples sound)
    {
        // Read yields a pair for each frame, so both arrays are filled; for a mono clip the second
        // is cut off at the end.
        float[][] channels = [new float[clip.FrameCount], new float[clip.FrameCount]];
        for (var frame = 0; frame < clip.FrameCount; frame++)
        {
            (channels[0][frame], channels[1][frame]) = sound.Read(frame, frame, 0);
        }

        return channels[..clip.Channels];
    }

    /// <summary>How far a loop's seam jumps beyond the steps beside it; for other sounds, how far their ends are from silence.</summary>
    private static float StepAtEnds(float[] samples, bool loops)
    {
        static float Steepest(float[] stretch) => stretch.Zip(stretch[1..], static (a, b) => MathF.Abs(b - a)).Max();
        // The seam of a loop runs from its last sample to its first. A jump of 0.03 beside steps
        // of 0.028 counts as only 0.002, since the sound itself is that steep there.
        return loops
            ? MathF.Max(0, MathF.Abs(samples[0] - samples[^1]) - MathF.Max(Steepest(samples[..32]), Steepest(samples[^32..])))
            : MathF.Max(MathF.Abs(samples[0]), MathF.Abs(samples[^1]));
    }

    /// <summary>In decibels, weighted like the ear, over the stretches of 0.4 seconds that are no pause.</summary>
    private static double Loudness(float[][] channels, int rate)
    {
        var block = (int)(0.4 * rate);
        // A clip shorter than one block is padded with zeros, so that there is a block to measure.
        var power = new double[Math.Max(block, channels[0].Length)];
        var (low, high) = (Math.Tau * 38 / rate, 1 - Math.Exp(-Math.Tau * 1700 / rate));
        foreach (var samples in channels)
        {
            double rumble = 0, body = 0;
            for (var i = 0; i < samples.Length; i++)
            {
                // The slow part, below about 38 Hz, is followed and taken away. What then lies
                // above about 1700 Hz is raised by up to 1.66 times, or 4.4 dB.
                rumble += (samples[i] - rumble) * low;
                var heard = samples[i] - rumble;
                body += (heard - body) * high;
                heard += (heard - body) * 0.66;
                power[i] += heard * heard;
            }
        }

        // Blocks overlap by three quarters: ten quarters give seven blocks, each starting 0.1
        // seconds after the one before.
        var quarters = power.Chunk(block / 4).Select(static quarter => quarter.Sum()).ToList();
        var blocks = Enumerable.Range(0, quarters.Count - 3).Select(first => quarters.GetRange(first, 4).Sum() / block).ToList();
        // A hundredth of the loudest block's power is 20 dB below it; quieter blocks must not drag
        // the average down.
        var pause = blocks.Max() / 100;
        return -0.691 + (10 * Math.Log10(blocks.Where(mean => mean > pause).Average()));
    }
}
