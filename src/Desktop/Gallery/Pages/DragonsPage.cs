using Kelvar.Data;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>All kinds of dragons in one growth form. A tap shows a dragon's next motion.</summary>
internal sealed class DragonsPage(DragonForm form, string title) : GalleryPage
{
    /// <summary>Kinds of which several make a species; the others are the great ones, the sheep and the stand-in.</summary>
    private static readonly string[] Kinds = [.. DragonArt.Kinds.Where(IsCommon)];

    private static readonly string[] Others = [.. DragonArt.Kinds.Where(kind => !IsCommon(kind))];

    public override string Name => $"dragons-{form.ToString().ToLowerInvariant()}";

    public override string Title => title;

    public override void Build(Sheet sheet)
    {
        for (var i = 0; i < Kinds.Length; i++)
        {
            DragonShow.Add(sheet, Kinds[i], form, "idle_fight", 130 + (223 * (i % 5)), 270 + (162 * (i / 5)), 196);
        }

        for (var i = 0; i < Others.Length; i++)
        {
            DragonShow.Add(sheet, Others[i], form, "idle_fight", 85 + (89 * i), 1930, 92);
        }
    }

    /// <summary>One of the grown dragons, whichever the number hits.</summary>
    internal static void ShowAny(Sheet sheet, int number, float x, float y, float width) =>
        DragonShow.Add(sheet, Kinds[number * 13 % Kinds.Length], DragonForm.BroadWing, "idle_fight", x, y, width);

    private static bool IsCommon(string kind) => !kind.StartsWith("spcl_", StringComparison.Ordinal) && !kind.StartsWith("sheep", StringComparison.Ordinal) && kind != DragonArt.Fallback;
}
