using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Every icon with its name, and the number under which texts show it.</summary>
internal sealed class IconsPage : GalleryPage
{
    private const string Folder = "icons/";
    private const int Columns = 6;

    public override string Name => "icons";

    public override string Title => "Icons";

    public override void Build(Sheet sheet)
    {
        sheet.Card("With their numbers in texts", 32, 190, 1088, 1760);
        var icons = Sprites.Names.Where(name => name.StartsWith(Folder, StringComparison.Ordinal)).Order(StringComparer.Ordinal).ToList();
        for (var i = 0; i < icons.Count; i++)
        {
            var (x, y) = (126 + (180 * (i % Columns)), 370 + (220 * (i / Columns)));
            sheet.Picture(icons[i], x, y);
            var number = Typography.Current.Sprites.Where(sprite => sprite.Value.Art == icons[i]).Select(sprite => $"  <color=Kit/Sea>{sprite.Key}").FirstOrDefault();
            var label = sheet.Label(icons[i][Folder.Length..] + number, "note", x, y + 96, 172, 40);
            (label.FontSize, label.SmallestSize) = (26, 16);
        }
    }
}
