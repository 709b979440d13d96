/*
 * Fills the popup that follows a training, from the NurturingModel's LevelUpInformation and the
 * dragon in PlayerDragonData, which must be set before OnShow because its Data is taken as
 * present. If the ability has risen, its icon waits for StarAnimationComplete, which
 * RankUpShowcase raises when the new star lands. OnClose cuts that connection.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells what a dragon has gained by its training. What waits behind it goes on however it is closed.</summary>
public sealed class RankUpPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    private const string NumericChangeStyle = "<color=#63F559>{0}</color>";

    private readonly BusConnections _connections = new();

    public PlayerDragonData PlayerDragonData { get; set; } = new();

    protected override Hindrance? Silence => null;

    public override void OnShow()
    {
        var kind = PlayerDragonData.Data!;
        var info = ApplicationFacade.GetModel<NurturingModel>().LevelUpInformation;
        PopupView.Progress.ShowRankUpVariationAnimated(info, kind);
        ShowAbility(kind, info.AbilityUpgraded);
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, "global_ok"));
        base.OnShow();
    }

    public override void OnClose()
    {
        // A star that lands after closing must not animate the icon of a popup that is gone.
        _connections.Dispose();
        base.OnClose();
    }

    /// <summary>At its highest rank an ability stays as it is.</summary>
    private void ShowAbility(DragonData kind, bool hasRisen)
    {
        var (ability, rank, palette) = (kind.GetAbility()!, PlayerDragonData.AbilityRank, Swatches.DragonClasses.GetPalette(kind.ClassType));
        if (hasRisen)
        {
            // Connecting this late in OnShow is early enough: RankUpShowcase raises the event a
            // frame after its own Show at the soonest.
            _connections.Connect(ApplicationFacade.GetEventBus<NurturingEventBus>().StarAnimationComplete, () => PopupView.Ability.ExecuteIconAnimation(palette));
            PopupView.Ability.ShowRankUp(ability, rank, hideRank: false, palette, NumericChangeStyle);
        }
        else
        {
            PopupView.Ability.ShowNoRankUp(ability, rank, hideRank: false, palette, numberStyleFormat: "");
        }
    }
}
