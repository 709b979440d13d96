/*
 * Puts together the list of pages that GalleryView leafs through with the arrow keys. Pages made
 * from templates come first, sorted by name, then the written ones in the order of their array.
 * GalleryView finds its place by looking for the page object in this list, so pages must be taken
 * from All and not made anew.
 */
using Kelvar.Data;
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
        new BarsPage(),
        new SelectorsPage(),
        new TimersPage(),
        new CamerasPage(),
        new PopupPage("color-wheel", static navigation => navigation.ShowPopup<ColorWheelPopupHandler>(out _)),
        new ResourcesPage(),
        .. TooltipPages.All,
        new CurvesPage(),
        new ColorsPage(),
        new TextPage(),
        new LanguagesPage(),
        .. IconsPage.All,
        new GemsPage(),
        new EffectsPage(),
        new EffectTestPage(),
        .. PopupPages.All,
        new DragonsPage(DragonForm.Baby, "Hatchlings"),
        new DragonsPage(DragonForm.ShortWing, "Young dragons"),
        new DragonsPage(DragonForm.BroadWing, "Grown dragons"),
        new DragonsPage(DragonForm.GorrumWing, "Elder dragons"),
        new DragonsPage(DragonForm.BroadWing, "Dragons in flight", DragonShow.Flight),
        .. HybridsPage.All,
        new GreatDragonsPage(),
        .. CardsPage.All,
        new DragonSizesPage(),
        .. DragonMotionsPage.All,
        new DragonArrivalsPage(),
        new SoundsPage(),
        new BootWaitPage(),
        new VillagePage("village", "The village by day", 12),
        new VillagePage("village-winter", "The village in winter", 12, MainThruskSkin.Winter),
        new VillagePage("village-winter-night", "A winter night", 23, MainThruskSkin.Winter),
    ];

    /// <summary>
    /// Lazy, so the template names are read at first use and the same page objects are handed out
    /// from then on. The mark is cut off for the second argument: "GalleryShop" gives "Shop".
    /// Ordinal sorting keeps the order the same under each system language.
    /// </summary>
    public static readonly Lazy<GalleryPage[]> All = new(() =>
    [
        .. Templates.Names.Where(name => name.StartsWith(Mark, StringComparison.Ordinal))
            .Order(StringComparer.Ordinal)
            .Select(name => new TemplatePage(name, name[Mark.Length..])),
        .. Written,
    ]);
}
