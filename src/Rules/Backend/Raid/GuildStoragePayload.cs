namespace Kelvar;

/// <summary>A guild's raids as they are announced in the game.</summary>
public sealed class GuildStoragePayload
{
    public List<ResourceData>? UpdatedResources { get; init; }
    public required WorldAlphaData.GuildWorldAlphaData Storage { get; init; }
    public long StorageVersion { get; init; }
}
