using Kelvar.Desktop.Gallery.Pages;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery;

/// <summary>All pages, in the order in which they are leafed through. Templates whose names begin with "Gallery" are pages too.</summary>
internal static class GalleryPages
{
    private const string Mark = "Gallery";

    private static readonly GalleryPage[] Written =
    [
        new WidgetsPage(),
        new TextPage(),
        new LanguagesPage(),
        new IconsPage(),
        new EffectsPage(),
        new PopupPage(),
        new DragonsPage("baby", "Hatchlings"),
        new DragonsPage("shortwing", "Young dragons"),
        new DragonsPage("broadwing", "Grown dragons"),
        new DragonsPage("gorrumwing", "Elder dragons"),
        new DragonMotionsPage(),
        new BootWaitPage(),
    ];

    public static readonly Lazy<GalleryPage[]> All = new(() =>
    [
        .. Templates.Names.Where(name => name.StartsWith(Mark, StringComparison.Ordinal))
            .Order(StringComparer.Ordinal)
            .Select(name => new TemplatePage(name, name[Mark.Length..])),
        .. Written,
    ]);
}
