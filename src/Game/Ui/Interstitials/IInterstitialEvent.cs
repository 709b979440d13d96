using Kelvar.Engine;

namespace Kelvar;

/// <summary>What the popup needs to know of an interstitial. Whoever schedules them brings the events themselves.</summary>
public interface IInterstitialEvent
{
    string TrackingId { get; }

    InterstitialEventType Type { get; }

    /// <summary>Names the template that says which elements are seen.</summary>
    string? TemplateId { get; }

    string TitleLocalizationId { get; }

    string? SubtitleLocalizationId { get; }

    string? DescriptionLocalizationId { get; }

    bool ShowNewTag { get; }

    /// <summary>None until the picture has arrived.</summary>
    Sprite? DownloadedSprite { get; }

    bool IsActive { get; }

    /// <summary>The time that is left, if the player shall see it.</summary>
    TimeSpan? EndIn { get; }

    string GetButtonText();
}
