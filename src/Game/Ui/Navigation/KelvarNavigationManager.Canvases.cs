using Kelvar.Engine;
using Zodireru.Navigation;

namespace Kelvar.Navigation;

/// <content>The layers for popups and banners, and the blur between popups and screen.</content>
public sealed partial class KelvarNavigationManager
{
    private const int SortingOrder = 100;

    /// <summary>Behind a popup the screen dims into the blue of the night panels, since shadows are never grey here.</summary>
    private static readonly Color NightTint = new(0.35f, 0.42f, 0.58f);

    /// <summary>The canvas manager takes care of its size. Gives the node below which the popups go.</summary>
    public static RectTransform CreatePopupCanvas(RectTransform popupRoot, SortingLayer sortingLayer)
    {
        var canvas = popupRoot.GameObject.AddComponent<Canvas>();
        (canvas.SortingLayer, canvas.SortingOrder) = (sortingLayer, SortingOrder);
        var offsetRoot = new GameObject(OffsetRoot, popupRoot) { Layer = popupRoot.GameObject.Layer };
        offsetRoot.Transform.Stretch();
        popupRoot.GameObject.AddComponent<ManagedCanvas>().IPhoneXRoot = offsetRoot.Transform;
        return offsetRoot.Transform;
    }

    public static RectTransform CreateTopBannerCanvas(RectTransform topBannerRoot, SortingLayer sortingLayer) =>
        CreatePopupCanvas(topBannerRoot, sortingLayer);

    protected override void OnWillShowPopup(bool showBlur) => SetPopupBlur(showBlur);

    protected override void OnWillClosePopup(bool showBlur) => SetPopupBlur(showBlur);

    private void SetPopupBlur(bool isShown)
    {
        if (isShown)
        {
            Model.PopupBlur?.Show(this);
        }
        else
        {
            Model.PopupBlur?.Hide(this);
        }
    }

    /// <summary>Made before the popup root becomes a canvas, so that it covers all of the canvas and lies below the popups.</summary>
    private void SetupPopupBackground()
    {
        var blur = new GameObject("GaussianBlur", Model.PopupRoot);
        blur.Transform.Stretch();
        Model.PopupBlur = blur.AddComponent<BlurView>();
        blur.GetOrAddComponent<Backdrop>().Color = NightTint;
        blur.Active = false;
    }
}
