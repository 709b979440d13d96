/*
 * Rereads both teams whenever the window is enabled, then hands the subclass's titles and first
 * page to the PageSelector, whose event calls UpdateViewForPage for that page and for each later
 * one.
 */
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>A window of tables about the dragons of the battle, with a page for each wave.</summary>
public abstract partial class BattlePagedLogWindow : Component
{
    [Authored] protected PageSelector PageSelector { get; set; }

    protected static BattleManager Battle => ApplicationFacade.GetManager<BattleManager>();

    protected List<BattleDragonData> PlayerTeam { get; private set; } = [];

    /// <summary>Those of each wave.</summary>
    protected List<List<BattleDragonData>> Enemies { get; private set; } = [];

    protected abstract List<string> GetPageTitles();

    protected abstract int GetInitialPageIndex();

    protected abstract void UpdateViewForPage(int pageIndex);

    protected override void OnCreated() => PageSelector.OnPageChanged += UpdateViewForPage;

    protected override void OnEnabled()
    {
        PlayerTeam = Battle.BattleSystem.AllPlayerDragons.ConvertAll(static dragon => dragon.Data);
        Enemies = [.. Battle.Model.GetAllWaveDatas().Select(static wave => wave.Dragons)];
        // Comes last, because it raises OnPageChanged at once and UpdateViewForPage may read the
        // two lists filled above.
        PageSelector.Initialize(GetInitialPageIndex(), GetPageTitles());
    }
}
