namespace Zodireru.Mvc;

public static partial class ApplicationFacade
{
    private static readonly Dictionary<Type, object> Resources = [];

    public static TResource RegisterResource<TResource>() where TResource : class, new() =>
        RegisterResource(new TResource());

    public static TInstance RegisterResource<TResource, TInstance>()
        where TResource : class, IResource
        where TInstance : class, TResource, new() => (TInstance)RegisterResource<TResource>(new TInstance());

    /// <summary>Registers the resource, or returns the one that is registered already.</summary>
    public static TResource RegisterResource<TResource>(TResource instance) where TResource : class =>
        AddOrKeep(Resources, instance);

    public static bool ResourceExist<TResource>() where TResource : class => Resources.ContainsKey(typeof(TResource));

    public static TResource GetResource<TResource>() where TResource : class => Find<object, TResource>(Resources);

    public static void UnregisterResource<TResource>() where TResource : class => Resources.Remove(typeof(TResource));

    public static void ClearAllResources() => Resources.Clear();
}
