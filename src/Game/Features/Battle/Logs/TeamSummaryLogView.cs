using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>What the dragons of a side have done in a wave.</summary>
public sealed partial class TeamSummaryLogView : TeamLogView<DragonSummaryLogView>
{
    [Authored] private bool _isPlayer;

    protected override void UpdateView(DragonSummaryLogView view, BattleDragonData dragonData, int pageIndex) => view.FillWithLogs(
        dragonData.DragonId, ApplicationFacade.GetManager<BattleLogManager>().BattleSummary!.GetDragonLogs(dragonData, pageIndex, _isPlayer));
}
