using System.Numerics;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>A popup over a blurred still of the village.</summary>
internal sealed class PopupPage : GalleryPage
{
    private static readonly string[] Scenery =
        ["sky", "clouds", "sea", "isles", "far", "haze", "mist1", "mid", "mist2", "near", "front", "light_day"];

    public override string Name => "popup";

    public override string Title => "Popup";

    public override void Build(Sheet sheet)
    {
        foreach (var layer in Scenery)
        {
            sheet.Picture("home/scene/" + layer, 576, 1024);
        }

        var popups = new GameObject("popups", sheet.Root);
        var canvas = popups.AddComponent<Canvas>();
        (canvas.SortingLayer, canvas.SortingOrder) = (SortingLayer.Popups, 100);
        popups.Transform.Stretch();
        var still = new GameObject("backdrop", popups.Transform);
        still.Transform.Stretch();
        still.AddComponent<Backdrop>();
        var popup = Templates.Get("Popup").Instantiate(popups.Transform);
        popup.Transform.SizeDelta = new Vector2(944, 860);
        popup.GetComponentInChildren<Label>()!.Text = "Victory";
        var text = new GameObject("text", popup.Transform).AddComponent<Label>();
        (text.Style, text.Text) = ("victory", "386!");
    }
}
