using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Fonts of the machine, for letters that the program's own fonts lack.</summary>
internal static class SystemFonts
{
    private static readonly Dictionary<string, Face> ByFamily = [];

    /// <summary>Systems that cannot search by letter have few fonts: those are asked in turn.</summary>
    private static readonly Lazy<Face[]> All = new(() => OperatingSystem.IsLinux() ? [.. SKFontManager.Default.FontFamilies.Select(Load)] : []);

    public static Face? Find(int codePoint)
    {
        using var match = SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, null, codePoint);
        return match is not null
            ? Load(match.FamilyName)
            : All.Value.FirstOrDefault(face => face.Has(codePoint));
    }

    private static Face Load(string family)
    {
        if (!ByFamily.TryGetValue(family, out var face))
        {
            ByFamily[family] = face = new Face(SKTypeface.FromFamilyName(family, SKFontStyle.Bold));
        }

        return face;
    }
}
