using Kelvar.Engine;

namespace Social;

/// <summary>A section that a social feature adds to profiles.</summary>
public abstract class BasePlayerProfilePanel : Component
{
    public abstract void Initialize(PlayerPrivateProfileParameters parameters);

    public abstract void Initialize(PublicProfileParameters parameters);

    public abstract void Refresh();

    /// <summary>Adds what the controller may do to this section.</summary>
    public virtual void FillBindings(PublicProfileBindings bindings)
    {
    }

    public virtual void Close()
    {
    }
}
