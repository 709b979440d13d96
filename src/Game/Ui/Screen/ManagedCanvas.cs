using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Stands beside a canvas and keeps its content inside the safe area of the display.</summary>
public sealed partial class ManagedCanvas : Component
{
    private CanvasManager? _manager;

    /// <summary>What is fitted into the safe area; the rest of the canvas covers the whole display.</summary>
    [Authored]
    public RectTransform? IPhoneXRoot { get; set; }

    protected override void OnStart()
    {
        _manager = ApplicationFacade.GetManager<CanvasManager>();
        _manager.RegisterCanvas(this);
    }

    protected override void OnDestroyed() => _manager?.UnregisterCanvas(this);
}
