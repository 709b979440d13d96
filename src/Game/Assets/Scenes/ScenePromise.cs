using System.Collections;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The loading of a scene. Its payload is the handle of the loaded scene.</summary>
public sealed class ScenePromise<THandle>(IEnumerator steps)
    : EnumeratorPromise<THandle, string>(steps, autoMoveNext: true, succeedOnExit: false)
    where THandle : SceneManager.SceneHandle;
