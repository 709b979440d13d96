using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Zodireru.Navigation;

/// <summary>
/// Runs a view's own routine inside a navigation operation. What it yields counts as progress at most, and when it breaks only
/// the routine ends: a faulty screen must not stop the navigation.
/// </summary>
internal sealed class ViewHook(IEnumerator steps, int done = 0, int total = 0) : IEnumerator
{
    private readonly IEnumerator _steps = steps.ToRecursive();

    public bool HasFailed { get; private set; }

    public object? Current { get; private set; }

    public bool MoveNext()
    {
        try
        {
            var goesOn = _steps.MoveNext();
            Current = total > 0 ? (object)ToStepRange(_steps.Current as float? ?? 0, done, total) : null;
            return goesOn;
        }
        catch (Exception error)
        {
            Log.Error("The routine of a view failed", error);
            (_steps as IDisposable)?.Dispose();
            HasFailed = true;
            return false;
        }
    }

    public void Reset() => throw new NotSupportedException();

    /// <summary>The progress of a whole of which this is one step.</summary>
    internal static float ToStepRange(float progress, int done, int total) => (Math.Clamp(progress, 0f, 1f) + done) / total;
}
