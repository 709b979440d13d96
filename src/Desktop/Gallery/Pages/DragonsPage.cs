using Kelvar.Data;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>All kinds of dragons in one growth form. A tap shows a dragon's next motion.</summary>
internal sealed class DragonsPage(DragonForm form, string title, string motion = DragonShow.Idle) : GalleryPage
{
    private const int KindsOfSpecies = 5;

    /// <summary>Kinds of which several make a species.</summary>
    private static readonly string[] Kinds = [.. DragonArt.Kinds.Where(kind => IsCommon(kind) && CountKin(kind) == KindsOfSpecies)];

    /// <summary>The hybrids, and those that are alone in their species.</summary>
    public static IEnumerable<string> Rarities => DragonArt.Kinds.Where(IsCommon).Except(Kinds).OrderByDescending(CountKin);

    /// <summary>The great ones, the sheep and the stand-in.</summary>
    public static IEnumerable<string> Others => DragonArt.Kinds.Where(kind => !IsCommon(kind));

    public override string Name => $"dragons-{(motion == DragonShow.Idle ? form.ToString() : motion)}".ToLowerInvariant();

    public override string Title => title;

    public override void Build(Sheet sheet)
    {
        var width = form == DragonForm.Baby ? 270 : form == DragonForm.ShortWing ? 240 : motion == DragonShow.Idle ? 208 : 170;
        for (var i = 0; i < Kinds.Length; i++)
        {
            DragonShow.Add(sheet, Kinds[i], form, motion, 116 + (223 * (i % 5)), 356 + (182 * (i / 5)) - (width / 3f), width, late: 0.3f + (i * 7 % 13 * 0.18f));
        }
    }

    /// <summary>An id begins with the code of its species and two letters for its habitat.</summary>
    private static int CountKin(string kind) => DragonArt.Kinds.Where(IsCommon).Count(other => other.Split('_')[0][..^2] == kind.Split('_')[0][..^2]);

    private static bool IsCommon(string kind) => !kind.StartsWith("spcl_", StringComparison.Ordinal) && !kind.StartsWith("sheep", StringComparison.Ordinal) && kind != DragonArt.Fallback;
}
