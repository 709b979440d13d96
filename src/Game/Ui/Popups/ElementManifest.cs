using System.Collections;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The templates of blocks that popups take from a pool: each is an authored property of its own.</summary>
public abstract class ElementManifest : Component, IEnumerable<ComponentBlockBase>
{
    public IEnumerator<ComponentBlockBase> GetEnumerator() =>
        GetType().GetProperties().Select(property => property.GetValue(this)).OfType<ComponentBlockBase>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
