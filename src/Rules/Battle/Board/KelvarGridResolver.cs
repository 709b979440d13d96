using Ombrel.Match3Engine;

namespace Kelvar.Match3;

/// <summary>Finds runs as the engine does, but lets neither tiles on their way out nor tiles that cannot be matched make one.</summary>
public sealed class KelvarGridResolver : StandardGridResolver
{
    protected override bool CanMatchAfterSwap(BaseTile tile) => tile.CanBeMatched;

    protected override bool ExtendsRun(BaseTile tile) => !tile.IsBeingRemoved && tile.CanBeMatched;
}
