namespace Kelvar.LocalServices.Features;

/// <summary>What one section of a prepared player's file does to a new player. The services find each such class.</summary>
internal abstract class PlayerShare(string section, Type shape)
{
    public string Section => section;

    public Type Shape => shape;

    public abstract void Apply(object description, Player player);
}

/// <typeparam name="T">What the section is read as.</typeparam>
internal abstract class PlayerShare<T>(string section) : PlayerShare(section, typeof(T))
{
    public sealed override void Apply(object description, Player player) => Apply((T)description, player);

    protected abstract void Apply(T description, Player player);
}
