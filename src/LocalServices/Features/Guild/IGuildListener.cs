namespace Kelvar.LocalServices.Features;

/// <summary>A feature that follows who is in which guild. The services find each such class.</summary>
public interface IGuildListener
{
    /// <summary>Called after the change, as a part of the work that has made it.</summary>
    void OnGuildChanged(GuildChange change, ServiceWorld world);
}

/// <summary>Something that has happened to a guild's members.</summary>
/// <param name="AccountId">Who has founded, come, gone or taken the lead. A guild is dissolved by its last member.</param>
/// <param name="Time">Unix milliseconds. It lies in the past where the neighbours catch up.</param>
public sealed record GuildChange(GuildChangeKind Kind, Guild Guild, long AccountId, long Time);

public enum GuildChangeKind
{
    Founded,
    Joined,
    Left,
    Kicked,
    HandedOver,
    Dissolved,
}
