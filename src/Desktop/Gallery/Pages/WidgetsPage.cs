/*
 * Places the WidgetsView template on the sheet and adds nothing more, so that template alone
 * decides what is shown.
 */
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Everything that can be touched, working.</summary>
internal sealed class WidgetsPage : GalleryPage
{
    public override string Name => "widgets";

    public override string Title => "Widgets";

    public override void Build(Sheet sheet) => Templates.Get("WidgetsView").Instantiate(sheet.Root);
}
