namespace Kelvar.Battle;

/// <summary>The numbers with which the dragons of a side begin.</summary>
public sealed class TeamInitializationLogView : TeamLogView<DragonInitializationLogView>
{
    protected override void UpdateView(DragonInitializationLogView view, BattleDragonData dragonData, int pageIndex) => view.FillWithData(dragonData);
}
