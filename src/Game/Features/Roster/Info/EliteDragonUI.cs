using System.Diagnostics.CodeAnalysis;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The sign of an elite dragon, which explains itself when it is tapped.</summary>
public sealed class EliteDragonUI : Component
{
    [SuppressMessage("Performance", "CA1822", Justification = "Its template ties the button to it.")]
    public void OpenEliteTooltip() => ApplicationFacade.GetEventBus<TooltipEventBus>().ShowEliteDragonTooltip.Invoke();
}
