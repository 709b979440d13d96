/*
 * Puts a village picture on the sheet, adds a Popups component and runs the given open action once
 * at the end of Build. Each click on the button runs the same action again with the same
 * navigation, so the action must bear being repeated.
 */
using System.Numerics;
using Kelvar.Engine;
using Kelvar.Navigation;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>A popup over the village, opened as the game opens it. The button behind it opens it again.</summary>
internal sealed class PopupPage(string name, Action<KelvarNavigationManager> open) : GalleryPage
{
    public override string Name => "popup-" + name;

    public override string Title => "Popup";

    public override bool HasHeading => false;

    public override float PictureAfter => 0.8f;

    public override void Build(Sheet sheet)
    {
        Templates.Get("VillagePicture").Instantiate(sheet.Root);
        // Navigation is read at the end of this method, so the component must have set it up by
        // the time AddComponent returns.
        var popups = sheet.Root.GameObject.AddComponent<Popups>();
        var again = Templates.Get<Button>("GoldButton").Instantiate(sheet.Root);
        again.Transform.AnchoredPosition = new Vector2(0, -940);
        again.GetComponentInChildren<Label>()!.Text = SampleText.Say("Open", "Öffnen");
        again.Click.AddListener(() => open(popups.Navigation));
        open(popups.Navigation);
    }
}
