namespace Kelvar.Engine;

/// <summary>Makes things on the stage from templates, or from other things that stand there.</summary>
public static class Instantiation
{
    extension(GameObject original)
    {
        /// <summary>
        /// Puts a copy below the parent, as its last child and with the place that was authored. All authored fields are set before
        /// its created and enabled hooks run, inside this call. With <paramref name="active"/> false they wait until it is shown.
        /// </summary>
        public GameObject Instantiate(Transform? parent = null, bool? active = null)
        {
            var copy = Copier.Copy(original);
            copy.Active = active ?? original.Active;
            if (parent is null)
            {
                copy.Transform.MoveTo(Stage.Current.ActiveScene);
            }
            else
            {
                copy.Transform.SetParent(parent);
            }

            return copy;
        }
    }

    extension<T>(T original) where T : Component
    {
        /// <summary>Copies the whole object of this component and gives the copy's own component.</summary>
        public T Instantiate(Transform? parent = null, bool? active = null)
        {
            var at = original.GameObject.Components.IndexOf(original);
            return (T)original.GameObject.Instantiate(parent, active).Components[at];
        }
    }
}
