using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The three ways in which a dragon is seen: whole in battle, as a portrait on its card, and small with a bold line over a map.</summary>
internal sealed class DragonSizesPage : GalleryPage
{
    private static readonly (string Kind, string Color)[] Dragons =
        [("saitu_merrymast", "blue"), ("twifo_fenlight", "green"), ("lamsw_twilantern", "purple"), ("ramvo_brandywool", "red"), ("kitwi_marigust", "yellow")];

    public override string Name => "dragon-sizes";

    public override string Title => "Battle, card and map";

    public override void Build(Sheet sheet)
    {
        foreach (var (row, (kind, color)) in Dragons.Index())
        {
            var y = 370 + (366 * row);
            DragonShow.Add(sheet, kind, DragonForm.BroadWing, DragonShow.Idle, 250, y, 420);
            sheet.Picture($"battle/card_{color}_back", 630, y + 20);
            var portrait = sheet.Place("portrait", 630, y - 26, 186, 186).GameObject.AddComponent<Picture>();
            portrait.Art = DragonArt.GetPortrait(kind);
            sheet.Picture($"battle/card_{color}_front", 630, y + 20);
            DragonShow.Add(sheet, kind, DragonForm.BroadWing, DragonShow.Flight, 930, y - 40, 200, late: 0.25f);
            DragonShow.Add(sheet, kind, DragonForm.ShortWing, DragonShow.Flight, 1010, y + 96, 120, late: 0.4f);
        }
    }
}
