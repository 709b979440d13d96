using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Goes up before the player's eyes once for each upgrade, and just stands there when he comes back.</summary>
public sealed partial class Scaffold : Component
{
    private const string StandingState = "standing";

    [Authored, AnimationNeeds(States = [StandingState])]
    private Animator _animator;

    protected override void OnEnabled()
    {
        if (BuildingUtil.FindBuildingSite() is { } site && BuildingUtil.FindWorker(site) is { StartTime: var begun })
        {
            var village = ApplicationFacade.GetModel<VillageModel>();
            if (village.SeenWork == begun)
            {
                _animator.Play(StandingState);
            }

            village.SeenWork = begun;
        }
    }
}
