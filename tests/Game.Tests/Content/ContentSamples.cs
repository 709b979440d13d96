using Kelvar.Data;

namespace Kelvar.Game.Tests;

/// <summary>Adds records to the loaded content.</summary>
internal static class ContentSamples
{
    /// <summary>The entity's guid is not its name, as in the real content.</summary>
    public static Entity Add(this EcsDatabase database, string name, params IComponent[] components)
    {
        var entity = database.CreateEntity();
        entity.Name = name;
        foreach (var component in components)
        {
            component.Guid ??= Guid.NewGuid().ToString();
            database.AddComponent(entity, component);
        }

        return entity;
    }
}
