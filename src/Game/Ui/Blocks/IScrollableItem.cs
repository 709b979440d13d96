using Kelvar.Engine;

namespace Kelvar;

/// <summary>One entry of a <see cref="ScrollListComponentBlock"/>.</summary>
public interface IScrollableItem
{
    /// <summary>Shows itself in a visual that may have shown another entry before.</summary>
    void Fill(GameObject visual);
}
