using System.ComponentModel;

namespace OmbrelNet.Framework;

/// <summary>What the last login has told. Texts are never none.</summary>
public interface ISessionInformation : INotifyPropertyChanged
{
    long? SessionId { get; }

    long? SessionCount { get; }

    bool? NewAccount { get; }

    long? Time { get; }

    long? LastLoginDate { get; }

    long? AccountId { get; }

    string Salt { get; }

    string CustomerId { get; }

    long? OnlineOptionsVersion { get; }

    LegislationState AgeStatus { get; }

    long? ProgressionLevel { get; }

    long? TotalSpent { get; }

    string LastDeviceUid { get; }
}

public interface ISessionInformationUpdater
{
    void Update(UpdateSessionInformation information);

    void UpdateAgeStatus(LegislationState ageStatus);

    void UpdateProgressionLevel(long? progressionLevel);

    void UpdateTotalSpent(long? totalSpent);
}

/// <summary>The answer to a login, as far as the session information keeps it.</summary>
public record struct UpdateSessionInformation
{
    public bool? NewAccount;
    public long? Time;
    public long? LastLoginDate;
    public string? Salt;
    public string? CustomerId;
    public long? OnlineOptionsVersion;
    public LegislationState AgeStatus;
    public long? ProgressionLevel;
    public long? TotalSpent;
    public string? LastDeviceUid;
    public long? SessionCount;
    public long? SessionId;
}
