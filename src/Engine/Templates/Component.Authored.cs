namespace Kelvar.Engine;

public abstract partial class Component
{
    internal void TakeAuthored(Component from, Copier copy)
    {
        Enabled = from.Enabled;
        CopyAuthored(from, copy);
    }

    /// <summary>Takes over the authored members of another component of the same class. Written by the generator.</summary>
    protected virtual void CopyAuthored(Component from, Copier copy)
    {
    }
}
