using Kelvar.Engine;

namespace Zodireru.Navigation;

/// <summary>The base of all popup handlers. Each showing has a new one.</summary>
public abstract class PopupHandlerBase<TPopupView> : IPopupHandler where TPopupView : PopupViewBase
{
    protected INavigationManager? _manager;

    public abstract bool CanBackOut { get; }

    public virtual bool ClosesByTapBeside => CanBackOut;

    public Type PopupViewType => typeof(TPopupView);

    public bool IsDismissed { get; private set; }

    /// <summary>Settles the view's layout as soon as it is filled.</summary>
    public bool RebuildLayoutOnShow { get; set; }

    /// <summary>The view, from the moment of showing.</summary>
    public TPopupView PopupView { get; private set; } = null!;

    public void Setup(PopupViewBase popupView, INavigationManager manager)
    {
        PopupView = (TPopupView)popupView;
        _manager = manager;
    }

    public virtual void OnShow()
    {
        if (RebuildLayoutOnShow)
        {
            RebuildLayout();
        }
    }

    public virtual void OnClose()
    {
    }

    public virtual bool BypassNavigationQueue() => false;

    public virtual bool CanDisplayBlur() => true;

    /// <summary>Closes the popup. A late call does nothing: the view may show another popup by then.</summary>
    public NavigationPromise? Close()
    {
        IsDismissed = true;
        return _manager != null && PopupView.CurrentHandler == this ? _manager.ClosePopup(PopupView) : null;
    }

    public virtual void GiveWay() => IsDismissed = true;

    protected void RebuildLayout() => PopupView.Transform.RebuildLayout();
}
