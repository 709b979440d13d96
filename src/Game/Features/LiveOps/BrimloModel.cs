using Ombrel.Brimlo;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The live events that were running when the server was last asked.</summary>
public sealed class BrimloModel : IModel
{
    public List<BrimloEvent> BrimloEvents { get; } = [];

    /// <summary>The events don't belong to a player: they stay until the next ones arrive.</summary>
    public void Clear()
    {
    }
}
