/*
 * Splits the kinds of DragonsPage.Others into sheep and the rest. The rest get a row each with a
 * column for each form; the sheep share one row at the bottom, as babies only.
 */
using Kelvar.Data;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The great dragons and the stand-in in all growth forms, and the sheep, which never grow up.</summary>
internal sealed class GreatDragonsPage : GalleryPage
{
    private static readonly DragonForm[] Forms = [DragonForm.Baby, DragonForm.ShortWing, DragonForm.BroadWing, DragonForm.GorrumWing];

    public override string Name => "dragons-great";

    public override string Title => "Great ones and sheep";

    public override void Build(Sheet sheet)
    {
        var others = DragonsPage.Others.ToLookup(static kind => kind.StartsWith("sheep", StringComparison.Ordinal));
        // Reversed, so the kind listed last is on top. A lookup gives an empty sequence for a
        // missing key, so neither loop needs a check.
        foreach (var (row, kind) in others[false].Reverse().Index())
        {
            foreach (var (column, form) in Forms.Index())
            {
                DragonShow.Add(sheet, kind, form, DragonShow.Idle, 130 + (280 * column), 300 + (236 * row), 256);
            }
        }

        foreach (var (column, sheep) in others[true].Index())
        {
            DragonShow.Add(sheet, sheep, DragonForm.Baby, DragonShow.Idle, 126 + (223 * column), 1900, 256);
        }
    }
}
