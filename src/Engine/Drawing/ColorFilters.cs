using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Makes and keeps the filters that tint graphics and apply their materials.</summary>
internal static class ColorFilters
{
    private const int Capacity = 2000;
    private const float Red = 0.2126f;
    private const float Green = 0.7152f;
    private const float Blue = 0.0722f;

    private static readonly Dictionary<(Color Tint, Color Light, Material? Material, int Version), (SKColorFilter?, Shade)> Known = [];
    private static readonly float[] Unchanged = Matrix(Color.White, Color.White, null);

    /// <summary>The filter for the colour without its opacity, none when nothing changes; and the same as a shade.</summary>
    /// <param name="light">Falls on what the material has made of the colours. What adds light itself doesn't need any.</param>
    public static (SKColorFilter? Filter, Shade Shade) Of(Color color, Material? material, Color light)
    {
        var tint = Rounded(color);
        light = material is { Adds: true } ? Color.White : Rounded(light);
        if (material is null && tint == Color.White && light == Color.White)
        {
            return (null, Shade.Of(1));
        }

        var key = (tint, light, material, material?.Version ?? 0);
        if (!Known.TryGetValue(key, out var known))
        {
            if (Known.Count >= Capacity)
            {
                Known.Clear();
            }

            var matrix = Matrix(tint, light, material);
            Known[key] = known = (matrix.SequenceEqual(Unchanged) ? null : SKColorFilter.CreateColorMatrix(matrix), ShadeOf(matrix, material));
        }

        return known;
    }

    private static Shade ShadeOf(float[] matrix, Material? material) => matrix is [<= 1 and var red, 0, 0, _, 0, 0, <= 1 and var green, 0, _, 0, 0, 0, <= 1 and var blue, _, 0, ..]
        ? new Shade(new Color(red, green, blue), Adds: material is { Adds: true })
        : new Shade(Color.White, matrix, material is { Adds: true });

    /// <summary>Steps too small to be seen share a filter, so that a running change of colour makes few.</summary>
    private static Color Rounded(Color color) => new(Step(color.R), Step(color.G), Step(color.B));

    private static float Step(float part) => MathF.Round(part * 64) / 64;

    private static float[] Matrix(Color tint, Color light, Material? material)
    {
        tint *= material?.GetColor(Material.Tint) ?? Color.White;
        var saturation = material?.GetFloat(Material.Saturation, 1) ?? 1;
        var brightness = material?.GetFloat(Material.Brightness, 1) ?? 1;
        var flash = material?.GetFloat(Material.Flash) ?? 0;
        var goal = material?.GetColor(Material.FlashColor) ?? Color.White;
        var grey = 1 - saturation;
        float[] Row(float tintPart, float lightPart, float goalPart, int own)
        {
            var k = tintPart * brightness * (1 - flash) * lightPart;
            float[] row = [grey * Red * k, grey * Green * k, grey * Blue * k, 0, goalPart * flash * lightPart];
            row[own] += saturation * k;
            return row;
        }

        return [.. Row(tint.R, light.R, goal.R, 0), .. Row(tint.G, light.G, goal.G, 1), .. Row(tint.B, light.B, goal.B, 2), 0, 0, 0, 1, 0];
    }
}
