using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Loads the scenes of the game and gathers each under one root object, by which its handle shows and hides it.</summary>
public static class SceneManager
{
    private const int Steps = 4;

    public static ScenePromise<SceneHandle> LoadSceneAsync(SceneDef scene, SceneMode loadMode) =>
        LoadSceneAsync(scene, loadMode, static (loaded, root) => new SceneHandle(loaded, root));

    /// <param name="makeHandle">Makes the handle from the loaded scene and its root object.</param>
    public static ScenePromise<THandle> LoadSceneAsync<THandle>(SceneDef scene, SceneMode loadMode, Func<Scene, GameObject, THandle> makeHandle)
        where THandle : SceneHandle =>
        new(DoLoadSceneAsync(scene, loadMode, makeHandle));

    /// <summary>None when no such scene is loaded.</summary>
    public static SceneOperation? UnloadSceneAsync(string sceneName) =>
        Stage.Current.FindScene(sceneName) is { } scene ? Stage.Current.UnloadScene(scene) : null;

    private static IEnumerator DoLoadSceneAsync<THandle>(SceneDef scene, SceneMode loadMode, Func<Scene, GameObject, THandle> makeHandle)
        where THandle : SceneHandle
    {
        var (sceneName, bundleName) = scene;
        if (string.IsNullOrEmpty(sceneName))
        {
            yield return "Cannot load a scene with a null or empty name";
            yield break;
        }

        if (loadMode == SceneMode.Single && sceneName != Stage.EmptyScene)
        {
            // The old scene's objects go at the end of this frame. Its memory is to be free before the new scene takes its own.
            Stage.Current.LoadScene(Stage.EmptyScene);
            yield return 1f.ToStepRange(0, Steps);
            GC.Collect();
        }

        var bundle = string.IsNullOrEmpty(bundleName) ? null : BundleManager.GetBundle(bundleName);
        while (bundle is { IsDone: false })
        {
            yield return bundle.Progress.ToStepRange(2, Steps);
        }

        if (bundle is not null && bundle.Payload?.Contains<GameObject>(sceneName) != true)
        {
            yield return bundle.FailReason ?? AssetManager.TellOnce($"The bundle {bundleName} brings no scene \"{sceneName}\".");
            yield break;
        }

        yield return Stage.Current.LoadScene(sceneName, loadMode) is { } loading
            ? makeHandle(loading.Scene, FinalizeSceneLoad(loading.Scene))
            : "Could not load Scene or Bundle";
    }

    private static GameObject FinalizeSceneLoad(Scene scene)
    {
        var stage = Stage.Current;
        var active = stage.ActiveScene;
        stage.ActiveScene = scene;
        var root = new GameObject($"SCENE-{scene.Name}-ROOT");
        stage.ActiveScene = active;
        foreach (var other in scene.Roots.Where(other => other != root).ToList())
        {
            other.Transform.SetParent(root.Transform);
        }

        AssetManager.CleanupZombieReferences();
        return root;
    }

    /// <summary>A loaded scene, to be shown, hidden and unloaded as a whole.</summary>
    public class SceneHandle(Scene scene, GameObject rootObject)
    {
        private readonly GameObject _rootObject = rootObject;

        public Scene Scene { get; } = scene;

        public void SetActive(bool active)
        {
            _rootObject.Active = active;
            OnActiveStateChanged(active);
        }

        public SceneOperation UnloadAsync() => Stage.Current.UnloadScene(Scene);

        /// <summary>The first component of a class on the objects that the scene was made of, not on those below them.</summary>
        public T? GetRootComponent<T>() where T : class
        {
            foreach (var child in _rootObject.Transform.Children)
            {
                if (child.GameObject.GetComponent<T>() is { } found)
                {
                    return found;
                }
            }

            return null;
        }

        protected virtual void OnActiveStateChanged(bool isActive)
        {
        }
    }
}
