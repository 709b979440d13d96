using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>A rule that content must keep so that the game works with it.</summary>
public abstract class Rule
{
    /// <summary>What breaks the rule: the entry it stands in, and the reason.</summary>
    public abstract IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content);

    /// <summary>Every component of a type with its entity.</summary>
    protected static IEnumerable<(Entity Entry, T Component)> All<T>(EcsDatabase database) where T : class, IComponent =>
        from entity in database.GetAllEntities()
        from component in entity.GetComponents<T>()
        select (entity, component);
}
