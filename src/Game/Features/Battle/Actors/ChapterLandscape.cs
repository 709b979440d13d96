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

    protected override void OnEnabled()
    {
        var isOnMap = ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type == BattleType.Exploration;
        if (isOnMap && ApplicationFacade.GetModel<ExplorationModelV2>().GetCurrentChapterData()?.Id == _chapter)
        {
            GetComponent<Picture>()!.Art = _art;
        }
    }
}
