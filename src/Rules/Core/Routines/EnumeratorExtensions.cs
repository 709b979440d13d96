using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Zodireru.Toolbox;

/// <summary>Ways to run routines.</summary>
public static class EnumeratorExtensions
{
    /// <summary>Flattens a routine that yields other routines and engine operations into a single one.</summary>
    [return: NotNullIfNotNull(nameof(enumerator))]
    public static IEnumerator? ToRecursive(this IEnumerator? enumerator) =>
        enumerator is null or RecursiveEnumerator ? enumerator : new RecursiveEnumerator(enumerator);

    /// <summary>Takes the first step at once, so that it happens in this frame.</summary>
    [return: NotNullIfNotNull(nameof(enumerator))]
    public static IEnumerator? Prime(this IEnumerator? enumerator)
    {
        enumerator?.MoveNext();
        return enumerator;
    }

    /// <summary>Runs the routine to its end at once, whatever it yields.</summary>
    public static void ExecuteInline(this IEnumerator enumerator, bool recurse)
    {
        var routine = recurse ? enumerator.ToRecursive() : enumerator;
        while (routine.MoveNext())
        {
        }
    }

    /// <summary>Something to yield until all routines have ended.</summary>
    public static WaitForAllInstruction WaitForAll(this IReadOnlyList<IEnumerator> list) => new(list);
}
