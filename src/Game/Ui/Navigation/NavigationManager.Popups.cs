using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Zodireru.Navigation;

/// <content>Popups: pooled views, each showing driven by a handler of its own.</content>
public abstract partial class NavigationManager<TModel>
{
    public NavigationPromise ShowPopup<THandler>() where THandler : IPopupHandler, new() => ShowPopup<THandler>(out _);

    /// <summary>Opens a popup above the others. The caller sets the handler's fields after this call; they are read later.</summary>
    public NavigationPromise ShowPopup<THandler>(out THandler handler) where THandler : IPopupHandler, new()
    {
        handler = new THandler();
        return Queue(DoShowPopup(handler, GetPopupPool(handler)), handler.BypassNavigationQueue());
    }

    /// <summary>
    /// Takes the popup off the stack at once and lets it leave when its turn comes. None when it isn't open, such as at a second try.
    /// </summary>
    public virtual NavigationPromise? ClosePopup(PopupViewBase toClose)
    {
        var bypass = toClose.CurrentHandler?.BypassNavigationQueue() ?? false;
        return Model.PopupStack.Remove(toClose) ? Queue(DoClosePopup(toClose), bypass) : null;
    }

    /// <summary>Makes the pool of a popup class, with some instances in advance.</summary>
    public IEnumerator InitializePopupPool<TPopupView>(int poolSize) where TPopupView : PopupViewBase =>
        DoCreatePopupPool(typeof(TPopupView), poolSize);

    protected EnumeratorPromise<GenericPool<PopupViewBase>, string> GetPopupPool(IPopupHandler handler) =>
        new(DoCreatePopupPool(handler.PopupViewType, 0), autoMoveNext: true, succeedOnExit: true);

    /// <summary>A popup is about to be shown. Tells whether the screen behind it shall be blurred.</summary>
    protected virtual void OnWillShowPopup(bool showBlur)
    {
    }

    /// <summary>A popup is about to leave. Tells whether the screen behind those that stay shall be blurred.</summary>
    protected virtual void OnWillClosePopup(bool showBlur)
    {
    }

    private IEnumerator DoCreatePopupPool(Type popupViewClass, int poolSize) => DoCreatePool(
        popupViewClass,
        poolSize,
        "popup view",
        Model.PopupTemplates,
        Model.PopupPools,
        CreateNewPopup);

    private PopupViewBase CreateNewPopup(PopupViewBase template) => template.Instantiate(Model.PopupRoot, active: false);

    private IEnumerator DoShowPopup(IPopupHandler handler, EnumeratorPromise<GenericPool<PopupViewBase>, string> pool)
    {
        while (!pool.IsDone)
        {
            yield return pool.Progress;
        }

        if (pool.Payload == null)
        {
            yield return pool.FailReason ?? "The popup has no pool";
            yield break;
        }

        if (handler.IsDismissed)
        {
            yield break;
        }

        var popup = pool.Payload.Get();
        popup.GameObject.Active = true;
        popup.Transform.SetAsLastSibling();
        popup.SetManager(this);
        popup.Setup(handler);
        handler.Setup(popup, this);
        Model.PopupStack.AddLast(popup);
        OnWillShowPopup(handler.CanDisplayBlur());

        // Whoever closes it again meanwhile needn't wait until it has come in.
        var enter = new ViewHook(popup.OnEnterView());
        while (Model.PopupStack.Contains(popup) && enter.MoveNext())
        {
            yield return null;
        }

        if (enter.HasFailed)
        {
            ClosePopup(popup);
            yield return $"The popup <{handler.GetType().Name}> could not be filled";
        }
    }

    private IEnumerator DoClosePopup(PopupViewBase toClose)
    {
        OnWillClosePopup(Model.CurrentPopup?.CurrentHandler?.CanDisplayBlur() ?? false);
        yield return new ViewHook(toClose.OnLeaveView());
        PoolPopup(toClose);
    }

    private void PoolPopup(PopupViewBase popup) => ReturnToPool(popup, Model.PopupPools);
}
