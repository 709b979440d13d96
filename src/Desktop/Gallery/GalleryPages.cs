using Kelvar.Desktop.Gallery.Pages;

namespace Kelvar.Desktop.Gallery;

/// <summary>All pages, in the order in which they are leafed through.</summary>
internal static class GalleryPages
{
    public static readonly GalleryPage[] All =
    [
        new ButtonsPage(),
        new WidgetsPage(),
        new TextPage(),
        new LanguagesPage(),
        new DragonsPage("baby", "Hatchlings"),
        new DragonsPage("shortwing", "Young dragons"),
        new DragonsPage("broadwing", "Grown dragons"),
        new DragonsPage("gorrumwing", "Elder dragons"),
        new DragonMotionsPage(),
    ];
}
