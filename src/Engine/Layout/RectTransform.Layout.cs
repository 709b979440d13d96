namespace Kelvar.Engine;

public sealed partial class RectTransform
{
    /// <summary>Something that counts for the layout of this rectangle or its parents has changed.</summary>
    internal void MarkLayout()
    {
    }
}
