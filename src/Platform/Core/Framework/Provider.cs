using OmbrelNet.Framework;

namespace OmbrelNet.ServiceProvider;

/// <summary>Finds services of the running framework from code that nobody hands them to.</summary>
public static class Provider
{
    public static T Resolve<T>()
        where T : class
    {
        var framework = Framework.Implementation.Initializer.CurrentFramework
            ?? throw new InvalidOperationException("There is no current provider.");
        return framework.GetService<T>() ?? throw new InvalidOperationException($"Cannot resolve service \"{typeof(T).Name}\".");
    }
}
