namespace Kelvar;

/// <summary>What the map tells of its animations.</summary>
public enum ExplorationVisualEventType
{
    CameraIdleAnimationEnd = 0,
    CameraInAnimationEnd = 1,
    CameraOutAnimationStart = 2,
    FadeToBlackEnd = 3,
    StartLeaveExplorationFadeToBlack = 4,
    StartFadeFromBlack = 5,
    FadeFromBlackEnd = 6,
    PathProgressEnd = 7,
    PathRevealEnd = 8,
}
