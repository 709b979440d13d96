/*
 * Splits the icon sprites, sorted by name, into pages of up to 42 and draws each with its name
 * and, where the typography has one, its key for use in texts.
 */
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>As many icons as a page holds, each with its name and the number under which texts show it.</summary>
internal sealed class IconsPage(int number, string[] icons) : GalleryPage
{
    private const string Folder = "icons/";
    private const int Columns = 6;
    private const int Rows = 7;

    public static IEnumerable<GalleryPage> All => Sprites.Names.Where(static name => name.StartsWith(Folder, StringComparison.Ordinal))
        .Order(StringComparer.Ordinal).Chunk(Columns * Rows).Select(static (icons, i) => new IconsPage(i + 1, icons));

    public override string Name => number == 1 ? "icons" : $"icons-{number}";

    public override string Title => number == 1 ? "Icons" : "More icons";

    public override void Build(Sheet sheet)
    {
        // The height follows the rows in use, rounded up: 7 icons give 6 / 6 + 1 = 2 rows and 116
        // + 484 = 600.
        sheet.Card("With their numbers in texts", 32, 190, 1088, 116 + (242 * (((icons.Length - 1) / Columns) + 1)));
        for (var i = 0; i < icons.Length; i++)
        {
            var (x, y) = (136 + (176 * (i % Columns)), 360 + (242 * (i / Columns)));
            sheet.Picture(icons[i], x, y, 128, 128).KeepsShape = true;
            // Stays null for an icon that no text sprite uses, and then adds nothing to the label;
            // of several keys only the first is shown.
            var inTexts = Typography.Current.Sprites.Where(sprite => sprite.Value.Art == icons[i]).Select(sprite => $" <color=Kit/Sea>{sprite.Key}").FirstOrDefault();
            var label = sheet.Label(icons[i][Folder.Length..].Replace('_', ' ') + inTexts, "text", x, y + 116, 168, 88);
            label.FontSize = 30;
            label.SmallestSize = 22;
            label.Wrap = true;
            label.VerticalAlign = VerticalAlign.Top;
        }
    }
}
