using Kelvar.Engine;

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
            if (BuildingNews.IsWorkSeen(begun))
            {
                _animator.Play(StandingState);
            }

            BuildingNews.NoteWork(begun);
        }
    }
}
