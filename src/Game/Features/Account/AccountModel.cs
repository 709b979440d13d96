using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The facts that the server keeps about the account. Times are Unix milliseconds.</summary>
public sealed class AccountModel : IModel
{
    private const int DaysOfAYear = 365;

    private readonly List<long> _ratePromptTimestamps = [];

    public long CreationTime { get; private set; }

    public bool RatedGame { get; private set; }

    /// <summary>When the player was last asked to allow notifications.</summary>
    public long NotificationTimer { get; private set; }

    public int NotificationViewCount { get; private set; }

    /// <summary>None before the first full state; from then on it has a record of each prompt.</summary>
    public SystemPromptTrackingDataStorage? SystemPromptTrackingStorage { get; private set; }

    public void UpdateData(AccountData data)
    {
        (CreationTime, RatedGame) = (data.CreationTime, data.RatedGame);
        _ratePromptTimestamps.Clear();
        _ratePromptTimestamps.AddRange(data.RatePromptTimestamps);
        UpdateNotificationData(data.NotificationTimer, data.NotificationViewCount);
    }

    public void UpdateNotificationData(long notificationTimer, int notificationViewCount) =>
        (NotificationTimer, NotificationViewCount) = (notificationTimer, notificationViewCount);

    /// <summary>A prompt that the server doesn't tell of was never shown.</summary>
    public void UpdateSystemPromptData(SystemPromptTrackingDataStorage? storage) => SystemPromptTrackingStorage = new()
    {
        ReturningUser = storage?.ReturningUser ?? false,
        Ios14IDFAPrePromptData = storage?.Ios14IDFAPrePromptData ?? SystemPromptTrackingData.CreateDefaultData(),
        Ios14IDFAData = storage?.Ios14IDFAData ?? SystemPromptTrackingData.CreateDefaultData(),
    };

    public int GetAccountAgeInDays() => (int)GetDaysSince(CreationTime);

    public bool GetRatePromptedInLastDays(int dayCount) => _ratePromptTimestamps.Exists(time => GetDaysSince(time) < dayCount);

    public int GetRatePromptCountInLastYear() => _ratePromptTimestamps.Count(time => GetDaysSince(time) < DaysOfAYear);

    public void Clear()
    {
        (CreationTime, RatedGame) = (0, false);
        _ratePromptTimestamps.Clear();
    }

    private static double GetDaysSince(long time) => (FrameTime.Provider.GetUtcNow().ToUnixTimeMilliseconds() - time) / TimeModel.DaysToMs;
}
