using Zodireru.Navigation;

namespace Kelvar;

/// <summary>A popup that tells its controller what can be done to it, and is told in return what to show and whom to call.</summary>
public interface ISocialPopupView<out TBindings, in TParameters>
{
    void Show(Func<TBindings, TParameters> initializationCallback, Action close);
}

/// <summary>Brings a social popup and its controller together.</summary>
public abstract class SocialPopupHandler<TView, TBindings, TParameters> : PopupHandlerBase<TView>
    where TView : PopupViewBase, ISocialPopupView<TBindings, TParameters>
{
    /// <summary>The controller's side, to be set right after the popup was asked for.</summary>
    public Func<TBindings, TParameters>? OnCreated { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow() => PopupView.Show(
        OnCreated ?? throw new InvalidOperationException($"{GetType().Name} needs its {nameof(OnCreated)}."), () => Close());
}
