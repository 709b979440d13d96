using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Zodireru.Navigation;

/// <summary>
/// One navigation operation, stepped by the manager. Its payload is the view that it showed or the template that it loaded.
/// </summary>
public sealed class NavigationPromise(IEnumerator steps) : EnumeratorPromise<EngineObject, string>(steps, autoMoveNext: false, succeedOnExit: true)
{
    /// <summary>Takes one step and tells whether the operation goes on. One that breaks fails, so that those behind it get their turn.</summary>
    internal bool Step()
    {
        try
        {
            return Process();
        }
        catch (Exception error)
        {
            Log.Error("A navigation operation failed", error);
            Fail(error.Message);
            return false;
        }
    }
}
