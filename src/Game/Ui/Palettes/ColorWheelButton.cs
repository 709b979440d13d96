using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Opens the popup that shows which colour beats which.</summary>
public sealed partial class ColorWheelButton : Component
{
    public void OnColorWheelPressed() => ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ColorWheelPopupHandler>(out _);
}
