using Kelvar.Engine;

namespace Kelvar;

/// <summary>What each motion of a dragon at home means.</summary>
public sealed partial class NurturingStateAsset : Component
{
    [Authored]
    public List<NurturingStatePair> NurturingStatePairs { get; set; } = [];

    internal IReadOnlyDictionary<string, NurturingState> States =>
        field ??= NurturingStatePairs.DistinctBy(static pair => pair.Id).ToDictionary(static pair => pair.Id, static pair => pair.NurturingState);

    /// <summary>The name of a motion and its meaning.</summary>
    public sealed partial class NurturingStatePair
    {
        [Authored]
        public string Id { get; set; } = "";

        [Authored]
        public NurturingState NurturingState { get; set; }
    }
}
