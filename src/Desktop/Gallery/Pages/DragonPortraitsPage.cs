/*
 * Sets the portraits in rows of seven, each cut to rounded corners by a clip, and leaves out the
 * kinds listed in DragonsPage.Rarities.
 */
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The portraits of all dragons at the size of a card.</summary>
internal sealed class DragonPortraitsPage : GalleryPage
{
    private const int Columns = 7;

    public override string Name => "dragon-portraits";

    public override string Title => "Portraits";

    public override void Build(Sheet sheet)
    {
        var kinds = DragonArt.Kinds.Except(DragonsPage.Rarities).ToList();
        for (var i = 0; i < kinds.Count; i++)
        {
            var (x, y) = (102 + (158 * (i % Columns)), 290 + (190 * (i / Columns)));
            sheet.Picture("ui/row", x, y, 154, 154);
            var window = sheet.Place(kinds[i], x, y, 142, 142);
            window.GameObject.AddComponent<Clip>().Radius = 18;
            // The inner sheet counts from the window's corner, so 71 is the middle of 142, and the
            // portrait lies under the clip that cuts it.
            new Sheet(window).Place("portrait", 71, 71, 142, 142).GameObject.AddComponent<Picture>().Art = DragonArt.GetPortrait(kinds[i]);
        }
    }
}
