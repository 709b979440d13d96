namespace Kelvar.LocalServices.Accounts;

/// <summary>All that the services know of one player.</summary>
public sealed class Account
{
    public required long Id { get; init; }

    /// <summary>The name that the installation made up for its logins.</summary>
    public required string VisitorName { get; init; }

    /// <summary>The secret itself is not kept.</summary>
    public required byte[] VisitorSecretHash { get; init; }

    public DateTimeOffset? LastLogin { get; set; }

    /// <summary>The device of the last login.</summary>
    public string? DeviceUid { get; set; }

    public long SessionCount { get; set; }

    public DateTimeOffset? BirthDate { get; set; }

    public long ProgressionLevel { get; set; } = 1;
}
