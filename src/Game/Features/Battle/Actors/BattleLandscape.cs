using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows the place where a battle stands: on the map that of its chapter, elsewhere and in chapters without one that of its region.</summary>
public sealed partial class BattleLandscape : Component
{
    [Authored] private SpriteBundledRef _land;

    /// <summary>Only fits that drawing.</summary>
    [Authored] private GameObject? _weather;

    /// <summary>What belongs to the battle that is on or being prepared. The other drawing is never loaded.</summary>
    public Sprite? Art => FindOfChapter() ?? _land.LoadSync();

    public static Sprite? FindOfChapter()
    {
        var map = ApplicationFacade.GetModel<ExplorationModelV2>();
        return ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type is BattleType.Exploration or BattleType.Alpha && map.GetCurrentChapterData()?.Id is { } chapter
            ? AssetDatabase.RegionAssets.GetBattleground(chapter, map.ExplorationState!.CurrentNodeIndex + 1)?.LoadSync()
            : null;
    }

    protected override void OnEnabled()
    {
        GetComponent<Picture>()!.Art = Art;
        _weather?.Active = FindOfChapter() == null;
    }
}
