using Kelvar.Engine;

namespace Kelvar;

public static partial class SceneManager
{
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
