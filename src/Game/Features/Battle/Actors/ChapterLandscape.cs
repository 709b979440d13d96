using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Gives the battles of one chapter of the map a backdrop of their own.</summary>
public sealed partial class ChapterLandscape : Component
{
    [Authored] private Sprite _art;
    [Authored] private string _chapter;

    /// <summary>Whether the battle that is on or being prepared is one of that chapter.</summary>
    public static bool IsBattleIn(string chapter) =>
        ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type == BattleType.Exploration
        && ApplicationFacade.GetModel<ExplorationModelV2>().GetCurrentChapterData()?.Id == chapter;

    protected override void OnEnabled()
    {
        if (IsBattleIn(_chapter))
        {
            GetComponent<Picture>()!.Art = _art;
        }
    }
}
