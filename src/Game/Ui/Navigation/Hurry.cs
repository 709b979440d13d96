using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A screen on which the player can sometimes only watch.</summary>
public interface IShow
{
    bool IsOnlyWatched { get; }

    /// <summary>What matters has been seen, and the rest is only to come to its end.</summary>
    bool IsDecided => false;

    /// <summary>How often the player has set something going. What follows each time is new to him.</summary>
    int Deeds => 0;
}

/// <summary>
/// Who taps while he can only watch has seen it before: the game runs faster until he can act again. Rewards, which partly go by themselves, wait for
/// who has put the window out of sight.
/// </summary>
public sealed class Hurry : IController
{
    private const float Pace = 2;

    private readonly KelvarNavigationModel _screen = ApplicationFacade.GetModel<KelvarNavigationModel>();
    private (IShow? Show, int Deeds) _watched;
    private bool _hasTapped;

    public void Update()
    {
        var show = _screen is { IsPlayerReading: false, CurrentView: IShow { IsOnlyWatched: true } view } ? view : null;

        // The press that has set all this going is no sign of haste.
        var watched = (show, show?.Deeds ?? 0);
        _hasTapped = show != null && watched == _watched && (_hasTapped || Stage.Current.Pointer.WentDown);
        _watched = watched;
        FrameTime.Scale = Stage.Current.IsPaused && _screen.CurrentView is RewardSequenceView ? 0 : (_hasTapped ? Pace : 1) * (show is { IsDecided: true } ? Pace : 1);
    }

    public void Dispose() => FrameTime.Scale = 1;
}
