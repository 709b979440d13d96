/*
 * Binds a popup view to the handler of one showing: Setup stores it, OnEnterView calls its OnShow,
 * and OnLeaveView calls its OnClose and then drops it. Without Setup first, entering and leaving
 * skip the handler.
 */
using System.Collections;

namespace Zodireru.Navigation;

/// <summary>The view of a popup. It goes back to its pool when it is closed.</summary>
public abstract class PopupViewBase : NavigationView
{
    /// <summary>Who drives this showing; none while the view is pooled.</summary>
    public IPopupHandler? CurrentHandler { get; private set; }

    public void Setup(IPopupHandler handler)
    {
        CurrentHandler = handler;
        DoSetup(handler);
    }

    public override IEnumerator OnEnterView()
    {
        yield return null;
        CurrentHandler?.OnShow();
        yield return DoEnterView();
    }

    public override IEnumerator OnLoseFocus() => End();

    public override IEnumerator OnGainFocus() => End();

    /// <summary>
    /// Stays active when covered, where the base would deactivate the object.
    /// </summary>
    public override void OnOcclusionStateChanged(bool occluded)
    {
    }

    public override IEnumerator OnLeaveView()
    {
        yield return DoLeaveView();
        try
        {
            CurrentHandler?.OnClose();
        }
        finally
        {
            // Cleared even if OnClose throws; from then on a late Close of that handler finds no
            // match and does nothing.
            CurrentHandler = null;
        }
    }

    /// <summary>
    /// With no handler, or one whose CanBackOut is false, going back does nothing.
    /// </summary>
    public override void OnBackOut()
    {
        if (CurrentHandler is { CanBackOut: true } handler)
        {
            handler.Close();
        }
    }

    protected virtual void DoSetup(IPopupHandler handler)
    {
    }

    protected virtual IEnumerator DoEnterView() => End();

    protected virtual IEnumerator DoLeaveView() => End();
}
