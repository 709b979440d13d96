/*
 * Draws a wooden panel first, so that it lies beneath, then two button faces with their labels,
 * each label 6 units higher than the middle of its face.
 */
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Buttons of every kind and state.</summary>
internal sealed class ButtonsPage : GalleryPage
{
    public override string Name => "buttons";

    public override string Title => "Buttons";

    public override void Build(Sheet sheet)
    {
        sheet.Picture("ui/panel_wood", 576, 800, 944, 900);
        sheet.Picture("ui/button_green", 576, 500, 420, 136);
        sheet.Label("Upgrade", "button", 576, 494, 400, 112);
        sheet.Picture("ui/button_gold", 576, 700);
        sheet.Label("Play", "button", 576, 694, 400, 112);
    }
}
