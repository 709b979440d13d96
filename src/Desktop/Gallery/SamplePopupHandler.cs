using Zodireru.Navigation;

namespace Kelvar.Desktop.Gallery;

/// <summary>A popup with whatever a page puts into it. It can always be closed.</summary>
internal sealed class SamplePopupHandler : PopupHandlerBase<GenericPopupView>
{
    public Action<GenericPopupView> Fill { get; set; } = static _ => { };

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        Fill(PopupView);
        PopupView.Close.Show();
    }
}
