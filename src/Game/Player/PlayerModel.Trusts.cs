namespace Kelvar;

/// <content>The trust that dragons have in the player, by the id of their kind.</content>
public sealed partial class PlayerModel
{
    private readonly Dictionary<string, int> _trusts = [];

    public void SetTrusts(IEnumerable<TrustPointsData> trusts)
    {
        _trusts.Clear();
        foreach (var trust in trusts)
        {
            _trusts[trust.DragonId] = trust.Points;
        }
    }

    public void ClearTrusts() => _trusts.Clear();

    public IReadOnlyDictionary<string, int> GetTrusts() => _trusts;

    public int GetTrustPoints(string dragonId) => _trusts.GetValueOrDefault(dragonId);

    /// <summary>A copy, to show later what an action has changed.</summary>
    public Dictionary<string, int> CaptureTrust() => new(_trusts);
}
