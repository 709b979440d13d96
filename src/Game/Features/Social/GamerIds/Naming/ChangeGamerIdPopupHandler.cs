using Social.GamerId;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>A popup in which a name is chosen. Its controller says whether it may be left, and hears when it has gone.</summary>
public abstract class NamePopupHandler<TView, TBindings, TParameters> : SocialPopupHandler<TView, TBindings, TParameters>
    where TView : PopupViewBase, ISocialPopupView<TBindings, TParameters>
    where TParameters : ChangeGamerIdBaseParameters
{
    private TParameters? _parameters;

    public override bool CanBackOut => _parameters?.CanClose() == true;

    public override void OnShow() => PopupView.Show(bindings => _parameters = OnCreated!(bindings), () => Close());

    public override void OnClose() => _parameters?.OnClose();
}

public sealed class ChangeGamerIdPopupHandler<TView> : NamePopupHandler<TView, ChangeGamerIdBindings, ChangeGamerIdParameters>
    where TView : ChangeGamerIdPopupView;

public sealed class ChangeGamerIdCoppaPopupHandler<TView> : NamePopupHandler<TView, ChangeGamerIdCoppaBindings, ChangeGamerIdCoppaParameters>
    where TView : ChangeGamerIdCoppaPopupView;
