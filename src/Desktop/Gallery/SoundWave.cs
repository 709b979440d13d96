/*
 * Draws 48 bars side by side, each sized by the sound's peak in its slice of the clip. Draw opens
 * the samples at its first call, paints nothing until they are decoded, and then keeps the peaks,
 * so Clip must be set before the first drawing and a later change does not alter the bars.
 */
using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar.Desktop.Gallery;

/// <summary>Draws the loudness of a sound over its length, and how far it has played.</summary>
internal sealed class SoundWave : Graphic
{
    private const int Columns = 48;

    private static readonly Color Played = new(0.94f, 0.33f, 0.25f);
    private static readonly Color Waiting = new(0.24f, 0.65f, 0.96f);

    private SoundSamples? _samples;
    private float[]? _peaks;

    public SoundClip Clip { get; set; } = null!;

    /// <summary>The voice that plays it, if any.</summary>
    public SoundVoice? Voice { get; set; }

    public override void Draw(Painter painter)
    {
        _samples ??= Clip.Open();
        if (!_samples.Decoded.IsCompleted)
        {
            return;
        }

        _peaks ??= [.. Enumerable.Range(0, Columns).Select(i => _samples.GetPeak((float)i / Columns, (i + 1f) / Columns))];
        var (width, height) = (Transform.Size.X / Columns, Transform.Size.Y);
        // Halfway through the clip this gives 24, so bars 0 to 23 count as played; -1 leaves all
        // of them waiting.
        var at = Voice is { IsPlaying: true } && Voice.Clip == Clip ? Voice.Time / Clip.Length * Columns : -1;
        for (var i = 0; i < Columns; i++)
        {
            var size = Math.Clamp(_peaks[i] * height * 1.6f, 2, height);
            painter.Fill(SKRect.Create(i * width, (height - size) / 2, width * 0.7f, size), i < at ? Played : Waiting);
        }
    }
}
