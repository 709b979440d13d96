using System.Collections;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>A tooltip over the village, asked for as the game asks. A tap beside it closes it; the button opens it again.</summary>
internal sealed class TooltipPage(string name, Action<TooltipEventBus> ask) : GalleryPage
{
    public override string Name => "tooltip-" + name;

    public override string Title => "Tooltip";

    public override bool HasHeading => false;

    public override float PictureAfter => 0.8f;

    public override void Build(Sheet sheet) => new PopupPage(name, navigation => sheet.Root.StartRoutine(Ask(navigation))).Build(sheet);

    /// <summary>The overlay is made some frames after the page.</summary>
    private IEnumerator Ask(KelvarNavigationManager navigation)
    {
        SampleVillage.Prepare();
        while (navigation.Model.NavigationQueue.Count > 0 || navigation.Model.TooltipView == null)
        {
            yield return null;
        }

        ask(ApplicationFacade.GetEventBus<TooltipEventBus>());
    }
}
