/*
 * Lays out one card for each resource type that has an icon, in rows of five, and adds two coin
 * cards at the end for the full and the locked state. Popups is added first, so that the
 * navigation is there when a card is tapped.
 */
using Kelvar.Data;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The card of every resource, and what becomes of one that is full or gone. A tap tells more.</summary>
internal sealed class ResourcesPage : GalleryPage
{
    private const int Columns = 5;

    public override string Name => "resources";

    public override string Title => "Resources";

    public override void Build(Sheet sheet)
    {
        sheet.Root.GameObject.AddComponent<Popups>();
        var shown = AssetDatabase.ResourceIcons.Icons.Where(static icon => !icon.Icon.ReferenceIsNull).Select(static icon => icon.Type).ToList();
        for (var i = 0; i < shown.Count; i++)
        {
            // Amounts grow with the place, 5, 10, 15 and so on, so neighbouring cards differ.
            Show(sheet, i, shown[i], 5 * (i + 1), false, false);
        }

        Show(sheet, shown.Count, ResourceType.Coin, 1500, true, false);
        Show(sheet, shown.Count + 1, ResourceType.Coin, 1500, false, true);
    }

    private static void Show(Sheet sheet, int place, ResourceType type, long amount, bool isFull, bool locked)
    {
        // Place 7 is column 2 of row 1, which gives x = 146 + 430 = 576 and y = 330 + 300 = 630.
        var card = sheet.Use<ResourceCardUI>("RewardCard", 146 + (place % Columns * 215), 330 + (place / Columns * 300));
        card.SetCard(type, amount, isFull, locked);
    }
}
