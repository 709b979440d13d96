using System.Collections;
using Kelvar.Engine;

namespace Zodireru.Toolbox;

/// <summary>Steps several routines side by side, once a frame, until all have ended.</summary>
public sealed class WaitForAllInstruction(IEnumerable<IEnumerator> list) : Waitable
{
    private readonly List<IEnumerator> _enumerators = list.Select(static routine => routine.ToRecursive()).ToList();

    public override bool KeepWaiting => Move();

    private bool Move()
    {
        for (var i = _enumerators.Count - 1; i >= 0; i--)
        {
            if (!_enumerators[i].MoveNext())
            {
                _enumerators.RemoveAt(i);
            }
        }

        return _enumerators.Count > 0;
    }
}
