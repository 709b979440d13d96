using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>
/// Lets the winter into drawings of summer while they are made into textures, so that showing them costs nothing more: what is green
/// turns white, water and light grow colder, and snow lies on whatever stands free.
/// </summary>
internal static class Snow
{
    private const int Opaque = 255;

    /// <summary>Shadows and glows let more than this shine through, and carry no snow.</summary>
    private const int Solid = 250;

    /// <summary>Outlines are darker than this, and stay.</summary>
    private const int Ink = 70;

    /// <summary>How deep it lies on something high, in stage units, and how wide its shaded edge is.</summary>
    private const float Deepest = 20;
    private const float Edge = 4;

    /// <summary>The share of a thing that it may hide, so that fences and flowers can still be told.</summary>
    private const float MostHidden = 0.35f;

    /// <summary>The height of an outline, in stage units, that is too steep for snow. On a roof it lies, along a wall it doesn't.</summary>
    private const float Steep = 14;

    private static readonly Tint Fresh = new(246, 250, 255);
    private static readonly Tint Shaded = new(170, 200, 238);
    private static readonly Tint Buttercup = new(255, 210, 87);
    private static readonly Tint Ice = new(168, 219, 250);

    /// <summary>What a green becomes, from dark to light: the shade below branches keeps some colour, and meadows are white.</summary>
    private static readonly Tint[] Whites = ByLight((0, new(26, 61, 102)), (64, new(58, 112, 160)), (90, new(92, 148, 200)), (115, new(160, 197, 240)), (170, new(224, 239, 255)), (Opaque, new(255, 255, 255)));

    private readonly record struct Tint(float Red, float Green, float Blue)
    {
        public Tint To(Tint other, float share) =>
            new(Red + ((other.Red - Red) * share), Green + ((other.Green - Green) * share), Blue + ((other.Blue - Blue) * share));

        public float DistanceTo(Tint other) =>
            MathF.Max(MathF.Max(MathF.Abs(Red - other.Red), MathF.Abs(Green - other.Green)), MathF.Abs(Blue - other.Blue));
    }

    /// <param name="scale">Pixels a stage unit.</param>
    public static void Cover(SKBitmap drawing, float scale)
    {
        var red = drawing.ColorType == SKColorType.Bgra8888 ? 2 : 0;
        Parallel.For(0, drawing.Height, y => Freeze(drawing.GetPixelSpan().Slice(y * drawing.RowBytes, drawing.Width * 4), red));
        Parallel.For(0, drawing.Width, x => Heap(drawing, x, scale, red));
    }

    private static void Freeze(Span<byte> row, int red)
    {
        for (var at = 0; at < row.Length; at += 4)
        {
            int alpha = row[at + 3];
            if (alpha > 0)
            {
                var share = alpha / (float)Opaque;
                var cold = Freeze(new Tint(row[at + red] / share, row[at + 1] / share, row[at + 2 - red] / share), isGlow: alpha < Solid);
                Write(row[at..], cold.To(default, 1 - share), red);
            }
        }
    }

    private static Tint Freeze(Tint color, bool isGlow)
    {
        var (red, green, blue) = color;
        var light = LightOf(color);
        var leaf = Share(green - red + 15, 25) * Share(green - blue, 20);
        var blossom = Share(red - green, 38) * Share(blue - green, 20) * Share(light - 158, 30);
        var buttercup = isGlow ? 0 : 1 - Share(color.DistanceTo(Buttercup) - 12, 10);
        var white = MathF.Max(MathF.Max(leaf, blossom), buttercup);
        if (white >= 1)
        {
            return Whites[(int)light];
        }

        // Lamps and flames stay warm.
        var cool = 0.22f * (1 - Share(red - blue - 70, 60));
        var water = 0.45f * Share(blue - red - 76, 51) * Share(light - 76, 51);
        return color.To(new(light * 0.94f, light, MathF.Min(light * 1.12f, Opaque)), cool).To(Ice, water).To(Whites[(int)light], white);
    }

    /// <summary>Goes down a column of pixels, and lets snow lie on each thing that it meets.</summary>
    private static void Heap(SKBitmap drawing, int x, float scale, int red)
    {
        var pixels = drawing.GetPixelSpan();
        for (var top = 0; top < drawing.Height; top++)
        {
            var bottom = top;
            while (bottom < drawing.Height && pixels[At(bottom) + 3] >= Solid)
            {
                bottom++;
            }

            var start = top;
            while (start < bottom && start - top < Steep * scale && LightAt(pixels[At(start)..]) < Ink)
            {
                start++;
            }

            // Only what stands free has an outline: neither the sky nor clouds carry snow.
            var flat = start > top ? 1 - ((start - top) / (Steep * scale)) : 0;
            var depth = MathF.Min(Deepest * scale, (bottom - top) * MostHidden) * flat;
            for (var y = start; y < bottom && y - start < depth + (Edge * scale * flat) && LightAt(pixels[At(y)..]) >= Ink; y++)
            {
                var pixel = pixels[At(y)..];
                var fresh = Math.Clamp(depth - (y - start), 0, 1);
                Write(pixel, new Tint(pixel[red], pixel[1], pixel[2 - red]).To(Shaded.To(Fresh, fresh), MathF.Max(fresh, 0.7f)), red);
            }

            top = bottom;
        }

        int At(int y) => (y * drawing.RowBytes) + (x * 4);
        float LightAt(Span<byte> pixel) => LightOf(new Tint(pixel[red], pixel[1], pixel[2 - red]));
    }

    private static void Write(Span<byte> pixel, Tint color, int red) =>
        (pixel[red], pixel[1], pixel[2 - red]) = ((byte)(color.Red + 0.5f), (byte)(color.Green + 0.5f), (byte)(color.Blue + 0.5f));

    private static float LightOf(Tint color) => MathF.Min((0.3f * color.Red) + (0.59f * color.Green) + (0.11f * color.Blue), Opaque);

    private static float Share(float amount, float whole) => Math.Clamp(amount / whole, 0, 1);

    private static Tint[] ByLight(params (int Light, Tint Tint)[] steps) => [.. Enumerable.Range(0, Opaque + 1).Select(light =>
    {
        var next = Math.Max(1, Array.FindIndex(steps, step => step.Light >= light));
        var (from, to) = (steps[next - 1], steps[next]);
        return from.Tint.To(to.Tint, (light - from.Light) / (float)(to.Light - from.Light));
    })];
}
