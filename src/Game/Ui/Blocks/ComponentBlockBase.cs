using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// A part of popups, cards and banners: a title, a row of buttons, a list. The same few are used again and again, so each can go
/// back to the state in which it was authored.
/// </summary>
public abstract partial class ComponentBlockBase : Component
{
    /// <summary>Resets the block as soon as it is made.</summary>
    [Authored] private bool _resetOnAwake;

    protected override void OnCreated()
    {
        if (_resetOnAwake)
        {
            ResetState();
        }
    }

    public virtual void Show() => GameObject.Active = true;

    public virtual void HideAndReset()
    {
        // One that has never been shown would otherwise wipe what it is first shown with.
        _resetOnAwake = false;
        Hide();
        ResetState();
    }

    public virtual void Hide() => GameObject.Active = false;

    public abstract void ResetState();

    /// <summary>For the inner blocks of a block; those that it doesn't have are skipped.</summary>
    protected static void HideAndReset(params ReadOnlySpan<ComponentBlockBase?> blocks)
    {
        foreach (var block in blocks)
        {
            block?.HideAndReset();
        }
    }
}
