namespace Ombrel.Support;

/// <summary>
/// Names the diagnostic channel of a class. Tracing is compiled out of this program: there are no tags, and whoever
/// holds one accepts none.
/// </summary>
public static class Trace
{
    public abstract class Tag;

    public static Tag? CreateTag(string text) => null;

    public static Tag? CreateTag(Tag? tag0) => null;

    public static Tag? CreateTag(Tag? tag0, Tag? tag1) => null;
}
