using Kelvar.Core;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells what a dragon has gained by its training. What waits behind it goes on however it is closed.</summary>
public sealed class RankUpPopupHandler : PopupHandlerBase<GenericPopupView>
{
    private const string NumericChangeStyle = "<color=#63F559>{0}</color>";

    private readonly BusConnections _connections = new();

    public PlayerDragonData PlayerDragonData { get; set; } = new();

    public Action? ConfirmCallback { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        var kind = PlayerDragonData.Data!;
        var palette = Swatches.DragonClasses.GetPalette(kind.ClassType);
        _connections.Connect(ApplicationFacade.GetEventBus<NurturingEventBus>().StarAnimationComplete, () => PopupView.Ability.ExecuteIconAnimation(palette));
        PopupView.Progress.ShowRankUpVariationAnimated(ApplicationFacade.GetModel<NurturingModel>().LevelUpInformation, kind);
        PopupView.Ability.Show(kind.GetAbility()!, PlayerDragonData.AbilityRank, hideRank: false, palette, NumericChangeStyle);
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, "global_ok"));
        base.OnShow();
    }

    public void OnConfirm()
    {
        if (Close() != null)
        {
            GoOn();
        }
    }

    public override void OnClose()
    {
        _connections.Dispose();
        if (IsDismissed)
        {
            GoOn();
        }
    }

    private void GoOn()
    {
        (var next, ConfirmCallback) = (ConfirmCallback, null);
        next?.Invoke();
    }
}
