namespace Kelvar.Engine;

/// <summary>Copies a tree of objects. References between its parts lead into the copy, all others stay as they are.</summary>
public sealed class Copier
{
    private static readonly Copier Instance = new();

    /// <summary>The template that is being copied. What refers to it by name, inside its own tree too, means the template and not the copy.</summary>
    private GameObject? _template;

    private Copier()
    {
    }

    /// <summary>A copy that stands nowhere yet. <paramref name="whileLinked"/> may still ask each original for its twin.</summary>
    internal static GameObject Copy(GameObject original, Action? whileLinked = null)
    {
        var copy = Build(original);
        Instance._template = original.IsNamedTemplate ? original : null;
        Instance.Fill(original);
        whileLinked?.Invoke();
        Forget(original);
        return copy;
    }

    /// <summary>The copy of what is copied along; anything else as it is.</summary>
    public T? Follow<T>(T? reference) where T : class =>
        reference is EngineObject { Twin: T twin } && !IsTemplate(reference) ? twin : reference;

    /// <summary>The same for the receiver of an event, which is always an object of the tree.</summary>
    internal static Component FollowReceiver(Component receiver) => (Component?)receiver.Twin ?? receiver;

    public List<T> List<T>(List<T>? items, Func<T, Copier, T> copy)
    {
        var copies = new List<T>(items?.Count ?? 0);
        foreach (var item in items ?? [])
        {
            copies.Add(copy(item, this));
        }

        return copies;
    }

    public T[] Array<T>(T[]? items, Func<T, Copier, T> copy)
    {
        var copies = items is null or [] ? [] : new T[items.Length];
        for (var i = 0; i < copies.Length; i++)
        {
            copies[i] = copy(items![i], this);
        }

        return copies;
    }

    private bool IsTemplate(object reference) =>
        _template is not null && (reference == _template || (reference as Component)?.GameObject == _template);

    private static GameObject Build(GameObject original)
    {
        var copy = GameObject.OffStage(original.Name);
        copy.Layer = original.Layer;
        copy.Active = original.Active;
        original.Twin = copy;
        original.Transform.Twin = copy.Transform;
        for (var i = 1; i < original.Components.Count; i++)
        {
            var component = original.Components[i];
            var twin = (Component)Activator.CreateInstance(component.GetType(), nonPublic: true)!;
            copy.Attach(twin);
            component.Twin = twin;
        }

        for (var i = 0; i < original.Transform.Children.Count; i++)
        {
            copy.Transform.Adopt(Build(original.Transform.Children[i].GameObject).Transform);
        }

        return copy;
    }

    private void Fill(GameObject original)
    {
        foreach (var component in original.Components)
        {
            ((Component)component.Twin!).TakeAuthored(component, this);
        }

        for (var i = 0; i < original.Transform.Children.Count; i++)
        {
            Fill(original.Transform.Children[i].GameObject);
        }
    }

    private static void Forget(GameObject original)
    {
        original.Twin = null;
        foreach (var component in original.Components)
        {
            component.Twin = null;
        }

        for (var i = 0; i < original.Transform.Children.Count; i++)
        {
            Forget(original.Transform.Children[i].GameObject);
        }
    }
}
