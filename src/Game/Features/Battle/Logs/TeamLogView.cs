/*
 * Fills the child columns in order, one dragon each, and hides the rest: with five columns and
 * three dragons the last two go dark, while dragons beyond the last column are not shown.
 */
using Kelvar.Engine;

namespace Kelvar.Battle;

/// <summary>A table with a column for each dragon of a side.</summary>
public abstract class TeamLogView<TLogViewType> : Component
    where TLogViewType : Component
{
    private List<TLogViewType>? _logsViews;

    public void UpdateViews(List<BattleDragonData> dragons, int pageIndex)
    {
        // Looked up once; inactive ones count too, or a column hidden at that moment would be
        // missing for a larger team later.
        _logsViews ??= GetComponentsInChildren<TLogViewType>(includeInactive: true);
        foreach (var (index, view) in _logsViews.Index())
        {
            view.GameObject.Active = index < dragons.Count;
            if (index < dragons.Count)
            {
                UpdateView(view, dragons[index], pageIndex);
            }
        }
    }

    protected abstract void UpdateView(TLogViewType view, BattleDragonData dragonData, int pageIndex);
}
