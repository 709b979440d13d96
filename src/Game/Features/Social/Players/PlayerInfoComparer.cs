namespace Social;

/// <summary>The higher score first, and among equals the older account.</summary>
public sealed class PlayerInfoComparer : IComparer<PlayerInfo>
{
    public int Compare(PlayerInfo? x, PlayerInfo? y) => (y?.PlayerScore, x?.AccountId).CompareTo((x?.PlayerScore, y?.AccountId));
}
