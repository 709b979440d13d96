using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the reports about the player need to remember from one event to the next.</summary>
public sealed class AnalyticsModel : IModel
{
    public AnalyticsClient Amplitude { get; } = new(Journal.OfThisDevice());

    /// <summary>The account and the second of its login.</summary>
    public string? SessionId { get; set; }

    /// <summary>The device and the second of this start.</summary>
    public string? BootstrapId { get; set; }

    /// <summary>Whether a content database had to be downloaded in this run.</summary>
    public bool OnlineOptionsDownloaded { get; set; }

    public long OnlineOptionsVersion { get; set; }

    /// <summary>Seconds since the start of the program at which the boot began.</summary>
    public float BootstrapReferenceTime { get; set; }

    /// <summary>When each running download began, in Unix milliseconds.</summary>
    public Dictionary<string, long> CdnDownloadProgress { get; } = [];

    public bool AutoPlayEnabled { get; set; }

    public bool ContinueUsed { get; set; }

    public int WaveCompletedCount { get; set; }

    public bool IsDefeatReported { get; set; }

    public int PlayerTurnCount { get; set; }

    public int PlayerSpellLaunchedCount { get; set; }

    public int PlayerEnemyKillCount { get; set; }

    public int PlayerDamageDealt { get; set; }

    public int OpponentDamageDealt { get; set; }

    /// <summary>Unix seconds.</summary>
    public long SessionStartTimestamp { get; set; }

    /// <summary>Each screen sets it when it opens.</summary>
    public TrackingFeature CurrentFeature { get; set; }

    public HudEntryPoint CurrentHudEntryPoint { get; set; }

    public long AmplitudeSessionId => Amplitude.SessionId;

    public void Clear()
    {
    }
}
